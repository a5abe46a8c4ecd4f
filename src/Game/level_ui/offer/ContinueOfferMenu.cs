/*
 * Creates the elements of the continue offer, then passes those that change to a PreFailed
 * component, which also receives every button press. Paying takes one of two ways, coins or an own
 * booster, and PreFailed locks the window while a continue is pending. It closes the window after
 * success and shows it again if the attempt can still be paid for.
 */
namespace Tarnvik.LevelUi;

/// <summary>Creates the window that offers to continue a lost level. It shows the goals that haven't been reached, and the price for continuing.</summary>
internal static class ContinueOfferMenu
{
    public static Window Build()
    {
        var titleLabel = WindowParts.CreateRibbonLabel();
        var offerImage = new Image("picture", "booster_extra_moves") { Size = (220, 220) };
        var offerLabel = new Label("promise", "", TextStyles.Heading with { FontSize = 33 })
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 350), Size = (560, 44), MinFontSize = 22,
        };
        var priceLabel = new Label("price", "", TextStyles.MainButton with { FontSize = 50, Color = Palette.LightRays });
        // The list given to PreFailed holds this element first and the bomb second. Both lie at
        // the same spot, so just one may be visible at a time.
        Element moves = new Element("moves")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (220, 220), Children = [offerImage],
        };
        Element bomb = new Image("bomb", "booster_bomb")
        {
            Anchor = Anchor.Top, Pivot = (0.5f, 0.5f), Offset = (0, 206), Size = (210, 210), Active = false,
        };
        // Hides itself when the player owns no suitable booster, which leaves the give-up button
        // alone in the row. PreFailed reads its Booster to know what to spend.
        var boosterButton = new ContinueWithBoosterButton();
        var offer = new PreFailed
        {
            objects = [moves, bomb], OfferImage = offerImage, Title = titleLabel, OfferLabel = offerLabel, PriceLabel = priceLabel,
            BoosterButton = boosterButton
        };
        // The handler can only be added now, since the offer had to be created with the button
        // already in hand.
        boosterButton.OnClicked.Add(offer.Continue);

        var continueButton = WindowParts.CreateMainButton("btn_continue", "ادامه", offer.ContinuePaid77,
            new Image("coin", "coin") { Offset = (-40, -6), Size = (66, 66) });
        continueButton.HasCost = true;
        continueButton.Size = (480, 154);
        continueButton.Label.Offset = (96, -6);
        priceLabel.Offset = (-118, -6);
        // The price is a child of the button, so it moves and hides with it, while PreFailed keeps
        // its own reference for setting the text.
        continueButton.Add(priceLabel);
        // Inactive until the offer is needed. The back key closes the offer just as the give-up
        // button does.
        return new Window("PreFailed", Skin.WindowPanel)
        {
            Active = false, IsUnrequestedOffer = true, Size = (WindowParts.DefaultWindowWidth, 748), Offset = (0, -38), BackKeyAction = offer.Close,
            Children =
            [
                WindowParts.CreateLightRays((0, 206), 520, Color.FromHex("#FFB0D0").WithAlpha(0.45f)),
                WindowParts.CreateTitleRibbon(titleLabel),
                moves, bomb, offerLabel,
                TargetGUIGroup.CreateUnmetGoalsPanel("اینها مانده", top: 390, height: 216),
                continueButton,
                new Row("ways")
                {
                    Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 134), ChildSpacing = 20, IsRightToLeft = true,
                    Children = [boosterButton, new Button("btn_giveUp", Skin.GreyButton, "نمیخواهم") { Size = (288, 76), OnClicked = { offer.Close } }],
                },
            ],
            Components = [offer],
        };
    }
}
