using System.Globalization;
using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Shows the points for destroyed pieces and obstacles as small numbers that rise for a moment.</summary>
public sealed class ScorePopups() : Element("scores")
{
    private const float PopupLifetimeSeconds = 0.3f, TextScale = 1 / 1.5f, RiseDistance = 26, FadeStartProgress = 0.6f;
    private const int InitialPopupCapacity = 128, MaxFadingPopups = 12;

    private readonly record struct ScorePopup(string Text, TextStyle Style, Vector2 Position, double EndTime);

    /// <summary>The text style of the scores for each piece colour. The last style is for pieces and obstacles without a colour.</summary>
    private static readonly TextStyle[] stylesByColor = [.. Enumerable.Range(0, PieceCatalog.PieceColorCount + 1).Select(CreateTextStyle)];

    // This element draws all popups itself. A separate element for each would be slow, because two colour bombs can create eighty popups at once.
    private readonly List<ScorePopup> popups = new(InitialPopupCapacity);

    public void Show(int value, Vector2 position, int color)
    {
        RemoveExpiredPopups();
        var style = (uint)color < stylesByColor.Length ? stylesByColor[color] : stylesByColor[^1];
        popups.Add(new ScorePopup(value.ToString(CultureInfo.InvariantCulture), style, position, World.Current.Clock.GameTime + PopupLifetimeSeconds));
    }

    protected override void Paint(Painter painter)
    {
        RemoveExpiredPopups();
        var now = World.Current.Clock.GameTime;
        // Fade the popups only if there are few. Each fading popup needs its own offscreen layer, which is slow to draw.
        var shouldFade = popups.Count <= MaxFadingPopups;
        foreach (var popup in popups)
        {
            var progress = 1 - (float)(popup.EndTime - now) / PopupLifetimeSeconds;
            using var _ = painter.Save();
            if (shouldFade) painter.MultiplyAlpha(Math.Clamp((1 - progress) / (1 - FadeStartProgress), 0, 1));
            // Move by whole pixels: text at fractional positions is rasterised again in every frame.
            var riseOffset = MathF.Round(RiseDistance * Easings.OutQuad(progress));
            painter.DrawText(popup.Text, popup.Style, popup.Position - new Vector2(0, riseOffset), TextScale);
        }
    }

    private void RemoveExpiredPopups() => popups.RemoveAll(static popup => popup.EndTime <= World.Current.Clock.GameTime);

    private static TextStyle CreateTextStyle(int color)
    {
        var tint = BoardParticleEffects.GetPieceColor(color);
        return TextStyles.Number with { Color = Color.Lerp(tint, Color.White, 0.7f), OutlineColor = tint };
    }
}
