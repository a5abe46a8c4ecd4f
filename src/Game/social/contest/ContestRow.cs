namespace Tarnvik.Social;

/// <summary>The rows of the lists that count stars.</summary>
internal static class ContestRow
{
    public const float Height = 96, HeightWithGap = 102;

    /// <summary>A place and a name; the rest of the row is free.</summary>
    /// <param name="second">A line below the name.</param>
    public static Panel Create(int place, string name, bool mine, float nameWidth, string? second = null, Action? touched = null) =>
        RowParts.RowPanel(mine ? "user_me" : $"user_{place}", mine, Height, touched,
            RowParts.RankBadge(place, mine),
            RowParts.TextRows(RowParts.TextInsetAfterRank, [UntrustedText.Line("txt_USER", name, RowParts.NameStyle(mine), nameWidth)],
                second == null ? null : new Label("txt_second", second, RowParts.SecondLineStyle(mine))));

    /// <summary>At the left end of a row.</summary>
    public static Image StarsBadge(int stars, bool mine) => RowParts.AtLeft(92, new Image("stars", mine ? "chip_me" : "chip")
    {
        Size = (152, 46), ScalesWithHeight = true,
        Children =
        [
            new Label("txt_star", NumberFormat.Grouped(stars), RowParts.NameStyle(mine)) { Offset = (-16, 0), Size = (100, 40), MinFontSize = 14 },
            new Image("star", "star") { Anchor = Anchor.Right, Offset = (20, -1), Size = (56, 56) },
        ],
    });
}
