using System.Globalization;
using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Numbers that rise for a moment from where points were made. One element draws all: two colour bombs bring eighty at once.</summary>
public sealed class PopupScores() : Element("scores")
{
    private const float Seconds = 0.3f, Smaller = 1 / 1.5f, Rise = 26, FadesFrom = 0.6f;
    private const int Usual = 128, Few = 12;

    private readonly record struct Popup(string Number, TextStyle Style, Vector2 Place, double End);

    /// <summary>One for each colour; what has none gets the last.</summary>
    private static readonly TextStyle[] styles = [.. Enumerable.Range(0, PieceTemplates.Colors + 1).Select(StyleOf)];

    private readonly List<Popup> popups = new(Usual);

    public void Show(int value, Vector2 place, int color)
    {
        DropOld();
        var style = (uint)color < styles.Length ? styles[color] : styles[^1];
        popups.Add(new Popup(value.ToString(CultureInfo.InvariantCulture), style, place, World.Current.Clock.Time + Seconds));
    }

    protected override void Paint(Painter painter)
    {
        DropOld();
        var now = World.Current.Clock.Time;
        // Each faded number is laid over as a picture of its own. In a crowd nobody sees that, and it would cost more than the board.
        var fades = popups.Count <= Few;
        foreach (var one in popups)
        {
            var share = 1 - (float)(one.End - now) / Seconds;
            using var _ = painter.Save();
            if (fades) painter.Fade(Math.Clamp((1 - share) / (1 - FadesFrom), 0, 1));
            // By whole pixels: letters that stand between two are made anew in every frame.
            var risen = MathF.Round(Rise * Eases.OutQuad(share));
            painter.Text(one.Number, one.Style, one.Place - new Vector2(0, risen), Smaller);
        }
    }

    private void DropOld() => popups.RemoveAll(static one => one.End <= World.Current.Clock.Time);

    private static TextStyle StyleOf(int color)
    {
        var tint = BoardEffects.ColorOf(color);
        return Type.Number with { Color = Color.Lerp(tint, Color.White, 0.7f), OutlineColor = tint };
    }
}
