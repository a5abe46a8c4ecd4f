namespace Tarnvik.Social;

/// <summary>A few words or a score on a pale ground, in a row.</summary>
public static class TextChip
{
    /// <param name="isOwnRow">It lies on a gold row.</param>
    /// <param name="coveredWidth">So much of its right end lies under a picture.</param>
    public static Image Create(string name, string text, float width, bool isOwnRow, float coveredWidth = 0)
    {
        var label = UntrustedText.CreateSingleLineLabel(name, text, ListRowParts.GetNameStyle(isOwnRow) with { FontSize = 23 }, width - coveredWidth - 16);
        label.Offset = (-coveredWidth / 2, -1);
        return new Image("chip", isOwnRow ? "chip_me" : "chip") { Size = (width, 44), Children = [label] };
    }
}
