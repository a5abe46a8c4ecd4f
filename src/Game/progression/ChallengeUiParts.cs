namespace Tarnvik.Progression;

/// <summary>Creates UI elements for the challenges, the club and the daily cards.</summary>
internal static class ChallengeUiParts
{
    public const float ChallengeWindowWidth = 668;

    /// <summary>Creates a window title that is narrow enough to leave room for the close button.</summary>
    public static Image CreateNarrowWindowTitle(string title) => WindowBuilder.CreateTitleRibbon(title, width: 480, top: 24);

    public static Label CreateFittedLabel(string name, string text, TextStyle style, float width, TextAlign align = TextAlign.Centre) =>
        new(name, text, style) { Size = (width, style.FontSize * 1.6f), MinFontSize = style.FontSize * 0.65f, HorizontalAlign = align };

    public static Image CreateProgressGainBadge(int gainedCount) => new("gain", Skin.GreenBadge.SpriteName)
    {
        Size = (gainedCount > 99 ? 104 : 88, 50), ScalesBordersWithHeight = true,
        Children = [new Label("count", $"+{gainedCount}", TextStyles.CounterNumber with { OutlineColor = Palette.OutlineOnGreen }) { Offset = (0, -2) }],
    };

    public static ProgressBar CreateCountBar(int currentCount, int requiredCount, Point size) => new("bar", Skin.GreenBar)
    {
        Size = size, Progress = CalculateProgressFraction(currentCount, requiredCount),
        Children = [new Label("txt_count", requiredCount > 0 ? $"{currentCount}/{requiredCount}" : $"{currentCount}",
            TextStyles.CounterNumber with { FontSize = size.Y * 0.3f + 13 })],
    };

    /// <summary>Creates a round badge with a number. The state must be "done", "now" or "locked".</summary>
    public static Image CreateNumberBadge(int number, string state, float size) => new($"node_{number}", $"step_node_{state}")
    {
        Size = (size, size),
        Children =
        [
            new Label($"{number}", TextStyles.Number with { FontSize = size * (number > 99 ? 0.34f : 0.42f), OutlineWidth = 3 })
            {
                Offset = (0, -size / 40), Color = state == "locked" ? TextStyles.TextOnViolet.Color : null,
            },
        ],
    };

    public static float CalculateProgressFraction(int currentCount, int requiredCount) =>
        requiredCount > 0 ? Math.Clamp((float)currentCount / requiredCount, 0, 1) : 0;
}
