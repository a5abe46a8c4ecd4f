namespace Tarnvik.Social;

/// <summary>Creates the rows of leaderboards that rank players by their stars.</summary>
internal static class ContestRow
{
    public const float Height = 96, HeightWithGap = 102;

    /// <summary>Creates a row with a rank and a name. The caller adds the other parts, such as the number of stars.</summary>
    public static Panel Create(int rank, string name, bool isOwnRow, float nameWidth, string? secondLine = null, Action? onTouch = null) =>
        RowElementFactory.CreateRowPanel(isOwnRow ? "user_me" : $"user_{rank}", isOwnRow, Height, onTouch,
            RowElementFactory.CreateRankBadge(rank, isOwnRow),
            RowElementFactory.CreateTextLines(
                RowElementFactory.RightTextMarginWhenRankShown,
                [PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_USER", name, RowElementFactory.GetNameStyle(isOwnRow), nameWidth)],
                secondLine == null ? null : new Label("txt_second", secondLine, RowElementFactory.GetSecondLineStyle(isOwnRow))));

    public static Image CreateStarsBadge(int stars, bool isOwnRow) => RowElementFactory.AlignLeft(92, new Image("stars", isOwnRow ? "chip_me" : "chip")
    {
        Size = (152, 46), ScalesBordersWithHeight = true,
        Children =
        [
            new Label("txt_star", NumberAndTimeFormat.FormatThousands(stars), RowElementFactory.GetNameStyle(isOwnRow))
            {
                Offset = (-16, 0), Size = (100, 40), MinFontSize = 14
            },
            new Image("star", "star") { Anchor = Anchor.Right, Offset = (20, -1), Size = (56, 56) },
        ],
    });
}
