using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A group in a list: its picture, its name and how many it has.</summary>
public sealed record groupClass(string Code, string Name, int Avator, int Members)
{
    /// <summary>From 1, in a list that has ranks.</summary>
    public int? Place { get; init; }

    public bool IsMine { get; init; }
    public bool IsPrivate { get; init; }
    public Action? Touched { get; init; }

    /// <summary>What stands at the left end, in 200 at most: see <see cref="RowParts.AtLeft"/>.</summary>
    public Func<Element>? End { get; init; }

    public ListRow InList() => new(112, Build);

    public Element Build()
    {
        var rank = Place == null ? 0 : 74;
        var padlock = IsPrivate ? RowParts.Icon("lock", 34) : null;
        return RowParts.Ground($"group_{Code}", IsMine, 108, Touched,
            Place is { } place ? RowParts.Rank(place, IsMine) : null,
            RowParts.AtRight(54 + rank, RowParts.Emblem(Avator, 86)),
            RowParts.Lines(110 + rank,
                [OthersText.Line("txt_group", Name, RowParts.NameStyle(IsMine), 250 - rank), padlock],
                RowParts.Icon("group", 36),
                new Label("txt_tedadOzv", $"{Members}/{GroupRecord.MostMembers}", RowParts.SecondStyle(IsMine) with { Size = 24 })),
            End?.Invoke());
    }
}
