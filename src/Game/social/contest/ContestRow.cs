namespace Tarnvik.Social;

/// <summary>The rows of the lists that count stars.</summary>
internal static class ContestRow
{
    public const float Height = 96, Step = 102;

    /// <summary>A place and a name; the rest of the row is free.</summary>
    /// <param name="second">A line below the name.</param>
    public static Panel Of(int place, string name, bool mine, float nameWidth, string? second = null, Action? touched = null) =>
        RowParts.Ground(mine ? "user_me" : $"user_{place}", mine, Height, touched,
            RowParts.Rank(place, mine),
            RowParts.Lines(RowParts.AfterRank, [OthersText.Line("txt_USER", name, RowParts.NameStyle(mine), nameWidth)],
                second == null ? null : new Label("txt_second", second, RowParts.SecondStyle(mine))));

    /// <summary>At the left end of a row.</summary>
    public static Image Stars(int stars, bool mine) => RowParts.AtLeft(92, new Image("stars", mine ? "chip_me" : "chip")
    {
        Size = (152, 46), KeepsHeight = true,
        Children =
        [
            new Label("txt_star", Figures.Grouped(stars), RowParts.NameStyle(mine)) { Offset = (-16, 0), Size = (100, 40), SmallestSize = 14 },
            new Image("star", "star") { Anchor = Anchor.Right, Offset = (20, -1), Size = (56, 56) },
        ],
    });
}
