/*
 * Builds the window for continuing a lost level and connects it to one PreFailed component. That
 * component gets the elements whose content or visibility can change, and also handles the coin
 * button, the booster button, giving up and going back. Promise and price start empty, so their
 * texts have to be set before the window is of use.
 */
namespace Tarnvik.LevelUi;

/// <summary>Out of moves: how little is missing, and what going on costs.</summary>
internal static class ContinueMenu
{
    public static Window Build()
    {
        var title = MenuParts.RibbonTitle();
        var picture = new Image("picture", "booster_extra_moves") { Size = (220, 220) };
        var promise = new Label("promise", "", TextStyles.Heading with { Size = 33 })
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 350), Size = (560, 44), MinFontSize = 22,
        };
        var price = new Label("price", "", TextStyles.MainButton with { Size = 50, Color = Palette.Sunlight });
        // Shares its place with the bomb below, which starts hidden. Only one of the two should be
        // active, or they cover each other.
        Element moves = new Element("moves")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (220, 220), Children = [picture],
        };
        Element bomb = new Image("bomb", "booster_bomb")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (210, 210), Active = false,
        };
        var own = new UseBoosterButton();
        var offer = new PreFailed { objects = [moves, bomb], OfferImage = picture, Title = title, OfferText = promise, Price = price, BoosterButton = own };
        // Added afterwards because the two need each other: the offer takes the button when it is
        // created, and the button calls the offer.
        own.Clicked.Add(offer.Continue);

        var continues = MenuParts.MainButton("btn_continue", "ادامه", offer.ContinuePaid77,
            new Image("coin", "coin") { Offset = (-40, -6), Size = (66, 66) });
        continues.TakesMoney = true;
        // Wide enough for three things in a row: the label is pushed to one side by 96, the price
        // to the other by 118, and the coin sits at the edge.
        continues.Size = (480, 154);
        continues.Label.Offset = (96, -6);
        price.Offset = (-118, -6);
        continues.Add(price);
        return new Window("PreFailed", Skin.WindowPanel)
        {
            Active = false, IsOffer = true, Size = (MenuParts.Width, 748), Offset = (0, -38), Back = offer.Close,
            Children =
            [
                MenuParts.Rays((0, 206), 520, Color.Hex("#FFB0D0").WithAlpha(0.45f)),
                MenuParts.Ribbon(title),
                moves, bomb, promise,
                TargetGUIGroup.UnmetGoalsPanel("اینها مانده", top: 390, height: 216),
                continues,
                new Row("ways")
                {
                    Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 134), Gap = 20, FromRight = true,
                    Children = [own, new Button("btn_giveUp", Skin.GreyButton, "نمیخواهم") { Size = (288, 76), Clicked = { offer.Close } }],
                },
            ],
            Components = [offer],
        };
    }
}
