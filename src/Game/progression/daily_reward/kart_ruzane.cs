namespace Tarnvik.Progression;

/// <summary>A card on the table of the day.</summary>
internal sealed class kart_ruzane : Element
{
    /// <summary>Its drawings have a wide empty margin.</summary>
    private const float CardSize = 256;

    private readonly Image back = new("back", "card_back") { Size = (CardSize, CardSize) };

    public kart_ruzane(int slot, Action<kart_ruzane> select) : base($"card_{slot + 1}")
    {
        Slot = slot;
        HomePosition = new Vector2(192 * (1 - slot % 3), 236 * (1 - slot / 3));
        Position = HomePosition;
        Size = (180, 228);
        BlocksTouches = true;
        Add(back);
        Add(new TouchEvents { Clicked = _ => select(this) });
    }

    public int Slot { get; }

    /// <summary>Its place, from the middle of the table.</summary>
    public Vector2 HomePosition { get; }

    /// <summary>Of what it holds.</summary>
    public Image IconImage { get; private set; } = new("icon");

    /// <summary>Turns its face up, and lies at this size then.</summary>
    public void ruShodan(Reward face, float size, bool missed = false, float after = 0) => this.FlipOver(() =>
    {
        back.Active = false;
        Add(Front(face, missed));
    }, size, after);

    private Image Front(Reward face, bool missed) => new("front", missed ? "card_front_missed" : "card_front")
    {
        Size = (CardSize, CardSize),
        Children =
        [
            IconImage = new Image("icon", face.SpriteName) { Offset = (0, -46), Size = (104, 104), KeepAspect = true, Alpha = missed ? 0.8f : 1 },
            new Label("str_Name", face.str_Name, TextStyles.Body with { Size = 22, Color = missed ? Palette.OnViolet : Palette.Brown })
            {
                Offset = (0, 22), Size = (130, 34), MinFontSize = 16,
            },
            new Label("txt_OptionValue", $"+{face.Amount}", TextStyles.Number with { Size = 34 }) { Offset = (0, 68) },
        ],
    };
}
