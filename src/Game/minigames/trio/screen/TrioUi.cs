/*
 * Provides the building blocks for the puzzle pages: panels, labels, buttons and pictures, each
 * created and placed in one call. The factory methods all end in WithBounds, which turns an upper
 * left corner and a size into the centre point that At receives. Sprites for the puzzles are
 * loaded through PuzzleSprite from the puzzles' own asset folder, while Icon passes its picture
 * name on without that folder.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>What the pages of the puzzles are built from. Everything is placed by its upper left corner, y down.</summary>
internal static class TrioUi
{
    private const string AssetFolder = "BrenmarPuzzleTrio/";

    public static readonly Point PageSize = (900, 1560);

    public static readonly Color Gold = Color.Hex("#FFD650"), Mint = Color.Hex("#B8F090");

    /// <summary>Turns and scales about its middle.</summary>
    public static T WithBounds<T>(this T element, float x, float y, float width, float height) where T : Element
    {
        // For example, (100, 50, 200, 80) sets the size to 200 by 80 and the centre to (200, 90).
        element.Size = (width, height);
        return element.At(x + width / 2, y + height / 2);
    }

    public static Image Panel(string name, PanelStyle look, float x, float y, float width, float height) =>
        new Image(name, look.SpriteName) { ScalesWithHeight = look.ScalesWithHeight }.WithBounds(x, y, width, height);

    /// <summary>
    /// The zeros are only a starting position, because WithBounds sets the final one. The same
    /// holds for Button.
    /// </summary>
    public static Label Label(string text, int size, TextStyle style, float x, float y, float width, float height) =>
        UiKit.Label("Label", 0, 0, width, height, size, style, text).WithBounds(x, y, width, height);

    public static Button Button(string name, PanelStyle look, string text, float x, float y, float width, float height, Action click) =>
        UiKit.Button(name, 0, 0, width, height, look, text, click).WithBounds(x, y, width, height);

    /// <summary>A square button that takes any colour.</summary>
    public static Button TileButton(string name, float x, float y, float width, float height, Action click) =>
        new Button(name, "puzzle_tile") { Clicked = { click } }.WithBounds(x, y, width, height);

    /// <summary>
    /// The aspect ratio is kept, so the bounds are a frame that the picture need not fill.
    /// </summary>
    public static Image Picture(string name, float x, float y, float width, float height) =>
        new Image("Image_" + name, PuzzleSprite(name)) { KeepAspect = true }.WithBounds(x, y, width, height);

    /// <summary>A picture of the game's own interface.</summary>
    public static Image Icon(string picture, float x, float y, float width, float height) =>
        new Image(picture, picture) { KeepAspect = true }.WithBounds(x, y, width, height);

    public static Sprite PuzzleSprite(string name) => World.Current.Assets.Sprite(AssetFolder + name);

    /// <summary>
    /// The number becomes part of the asset name, so a sprite must exist for each sweet in use.
    /// </summary>
    public static Sprite CandySprite(int number) => PuzzleSprite($"candy-{number}");
}
