namespace Tarnvik.Social;

/// <summary>Creates labels with a pale background. The rows of lists use them for short texts, such as a score.</summary>
public static class TextChip
{
    /// <param name="isOwnRow">True if the row is the player's own. The label then has other colours, because the row is gold.</param>
    /// <param name="coveredWidth">The width of the part at the right end that is covered by an icon. The text is centred in the remaining space.</param>
    public static Image Create(string name, string text, float width, bool isOwnRow, float coveredWidth = 0)
    {
        var label = PlayerWrittenTextFormatter.CreateSingleLineLabel(
            name, text, RowElementFactory.GetNameStyle(isOwnRow) with { FontSize = 23 }, width - coveredWidth - 16);
        label.Offset = (-coveredWidth / 2, -1);
        return new Image("chip", isOwnRow ? "chip_me" : "chip") { Size = (width, 44), Children = [label] };
    }
}
