namespace Tarnvik.Social;

/// <summary>Creates the parts of rows that show a player or a group. Most rows are 596 units wide. They are read from right to left.</summary>
public static class RowElementFactory
{
    /// <summary>The distance between the text and the row's right edge, if the row has a rank at its right end.</summary>
    public const float RightTextMarginWhenRankShown = 92;

    private static readonly string[] footballAwardSpriteNames = ["shoe_bronze", "shoe_silver", "shoe_gold"];

    public static Panel CreateRowPanel(string name, bool isOwnRow, float height, Action? onTouch, params Element?[] parts)
    {
        var panelStyle = isOwnRow ? Skin.HighlightedRow : Skin.Row;
        var panel = onTouch == null ? new Panel(name, panelStyle) : new Button(name, panelStyle) { OnClicked = { onTouch } };
        panel.Size = (Element.AutoSize, height);
        return panel.WithChildren(parts.OfType<Element>());
    }

    public static TextStyle GetNameStyle(bool isOwnRow) =>
        TextStyles.ListRowTitle with { FontSize = 29, Color = isOwnRow ? Palette.Brown : TextStyles.ListRowTitle.Color };

    public static TextStyle GetSecondLineStyle(bool isOwnRow) =>
        TextStyles.SecondaryText with { FontSize = 22, Color = isOwnRow ? Palette.PaleBrown : TextStyles.SecondaryText.Color };

    public static Element CreateRankBadge(int rank, bool isOwnRow) => AlignRight<Element>(46, rank is >= 1 and <= 3
        ? new Image("bg_rank", $"medal_{rank}") { Size = (74, 74) }
        : new Label("txt_Rank", $"{rank}", GetNameStyle(isOwnRow) with { FontSize = 34 }) { Size = (62, 48), MinFontSize = 16 });

    /// <summary>Creates the text of a row: a first line, such as a name with icons, and an optional second line.</summary>
    /// <param name="rightMargin">The distance between the text and the row's right edge.</param>
    public static Column CreateTextLines(float rightMargin, Element?[] firstLine, params Element?[] secondLine) => new("lines")
    {
        Anchor = Anchor.Right, Offset = (-rightMargin, -5), ChildAlignment = (1, 0.5f), IsTouchable = false,
        Children = [.. new[] { firstLine, secondLine }.Where(static line => line.Any(static part => part != null)).Select(CreateTextLine)],
    };

    /// <summary>
    /// Creates the icon for a player's winning streak in the football game: a bronze, silver or gold shoe. Returns null if there is no streak.
    /// </summary>
    public static Image? CreateFootballAwardIcon(int awardLevel) =>
        awardLevel is >= 1 and <= 3 ? CreateInlineIcon(footballAwardSpriteNames[awardLevel - 1], 52) : null;

    /// <summary>Creates an icon for a line of text. Its layout height is fixed, so that even a large icon doesn't make the line higher.</summary>
    public static Image CreateInlineIcon(string spriteName, float size) => new(spriteName)
    {
        Size = (size, 30), Children = [new Image("picture", spriteName) { Size = (size, size), KeepsAspectRatio = true }],
    };

    public static Image CreateLevelBadge(int level) => CreateNumberBadge("level_frame", "txt_level", level, 72, Palette.OutlineOnBlue);

    public static Image? CreateCupOrStarBadge(int count, bool isStarCount = false) =>
        count == 0 ? null : CreateNumberBadge(isStarCount ? "star_frame" : "cup_frame", "txt_cup", count, 190, Palette.Brown);

    public static Image CreateGroupEmblem(int emblemNumber, float size) =>
        new("img_avatar_GRP", GroupRecord.GetEmblemSpriteName(emblemNumber)) { Size = (size, size) };

    /// <summary>Positions an element by the distance between its centre and the row's right edge.</summary>
    public static T AlignRight<T>(float margin, T part) where T : Element => AlignToEdge(Anchor.Right, -margin, part);

    public static T AlignLeft<T>(float margin, T part) where T : Element => AlignToEdge(Anchor.Left, margin, part);

    public static Button CreateLeftAlignedButton(string name, string text, Action onClick) =>
        AlignLeft(104, new Button(
            name, Skin.GreenButton with { TextStyle = Skin.GreenButton.TextStyle with { FontSize = 27 } }, text)
        { Size = (176, 72), OnClicked = { onClick } });

    /// <summary>
    /// Positions an element relative to the row's left or right edge, and slightly above the middle, because the row's image has a thick lower edge.
    /// </summary>
    private static T AlignToEdge<T>(Anchor edge, float x, T part) where T : Element => part.WithCentreAt(edge, (x, -4));

    private static Row CreateTextLine(Element?[] parts) => new() { IsRightToLeft = true, ChildSpacing = 6, Children = [.. parts.OfType<Element>()] };

    private static Image CreateNumberBadge(string frameName, string name, int number, float leftMargin, Color color) =>
        AlignLeft(leftMargin, new Image(frameName, frameName)
        {
            Size = (112, 48),
            Children =
        [
            new Label(name, $"{number}", TextStyles.BodyText with { FontSize = 25, Color = color })
            {
                Offset = (-17, 1), Size = (62, 36), MinFontSize = 10,
            },
        ],
        });
}
