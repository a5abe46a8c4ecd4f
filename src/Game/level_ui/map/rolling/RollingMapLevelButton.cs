/*
 * Draws a numbered disc on the road and reports its level when clicked. The constructor builds the
 * button once, with a generated disc image that all instances share. Show then has to be called
 * for each change of scroll position or progress, as it sets the label, color, position, scale and
 * opacity from its arguments. The level it stores is also the one that a click reports.
 */
namespace Tarnvik.LevelUi;

/// <summary>A round level button on the rolling map. While the map scrolls, the same button is reused for other levels.</summary>
internal sealed class RollingMapLevelButton : Element
{
    private const int DiscSizeInPixels = 128;

    private static readonly Color currentLevelColor = Color.FromHex("#FFCA58"), wonLevelColor = Color.FromHex("#F86B9B"),
        lockedLevelColor = Color.FromHex("#A2BAB6");
    private static readonly TextStyle levelNumberStyle = TextStyles.Number with { FontSize = 29, OutlineWidth = 3, OutlineColor = Color.FromHex("#623B40") };
    /// <summary>
    /// Created when the first button is built while images are available, then reused.
    /// </summary>
    private static readonly Lazy<SpriteSheet> discSpriteSheet = new(
        static () => ProceduralSpriteSheet.Create("Generated Level Medallion", DiscSizeInPixels, DiscSizeInPixels, GetDiscPixelColor));

    private readonly Button button;
    private readonly Label number = new("number", "", levelNumberStyle);
    /// <summary>
    /// The click handler reads this field when it runs, so a reused button reports the level it
    /// shows now. It starts at 0, so the first Show with a level from 1 up fills in the label.
    /// </summary>
    private int level;

    public RollingMapLevelButton(Action<int> onLevelSelected) : base("Level")
    {
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 0.5f);
        Size = (72, 72);
        Add(button = new Button("disc", "icon_button")
        {
            Anchor = Anchor.Stretch,
            Sprite = Sprite.Create("Generated Level Medallion", new(DiscSizeInPixels), sheet: World.Current.Assets.HasImages ? discSpriteSheet.Value : null),
            Children = [number],
            OnClicked = { () => onLevelSelected(level) },
        });
    }

    public void Show(int shownLevel, int unlockedLevel, RollingMapProjection projection, float roadDistance)
    {
        if (level != shownLevel)
        {
            level = shownLevel;
            Name = $"Level {level}";
            number.Text = $"{level}";
        }
        // Set on every call, because the unlocked level can change while the button keeps its
        // level.
        button.Color = level == unlockedLevel ? currentLevelColor : level < unlockedLevel ? wonLevelColor : lockedLevelColor;
        Offset = projection.Project(RollingMapProjection.PathX(roadDistance), roadDistance);
        // Squeezes the height as the road curves away: full height at the scroll position, about
        // 68% where FlattenAt reaches its minimum of 0.08.
        Scale = projection.ScaleAt(roadDistance) * new Vector2(1, 0.65f + 0.35f * projection.FlattenAt(roadDistance));
        Alpha = projection.FadeAt(roadDistance);
        // With a fade distance of 130, touches stop 65 units before the button vanishes behind the
        // hill.
        IsTouchable = Alpha > 0.5f;
    }

    /// <summary>Returns the colour of one pixel of the round button: a dark rim, a light ring, and a face that is lighter at the top.</summary>
    private static Color GetDiscPixelColor(int x, int y)
    {
        // Pixel indices run from 0 to 127, so the center is at 63.5.
        var distance = Vector2.Distance(new(x, y), new((DiscSizeInPixels - 1) / 2f));
        var height = (DiscSizeInPixels - 1f - y) / DiscSizeInPixels;
        Color color = distance switch
        {
            > 57 => new(0.56f, 0.34f, 0.24f),
            > 51 => new(1, 0.9f, 0.67f),
            _ => new(0.72f + 0.28f * height, 0.61f + 0.39f * height, 0.65f + 0.35f * height),
        };
        // Falls from 1 at distance 61 to 0 at 62, which gives the disc a soft edge one pixel wide.
        return color.WithAlpha(62 - distance);
    }
}
