/*
 * Places a clickable level disc on the hill that is passed to Show. The constructor sets up the
 * button, its label and the click callback, and Show can then move the same object to another
 * level. Label and name change only with the level, while color, position, scale and opacity are
 * set again on each call. The disc image is computed pixel by pixel and shared by all instances.
 */
namespace Tarnvik.LevelUi;

/// <summary>A medallion of the rolling map. It stands for one level after another as the road goes by.</summary>
internal sealed class RollingMedallion : Element
{
    private const int DiscPixels = 128;

    private static readonly Color currentColor = Color.Hex("#FFCA58"), wonColor = Color.Hex("#F86B9B"), lockedColor = Color.Hex("#A2BAB6");
    private static readonly TextStyle numberStyle = TextStyles.Number with { Size = 29, Outline = 3, OutlineColor = Color.Hex("#623B40") };
    /// <summary>
    /// Lazy, so PixelColor doesn't run unless a medallion is built while pictures are available.
    /// </summary>
    private static readonly Lazy<Sheet> discSheet = new(static () => ProceduralSheet.Create("Generated Level Medallion", DiscPixels, DiscPixels, PixelColor));

    private readonly Button button;
    private readonly Label number = new("number", "", numberStyle);
    /// <summary>
    /// Links Show to the click handler, which passes on the value at the time of the click, not at
    /// construction.
    /// </summary>
    private int level;

    public RollingMedallion(Action<int> select) : base("Level")
    {
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 0.5f);
        Size = (72, 72);
        Add(button = new Button("disc", "icon_button")
        {
            Anchor = Anchor.Stretch,
            Sprite = Sprite.Make("Generated Level Medallion", new(DiscPixels), sheet: World.Current.Assets.HasPictures ? discSheet.Value : null),
            Children = [number],
            Clicked = { () => select(level) },
        });
    }

    public void Show(int shown, int unlocked, RollingHill hill, float along)
    {
        if (level != shown)
        {
            level = shown;
            Name = $"Level {level}";
            number.Text = $"{level}";
        }
        // Levels below the unlocked one count as won, and those above it as locked.
        button.Color = level == unlocked ? currentColor : level < unlocked ? wonColor : lockedColor;
        Offset = hill.Project(RollingHill.PathX(along), along);
        // Only the height depends on FlattenAt: a value of 1 keeps it whole, and 0 would leave
        // 65%.
        Scale = hill.ScaleAt(along) * new Vector2(1, 0.65f + 0.35f * hill.FlattenAt(along));
        Alpha = hill.FadeAt(along);
        // A medallion that is half faded or more no longer takes touches.
        Touchable = Alpha > 0.5f;
    }

    /// <summary>A rim, a ring, and a face that is lighter at the top.</summary>
    private static Color PixelColor(int x, int y)
    {
        var distance = Vector2.Distance(new(x, y), new((DiscPixels - 1) / 2f));
        // Runs from about 0.99 in row 0 down to 0 in the last row, which makes the face nearly
        // white at the top.
        var height = (DiscPixels - 1f - y) / DiscPixels;
        // The order of the cases matters: distances above 57 become the rim before the test for
        // the ring, which gets those above 51.
        Color color = distance switch
        {
            > 57 => new(0.56f, 0.34f, 0.24f),
            > 51 => new(1, 0.9f, 0.67f),
            _ => new(0.72f + 0.28f * height, 0.61f + 0.39f * height, 0.65f + 0.35f * height),
        };
        return color.WithAlpha(62 - distance);
    }
}
