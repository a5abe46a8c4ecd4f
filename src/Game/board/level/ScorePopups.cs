using System.Globalization;
using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Numbers that rise for a moment from where points were made. One element draws all: two colour bombs bring eighty at once.</summary>
public sealed class ScorePopups() : Element("scores")
{
    private const float LifetimeSeconds = 0.3f, TextScale = 1 / 1.5f, RiseDistance = 26, FadeStartShare = 0.6f;
    private const int InitialCapacity = 128, MaxFadingPopups = 12;

    private readonly record struct Popup(string Text, TextStyle Style, Vector2 Position, double EndTime);

    /// <summary>One for each colour; what has none gets the last.</summary>
    private static readonly TextStyle[] stylesByColor = [.. Enumerable.Range(0, PieceTemplates.ColorCount + 1).Select(CreateStyle)];

    private readonly List<Popup> popups = new(InitialCapacity);

    public void Show(int value, Vector2 place, int color)
    {
        RemoveExpired();
        var style = (uint)color < stylesByColor.Length ? stylesByColor[color] : stylesByColor[^1];
        popups.Add(new Popup(value.ToString(CultureInfo.InvariantCulture), style, place, World.Current.Clock.Time + LifetimeSeconds));
    }

    protected override void Paint(Painter painter)
    {
        RemoveExpired();
        var now = World.Current.Clock.Time;
        // Each faded number is laid over as a picture of its own. In a crowd nobody sees that, and it would cost more than the board.
        var fades = popups.Count <= MaxFadingPopups;
        foreach (var one in popups)
        {
            var share = 1 - (float)(one.EndTime - now) / LifetimeSeconds;
            using var _ = painter.Save();
            if (fades) painter.Fade(Math.Clamp((1 - share) / (1 - FadeStartShare), 0, 1));
            // By whole pixels: letters that stand between two are made anew in every frame.
            var risen = MathF.Round(RiseDistance * Eases.OutQuad(share));
            painter.Text(one.Text, one.Style, one.Position - new Vector2(0, risen), TextScale);
        }
    }

    private void RemoveExpired() => popups.RemoveAll(static one => one.EndTime <= World.Current.Clock.Time);

    private static TextStyle CreateStyle(int color)
    {
        var tint = BoardEffects.ColorOf(color);
        return TextStyles.Number with { Color = Color.Lerp(tint, Color.White, 0.7f), OutlineColor = tint };
    }
}
