namespace Tarnvik.Social;

/// <summary>How a piece of news looks.</summary>
internal static class NewsRows
{
    public const float RowHeight = 102;

    public static Element CreateRow(NewsItem item, string name, Action<PlayerInfo>? touched) => item switch
    {
        AcquisitionNews deed => RowParts.RowPanel(name, deed.IsMine, RowHeight, touched == null ? null : () => touched(deed.Player),
            deed.Item == null ? null : RowParts.AtRight(54, ItemImage(deed.Item)),
            PlayerNames(deed.Player.Name, deed.Player.Group, deed.IsMine, right: 106, room: 260),
            deed.Item is { Name.Length: > 0 } ? RowParts.AtLeft(116, TextChip.Create("txt_what", deed.Item.Name, 196, deed.IsMine)) : null),
        MatchNews duel => RowParts.RowPanel(name, duel.IsMine, RowHeight, touched: null,
            PlayerNames(duel.Right.Name, duel.Right.Group, duel.IsMine, right: 24, room: 172),
            ScorePlate("Right_txt_tedadM", 59, duel.Right.Score, duel.Left.Score),
            new Image("bolt", "battle_bolt") { Offset = (0, -4), Size = (56, 56), KeepAspect = true },
            ScorePlate("Left_txt_tedadM", -59, duel.Left.Score, duel.Right.Score),
            AlignLeft(PlayerNames(duel.Left.Name, duel.Left.Group, duel.IsMine, right: 0, room: 172))),
        _ => throw new ArgumentException($"{item} has no row"),
    };

    private static Column PlayerNames(string name, string group, bool mine, float right, float room) => RowParts.TextRows(right,
        [UntrustedText.Line("txt_Name", name, RowParts.NameStyle(mine), room)],
        group is "" or Player.NoGroup ? null : UntrustedText.Line("txt_GrpName", group, RowParts.SecondLineStyle(mine), room));

    private static Column AlignLeft(Column names)
    {
        names.Anchored(Anchor.Left, (24, names.Offset.Y));
        names.Align = (0, 0.5f);
        return names;
    }

    private static Element ItemImage(AcquiredItem what)
    {
        var picture = new Image(what.SpriteName, what.SpriteName) { Size = (80, 80), KeepAspect = true };
        if (what.ClubColor is not { } colour) return picture;
        picture.Add(new Image("club", "club_mark") { Anchor = Anchor.BottomLeft, Offset = (-6, 4), Size = (34, 34), Color = colour });
        return picture;
    }

    private static Image ScorePlate(string name, float x, int own, int other)
    {
        var (picture, outline) = BattleTotalPlate.StyleFor(own.CompareTo(other));
        var style = TextStyles.Counter with { Size = 31, OutlineColor = outline };
        return new Image("total", picture)
        {
            Offset = (x, -4), Size = (70, 56),
            Children = [new Label(name, $"{own}", style) { Offset = (0, -3), Size = (58, 42), MinFontSize = 12 }],
        };
    }
}
