namespace Tarnvik.Progression;

/// <summary>One of the nine cards of the daily reward.</summary>
internal sealed class kart_ruzane : Element
{
    /// <summary>The size of the card's images. They have a wide empty margin, so the visible card is smaller.</summary>
    private const float CardSize = 256;

    private readonly Image backImage = new("back", "card_back") { Size = (CardSize, CardSize) };

    public kart_ruzane(int slotIndex, Action<kart_ruzane> onSelected) : base($"card_{slotIndex + 1}")
    {
        SlotIndex = slotIndex;
        HomePosition = new Vector2(192 * (1 - slotIndex % 3), 236 * (1 - slotIndex / 3));
        Position = HomePosition;
        Size = (180, 228);
        BlocksTouches = true;
        Add(backImage);
        Add(new TouchEvents { OnClicked = _ => onSelected(this) });
    }

    public int SlotIndex { get; }

    /// <summary>The position of the card after the shuffling, relative to the middle of all cards.</summary>
    public Vector2 HomePosition { get; }

    /// <summary>The image of the reward on the card.</summary>
    public Image IconImage { get; private set; } = new("icon");

    /// <summary>Turns the card over, so that the player sees the reward.</summary>
    /// <param name="isMissed">True if the player has picked another card. This card is then paler.</param>
    public void ruShodan(Reward reward, float finalScale, bool isMissed = false, float delaySeconds = 0) => this.FlipOver(() =>
    {
        backImage.Active = false;
        Add(CreateFrontImage(reward, isMissed));
    }, finalScale, delaySeconds);

    private Image CreateFrontImage(Reward reward, bool isMissed) => new("front", isMissed ? "card_front_missed" : "card_front")
    {
        Size = (CardSize, CardSize),
        Children =
        [
            IconImage = new Image("icon", reward.SpriteName) { Offset = (0, -46), Size = (104, 104), KeepsAspectRatio = true, Alpha = isMissed ? 0.8f : 1 },
            new Label("str_Name", reward.str_Name, TextStyles.BodyText with { FontSize = 22, Color = isMissed ? Palette.OutlineOnViolet : Palette.Brown })
            {
                Offset = (0, 22), Size = (130, 34), MinFontSize = 16,
            },
            new Label("txt_OptionValue", $"+{reward.Amount}", TextStyles.Number with { FontSize = 34 }) { Offset = (0, 68) },
        ],
    };
}
