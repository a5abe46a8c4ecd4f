namespace Tarnvik.Progression;

/// <summary>What the windows of the challenges and the club are made of.</summary>
internal static class ChallengeUiParts
{
    public const float WindowWidth = 668;

    /// <summary>Its ends keep clear of the close button.</summary>
    public static Image ShortRibbon(string title) => Panels.Ribbon(title, width: 480, top: 24);

    /// <summary>One line that shrinks rather than leave its room.</summary>
    public static Label CreateFittedLabel(string name, string text, TextStyle style, float width, TextAlign align = TextAlign.Centre) =>
        new(name, text, style) { Size = (width, style.Size * 1.6f), MinFontSize = style.Size * 0.65f, Align = align };

    /// <summary>What the last levels have brought.</summary>
    public static Image CreateGainBadge(int units) => new("gain", Skin.GreenBadge.SpriteName)
    {
        Size = (units > 99 ? 104 : 88, 50), ScalesWithHeight = true,
        Children = [new Label("count", $"+{units}", TextStyles.Counter with { OutlineColor = Palette.OnGreen }) { Offset = (0, -2) }],
    };

    public static ProgressBar CountBar(int has, int needed, Point size) => new("bar", Skin.GreenBar)
    {
        Size = size, Value = Fraction(has, needed),
        Children = [new Label("txt_count", needed > 0 ? $"{has}/{needed}" : $"{has}", TextStyles.Counter with { Size = size.Y * 0.3f + 13 })],
    };

    /// <summary>A round mark with a number: "done", "now" or "locked".</summary>
    public static Image CreateNumberNode(int number, string look, float side) => new($"node_{number}", $"step_node_{look}")
    {
        Size = (side, side),
        Children =
        [
            new Label($"{number}", TextStyles.Number with { Size = side * (number > 99 ? 0.34f : 0.42f), Outline = 3 })
            {
                Offset = (0, -side / 40), Color = look == "locked" ? TextStyles.Pale.Color : null,
            },
        ],
    };

    public static float Fraction(int has, int needed) => needed > 0 ? Math.Clamp((float)has / needed, 0, 1) : 0;
}
