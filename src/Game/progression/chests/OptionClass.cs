/*
 * Lays out a reward's icon, amount and name as children of the card image, each anchored relative
 * to the card, which itself stretches over its parent.
 */
namespace Tarnvik.Progression;

/// <summary>The front of a reward card, with the image, number and name of the reward.</summary>
public sealed class OptionClass : Image
{
    public OptionClass(Reward reward) : base("front", "card_front")
    {
        Anchor = Anchor.Stretch;
        Add(icon_img = new Image("icon", reward.SpriteName)
        {
            Anchor = Anchor.At(0.5f, 52 / 128f), Pivot = (0.5f, 0.5f), Size = (118, 118), KeepsAspectRatio = true,
        });
        Add(new Label("txt_OptionValue", $"+{reward.Amount}", TextStyles.Number with { FontSize = 46 })
        {
            // The number is centred at about 0.78 on this axis and the icon at about 0.41,
            // whatever the card's size.
            Anchor = Anchor.At(0.5f, 100 / 128f), Pivot = (0.5f, 0.5f),
        });
        Add(new Label("txt_KarkardType", reward.str_Name, TextStyles.Heading)
        {
            Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 12), Size = (190, 40), MinFontSize = 20,
        });
    }

    public Image icon_img { get; }
}
