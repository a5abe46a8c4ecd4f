namespace Tarnvik.Social;

/// <summary>A few words or a score on a pale ground, in a row.</summary>
public static class Chip
{
    /// <param name="mine">It lies on a gold row.</param>
    /// <param name="covered">So much of its right end lies under a picture.</param>
    public static Element Of(string name, string text, float width, bool mine, float covered = 0)
    {
        var words = OthersText.Line(name, text, RowParts.NameStyle(mine) with { Size = 23 }, width - covered - 16);
        words.Offset = (-covered / 2, -1);
        Element ground = mine
            ? new Drawing("ground", static (painter, size) => painter.RoundRect(new(0, 0, size.X, size.Y), size.Y / 2, Color.White.WithAlpha(0.55f)))
            : new Image("ground", "chip");
        ground.Anchor = Anchor.Stretch;
        return new Element("chip") { Size = (width, 44), Children = [ground, words] };
    }
}
