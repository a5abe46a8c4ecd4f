namespace Tarnvik.Social;

/// <summary>What the rows of players and groups are made of. A row is 596 wide and is read from the right.</summary>
public static class RowParts
{
    /// <summary>So far from the right edge the words of a row with a rank end.</summary>
    public const float TextInsetAfterRank = 92;

    private static readonly string[] shoeSprites = ["shoe_bronze", "shoe_silver", "shoe_gold"];

    /// <summary>The ground of a row: gold for the player's own.</summary>
    /// <param name="touched">Null for a row that takes no touches.</param>
    public static Panel RowPanel(string name, bool mine, float height, Action? touched, params Element?[] parts)
    {
        var look = mine ? Skin.MyRow : Skin.Row;
        var ground = touched == null ? new Panel(name, look) : new Button(name, look) { Clicked = { touched } };
        ground.Size = (Element.Auto, height);
        return ground.With(parts.OfType<Element>());
    }

    public static TextStyle NameStyle(bool mine) => TextStyles.Name with { Size = 29, Color = mine ? Palette.Brown : TextStyles.Name.Color };

    public static TextStyle SecondLineStyle(bool mine) => TextStyles.Secondary with { Size = 22, Color = mine ? Palette.PaleBrown : TextStyles.Secondary.Color };

    /// <summary>A medal for the first three, a number for the others.</summary>
    /// <param name="place">From 1.</param>
    public static Element RankBadge(int place, bool mine) => AtRight<Element>(46, place is >= 1 and <= 3
        ? new Image("bg_rank", $"medal_{place}") { Size = (74, 74) }
        : new Label("txt_Rank", $"{place}", NameStyle(mine) with { Size = 34 }) { Size = (62, 48), MinFontSize = 16 });

    /// <summary>A name with its marks, above a second line if there is one.</summary>
    /// <param name="right">Where they end, from the right edge.</param>
    public static Column TextRows(float right, Element?[] first, params Element?[] second) => new("lines")
    {
        Anchor = Anchor.Right, Offset = (-right, -5), Align = (1, 0.5f), Touchable = false,
        Children = [.. new[] { first, second }.Where(static line => line.Any(static part => part != null)).Select(TextRow)],
    };

    /// <summary>1 is bronze, 2 silver, 3 gold; all else is none.</summary>
    public static Image? ShoeIcon(int shoe) => shoe is >= 1 and <= 3 ? InlineIcon(shoeSprites[shoe - 1], 52) : null;

    /// <summary>A small picture in a line of words, which it doesn't make higher.</summary>
    public static Image InlineIcon(string picture, float size) => new(picture)
    {
        Size = (size, 30), Children = [new Image("picture", picture) { Size = (size, size), KeepAspect = true }],
    };

    public static Image LevelBadge(int level) => FramedNumber("level_frame", "txt_level", level, 72, Palette.OnBlue);

    /// <summary>Nothing for who has none.</summary>
    /// <param name="asStars">In a contest that counts stars.</param>
    public static Image? CupsBadge(int cups, bool asStars = false) =>
        cups == 0 ? null : FramedNumber(asStars ? "star_frame" : "cup_frame", "txt_cup", cups, 190, Palette.Brown);

    /// <summary>The picture of a group.</summary>
    public static Image GroupEmblem(int avator, float size) => new("img_avatar_GRP", GroupRecord.EmblemSpriteName(avator)) { Size = (size, size) };

    /// <summary>With its middle so far from the right edge.</summary>
    public static T AtRight<T>(float right, T part) where T : Element => PlaceAt(Anchor.Right, -right, part);

    public static T AtLeft<T>(float left, T part) where T : Element => PlaceAt(Anchor.Left, left, part);

    /// <summary>The one button of a row, at its left end.</summary>
    public static Button LeftEndButton(string name, string text, Action click) =>
        AtLeft(104, new Button(name, Skin.GreenButton with { TextStyle = Skin.GreenButton.TextStyle with { Size = 27 } }, text) { Size = (176, 72), Clicked = { click } });

    /// <summary>A little above the middle: a row has a lip at its foot.</summary>
    private static T PlaceAt<T>(Anchor edge, float x, T part) where T : Element => part.Centred(edge, (x, -4));

    private static Row TextRow(Element?[] parts) => new() { FromRight = true, Gap = 6, Children = [.. parts.OfType<Element>()] };

    private static Image FramedNumber(string frame, string name, int number, float left, Color colour) => AtLeft(left, new Image(frame, frame)
    {
        Size = (112, 48),
        Children =
        [
            new Label(name, $"{number}", TextStyles.Body with { Size = 25, Color = colour })
            {
                Offset = (-17, 1), Size = (62, 36), MinFontSize = 10,
            },
        ],
    });
}
