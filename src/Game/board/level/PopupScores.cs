using System.Globalization;
using Tarnvik.Feedback;

namespace Tarnvik.Board;

/// <summary>Numbers that stand for a moment where points were made. One element draws all: two colour bombs bring eighty at once.</summary>
public sealed class PopupScores() : Element("scores")
{
    private const float Seconds = 0.3f, Smaller = 1 / 1.5f;

    private readonly record struct Popup(string Number, TextStyle Style, Vector2 Place, double End);

    private readonly List<Popup> popups = [];
    private readonly Dictionary<int, TextStyle> styles = [];

    public void Show(int value, Vector2 place, int color)
    {
        DropOld();
        if (!styles.TryGetValue(color, out var style)) styles[color] = style = StyleOf(color);
        popups.Add(new Popup(value.ToString(CultureInfo.InvariantCulture), style, place, World.Current.Clock.Time + Seconds));
    }

    protected override void Paint(Painter painter)
    {
        DropOld();
        foreach (var one in popups) painter.Text(one.Number, one.Style, one.Place, Smaller);
    }

    private void DropOld() => popups.RemoveAll(static one => one.End <= World.Current.Clock.Time);

    private static TextStyle StyleOf(int color)
    {
        var tint = BoardEffects.ColorOf(color);
        return Type.Number with { Color = Color.Lerp(tint, Color.White, 0.7f), OutlineColor = tint };
    }
}
