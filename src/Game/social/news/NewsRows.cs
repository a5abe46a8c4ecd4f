/*
 * Turns one news item into the row that the news window slides in. CreateRow picks the layout by
 * the item's type and passes the pieces to RowElementFactory: a player with the item they got, or
 * two sides with their scores around a bolt. The class keeps no state, so the window can build a
 * row from whichever items are current at that moment.
 */
namespace Tarnvik.Social;

internal static class NewsRows
{
    /// <summary>
    /// NewsWindow places rows 106 apart starting at 18, which leaves a gap of 4. The seventh row
    /// ends at 18 + 6 * 106 + 102 = 756, within the area's height of 784, so a greater height needs
    /// a new step there.
    /// </summary>
    public const float RowHeight = 102;

    /// <summary>
    /// An unknown item (null) leaves out both the image and the chip, while an item with an empty
    /// name, such as a footballer of an unknown club, keeps its image. Match rows can't be touched.
    /// </summary>
    public static Element CreateRow(NewsItem item, string name, Action<PlayerInfo>? onPlayerRowTouched) => item switch
    {
        AcquisitionNews acquisition =>
            RowElementFactory.CreateRowPanel(
                name, acquisition.IsMine, RowHeight, onPlayerRowTouched == null ? null : () => onPlayerRowTouched(acquisition.Player),
            acquisition.Item == null ? null : RowElementFactory.AlignRight(54, CreateItemImage(acquisition.Item)),
            CreateNameColumn(acquisition.Player.Name, acquisition.Player.GroupName, acquisition.IsMine, rightMargin: 106, maxWidth: 260),
            acquisition.Item is { Name.Length: > 0 }
                ? RowElementFactory.AlignLeft(116, TextChip.Create("txt_what", acquisition.Item.Name, 196, acquisition.IsMine))
                : null),
        MatchNews match => RowElementFactory.CreateRowPanel(name, match.IsMine, RowHeight, onTouch: null,
            CreateNameColumn(match.Right.Name, match.Right.GroupName, match.IsMine, rightMargin: 24, maxWidth: 172),
            CreateScoreBadge("Right_txt_tedadM", 59, match.Right.Score, match.Left.Score),
            new Image("bolt", "battle_bolt") { Offset = (0, -4), Size = (56, 56), KeepsAspectRatio = true },
            CreateScoreBadge("Left_txt_tedadM", -59, match.Left.Score, match.Right.Score),
            AlignColumnLeft(CreateNameColumn(match.Left.Name, match.Left.GroupName, match.IsMine, rightMargin: 0, maxWidth: 172))),
        _ => throw new ArgumentException($"{item} has no row"),
    };

    /// <summary>
    /// The second line is left out for an empty group name, as in battles between groups, and for
    /// the placeholder that ParsePlayer uses by default.
    /// </summary>
    private static Column CreateNameColumn(string name, string groupName, bool isOwnRow, float rightMargin, float maxWidth) =>
        RowElementFactory.CreateTextLines(rightMargin,
        [PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_Name", name, RowElementFactory.GetNameStyle(isOwnRow), maxWidth)],
        groupName is "" or Player.NoGroupPlaceholder
            ? null
            : PlayerWrittenTextFormatter.CreateSingleLineLabel("txt_GrpName", groupName, RowElementFactory.GetSecondLineStyle(isOwnRow), maxWidth));

    /// <summary>
    /// Changes and returns the given column. Its vertical offset is kept, and the margin of 24
    /// mirrors that of the right side.
    /// </summary>
    private static Column AlignColumnLeft(Column column)
    {
        column.WithAnchor(Anchor.Left, (24, column.Offset.Y));
        column.ChildAlignment = (0, 0.5f);
        return column;
    }

    private static Element CreateItemImage(AcquiredItem item)
    {
        var image = new Image(item.SpriteName, item.SpriteName) { Size = (80, 80), KeepsAspectRatio = true };
        if (item.ClubColor is not { } color) return image;
        image.Add(new Image("club", "club_mark") { Anchor = Anchor.BottomLeft, Offset = (-6, 4), Size = (34, 34), Color = color });
        return image;
    }

    /// <summary>
    /// Only the comparison of the scores selects the style: 3 against 1 gives a positive number, a
    /// draw gives 0. The caller swaps the scores for the other badge.
    /// </summary>
    private static Image CreateScoreBadge(string name, float x, int ownScore, int otherScore)
    {
        var (spriteName, outlineColor) = GroupScoreBadge.GetBadgeStyle(ownScore.CompareTo(otherScore));
        var style = TextStyles.CounterNumber with { FontSize = 31, OutlineColor = outlineColor };
        return new Image("total", spriteName)
        {
            Offset = (x, -4), Size = (70, 56),
            Children = [new Label(name, $"{ownScore}", style) { Offset = (0, -3), Size = (58, 42), MinFontSize = 12 }],
        };
    }
}
