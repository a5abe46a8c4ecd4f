namespace Tarnvik.Social;

/// <summary>A few words or a score on a pale ground, in a row.</summary>
public static class TextChip
{
    /// <param name="mine">It lies on a gold row.</param>
    /// <param name="covered">So much of its right end lies under a picture.</param>
    public static Image Create(string name, string text, float width, bool mine, float covered = 0)
    {
        var words = UntrustedText.Line(name, text, RowParts.NameStyle(mine) with { Size = 23 }, width - covered - 16);
        words.Offset = (-covered / 2, -1);
        return new Image("chip", mine ? "chip_me" : "chip") { Size = (width, 44), Children = [words] };
    }
}
