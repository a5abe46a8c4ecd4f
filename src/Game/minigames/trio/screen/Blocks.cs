/*
 * Builds the panels, labels, buttons and pictures of the puzzle pages from plain numbers. The
 * factories create an element and hand it to At, which turns the corner and size they were given
 * into the middle point that the element is positioned by. Picture and Candy find their sprites
 * through Art in the folder of this game, while Icon uses the picture name as it stands.
 */
namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>What the pages of the puzzles are built from. Everything is placed by its upper left corner, y down.</summary>
internal static class Blocks
{
    private const string Folder = "BrenmarPuzzleTrio/";

    public static readonly Point StageSize = (900, 1560);

    public static readonly Color Gold = Color.Hex("#FFD650"), Mint = Color.Hex("#B8F090");

    /// <summary>Turns and scales about its middle.</summary>
    public static T At<T>(this T element, float x, float y, float width, float height) where T : Element
    {
        element.Size = (width, height);
        // An element of 100 by 40 at corner (10, 20) gets its middle at (60, 40).
        return element.At(x + width / 2, y + height / 2);
    }

    public static Image Panel(string name, Look look, float x, float y, float width, float height) =>
        new Image(name, look.Picture) { KeepsHeight = look.KeepsHeight }.At(x, y, width, height);

    public static Label Label(string text, int size, TextStyle style, float x, float y, float width, float height) =>
        UiKit.Label("Label", 0, 0, width, height, size, style, text).At(x, y, width, height);

    public static Button Button(string name, Look look, string text, float x, float y, float width, float height, Action click) =>
        UiKit.Button(name, 0, 0, width, height, look, text, click).At(x, y, width, height);

    /// <summary>A square button that takes any colour.</summary>
    public static Button Tile(string name, float x, float y, float width, float height, Action click) =>
        new Button(name, "puzzle_tile") { Click = { click } }.At(x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height) =>
        new Image("Image_" + name, Art(name)) { KeepAspect = true }.At(x, y, width, height);

    /// <summary>A picture of the game's own interface.</summary>
    public static Image Icon(string picture, float x, float y, float width, float height) =>
        new Image(picture, picture) { KeepAspect = true }.At(x, y, width, height);

    /// <summary>
    /// World.Current is read on each call, so a world must be running before an element is made
    /// with Picture.
    /// </summary>
    public static Sprite Art(string name) => World.Current.Assets.Sprite(Folder + name);

    public static Sprite Candy(int number) => Art($"candy-{number}");
}
