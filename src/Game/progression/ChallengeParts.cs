namespace Tarnvik.Progression;

/// <summary>What the windows of the challenges and the club are made of.</summary>
internal static class ChallengeParts
{
    public const float WindowWidth = 668;

    /// <summary>Its ends keep clear of the close button.</summary>
    public static Image ShortRibbon(string title) => Panels.Ribbon(title, width: 480, top: 24);

    /// <summary>One line that shrinks rather than leave its room.</summary>
    public static Label Line(string name, string text, TextStyle style, float width, TextAlign align = TextAlign.Centre) =>
        new(name, text, style) { Size = (width, style.Size * 1.6f), SmallestSize = style.Size * 0.65f, Align = align };

    /// <summary>What the last levels have brought.</summary>
    public static Image Gain(int units) => new("gain", Skin.GreenBadge.Picture)
    {
        Size = (units > 99 ? 104 : 88, 50), KeepsHeight = true,
        Children = [new Label("count", $"+{units}", Type.Counter with { OutlineColor = Palette.OnGreen }) { Offset = (0, -2) }],
    };

    public static Bar CountBar(int has, int needed, Point size) => new("bar", Skin.GreenBar)
    {
        Size = size, Value = Share(has, needed),
        Children = [new Label("txt_count", needed > 0 ? $"{has}/{needed}" : $"{has}", Type.Counter with { Size = size.Y * 0.3f + 13 })],
    };

    /// <summary>A round mark with a number: "done", "now" or "locked".</summary>
    public static Image Node(int number, string look, float side) => new($"node_{number}", $"step_node_{look}")
    {
        Size = (side, side),
        Children =
        [
            new Label($"{number}", Type.Number with { Size = side * (number > 99 ? 0.34f : 0.42f), Outline = 3 })
            {
                Offset = (0, -side / 40), Color = look == "locked" ? Type.Pale.Color : null,
            },
        ],
    };

    public static float Share(int has, int needed) => needed > 0 ? Math.Clamp((float)has / needed, 0, 1) : 0;
}
