namespace Tarnvik.Social;

/// <summary>What the rows of players and groups are made of. A row is 596 wide and is read from the right.</summary>
public static class ListRowParts
{
    /// <summary>So far from the right edge the words of a row with a rank end.</summary>
    public const float TextInsetAfterRank = 92;

    private static readonly string[] shoeSpriteNames = ["shoe_bronze", "shoe_silver", "shoe_gold"];

    /// <summary>The ground of a row: gold for the player's own.</summary>
    /// <param name="onTouch">Null for a row that takes no touches.</param>
    public static Panel CreateRowPanel(string name, bool isOwnRow, float height, Action? onTouch, params Element?[] parts)
    {
        var panelStyle = isOwnRow ? Skin.HighlightedRow : Skin.Row;
        var panel = onTouch == null ? new Panel(name, panelStyle) : new Button(name, panelStyle) { OnClicked = { onTouch } };
        panel.Size = (Element.AutoSize, height);
        return panel.WithChildren(parts.OfType<Element>());
    }

    public static TextStyle GetNameStyle(bool isOwnRow) => TextStyles.Name with { FontSize = 29, Color = isOwnRow ? Palette.Brown : TextStyles.Name.Color };

    public static TextStyle GetSecondLineStyle(bool isOwnRow) => TextStyles.SecondaryText with { FontSize = 22, Color = isOwnRow ? Palette.PaleBrown : TextStyles.SecondaryText.Color };

    /// <summary>A medal for the first three, a number for the others.</summary>
    /// <param name="rank">From 1.</param>
    public static Element CreateRankBadge(int rank, bool isOwnRow) => AlignRight<Element>(46, rank is >= 1 and <= 3
        ? new Image("bg_rank", $"medal_{rank}") { Size = (74, 74) }
        : new Label("txt_Rank", $"{rank}", GetNameStyle(isOwnRow) with { FontSize = 34 }) { Size = (62, 48), MinFontSize = 16 });

    /// <summary>A name with its marks, above a second line if there is one.</summary>
    /// <param name="rightMargin">Where they end, from the right edge.</param>
    public static Column CreateTextLines(float rightMargin, Element?[] firstLine, params Element?[] secondLine) => new("lines")
    {
        Anchor = Anchor.Right, Offset = (-rightMargin, -5), ChildAlignment = (1, 0.5f), IsTouchable = false,
        Children = [.. new[] { firstLine, secondLine }.Where(static line => line.Any(static part => part != null)).Select(CreateTextLine)],
    };

    /// <summary>1 is bronze, 2 silver, 3 gold; all else is none.</summary>
    public static Image? CreateShoeIcon(int shoeLevel) => shoeLevel is >= 1 and <= 3 ? CreateInlineIcon(shoeSpriteNames[shoeLevel - 1], 52) : null;

    /// <summary>A small picture in a line of words, which it doesn't make higher.</summary>
    public static Image CreateInlineIcon(string spriteName, float size) => new(spriteName)
    {
        Size = (size, 30), Children = [new Image("picture", spriteName) { Size = (size, size), KeepsAspectRatio = true }],
    };

    public static Image CreateLevelBadge(int level) => CreateNumberBadge("level_frame", "txt_level", level, 72, Palette.OutlineOnBlue);

    /// <summary>Nothing for who has none.</summary>
    /// <param name="areStars">In a contest that counts stars.</param>
    public static Image? CreateCupsBadge(int cups, bool areStars = false) =>
        cups == 0 ? null : CreateNumberBadge(areStars ? "star_frame" : "cup_frame", "txt_cup", cups, 190, Palette.Brown);

    /// <summary>The picture of a group.</summary>
    public static Image CreateGroupEmblem(int emblemNumber, float size) => new("img_avatar_GRP", GroupRecord.GetEmblemSpriteName(emblemNumber)) { Size = (size, size) };

    /// <summary>With its middle so far from the right edge.</summary>
    public static T AlignRight<T>(float margin, T part) where T : Element => AlignToEdge(Anchor.Right, -margin, part);

    public static T AlignLeft<T>(float margin, T part) where T : Element => AlignToEdge(Anchor.Left, margin, part);

    /// <summary>The one button of a row, at its left end.</summary>
    public static Button CreateLeftEndButton(string name, string text, Action onClick) =>
        AlignLeft(104, new Button(name, Skin.GreenButton with { TextStyle = Skin.GreenButton.TextStyle with { FontSize = 27 } }, text) { Size = (176, 72), OnClicked = { onClick } });

    /// <summary>A little above the middle: a row has a lip at its foot.</summary>
    private static T AlignToEdge<T>(Anchor edge, float x, T part) where T : Element => part.WithCentreAt(edge, (x, -4));

    private static Row CreateTextLine(Element?[] parts) => new() { StartsFromRight = true, ChildSpacing = 6, Children = [.. parts.OfType<Element>()] };

    private static Image CreateNumberBadge(string frameName, string name, int number, float leftMargin, Color color) => AlignLeft(leftMargin, new Image(frameName, frameName)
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
