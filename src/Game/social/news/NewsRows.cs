namespace Tarnvik.Social;

/// <summary>How a piece of news looks.</summary>
internal static class NewsRows
{
    public const float Tall = 102;

    public static Element Of(NewsItem item, string name, Action<Somebody>? touched) => item switch
    {
        Deed deed => RowParts.Ground(name, deed.IsMine, Tall, touched == null ? null : () => touched(deed.Who),
            deed.What == null ? null : RowParts.AtRight(54, Picture(deed.What)),
            Names(deed.Who.Name, deed.Who.Group, deed.IsMine, right: 106, room: 260),
            deed.What is { Name.Length: > 0 } ? RowParts.AtLeft(116, Chip.Of("txt_what", deed.What.Name, 196, deed.IsMine)) : null),
        Duel duel => RowParts.Ground(name, duel.IsMine, Tall, touched: null,
            Names(duel.Right.Name, duel.Right.Group, duel.IsMine, right: 24, room: 172),
            Total("Right_txt_tedadM", 59, duel.Right.Score, duel.Left.Score),
            new Image("bolt", "battle_bolt") { Offset = (0, -4), Size = (56, 56), KeepAspect = true },
            Total("Left_txt_tedadM", -59, duel.Left.Score, duel.Right.Score),
            AtLeftEnd(Names(duel.Left.Name, duel.Left.Group, duel.IsMine, right: 0, room: 172))),
        _ => throw new ArgumentException($"{item} has no row"),
    };

    private static Column Names(string name, string group, bool mine, float right, float room) => RowParts.Lines(right,
        [OthersText.Line("txt_Name", name, RowParts.NameStyle(mine), room)],
        group is "" or Player.NoGroup ? null : OthersText.Line("txt_GrpName", group, RowParts.SecondStyle(mine), room));

    private static Column AtLeftEnd(Column names)
    {
        names.Anchored(Anchor.Left, (24, names.Offset.Y));
        names.Align = (0, 0.5f);
        return names;
    }

    private static Element Picture(Subject what)
    {
        var picture = new Image(what.Picture, what.Picture) { Size = (80, 80), KeepAspect = true };
        if (what.Club is not { } colour) return picture;
        picture.Add(new Image("club", "club_mark") { Anchor = Anchor.BottomLeft, Offset = (-6, 4), Size = (34, 34), Color = colour });
        return picture;
    }

    private static Image Total(string name, float x, int own, int other)
    {
        var (picture, outline) = TotalPlate.LookOf(own.CompareTo(other));
        var style = Type.Counter with { Size = 31, OutlineColor = outline };
        return new Image("total", picture)
        {
            Offset = (x, -4), Size = (70, 56),
            Children = [new Label(name, $"{own}", style) { Offset = (0, -3), Size = (58, 42), SmallestSize = 12 }],
        };
    }
}
