namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Creates labels, buttons and images for the three puzzles. Positions are those of an element's upper left corner, with y downwards.</summary>
internal static class PuzzleUi
{
    private const string SpriteFolder = "BrenmarPuzzleTrio/";

    public static readonly Point PageSize = (900, 1560);

    public static readonly Color Gold = Color.FromHex("#FFD650"), Mint = Color.FromHex("#B8F090");

    /// <summary>Sets an element's size and the position of its upper left corner. Also sets the pivot to the element's centre.</summary>
    public static T WithBounds<T>(this T element, float x, float y, float width, float height) where T : Element
    {
        element.Size = (width, height);
        return element.At(x + width / 2, y + height / 2);
    }

    public static Image Panel(string name, PanelStyle panelStyle, float x, float y, float width, float height) =>
        new Image(name, panelStyle.SpriteName) { ScalesBordersWithHeight = panelStyle.ScalesBordersWithHeight }.WithBounds(x, y, width, height);

    public static Label Label(string text, int size, TextStyle style, float x, float y, float width, float height) =>
        MinigameUi.Label("Label", 0, 0, width, height, size, style, text).WithBounds(x, y, width, height);

    public static Button Button(string name, PanelStyle panelStyle, string text, float x, float y, float width, float height, Action onClick) =>
        MinigameUi.Button(name, 0, 0, width, height, panelStyle, text, onClick).WithBounds(x, y, width, height);

    /// <summary>Creates a button with a plain background that can be tinted.</summary>
    public static Button CreateTileButton(string name, float x, float y, float width, float height, Action onClick) =>
        new Button(name, "puzzle_tile") { OnClicked = { onClick } }.WithBounds(x, y, width, height);

    public static Image Picture(string name, float x, float y, float width, float height) =>
        new Image("Image_" + name, GetPuzzleSprite(name)) { KeepsAspectRatio = true }.WithBounds(x, y, width, height);

    /// <summary>
    /// Creates an image from a sprite's full name, such as "coin". For sprites in the puzzles' own folder, call <see cref="Picture"/>.
    /// </summary>
    public static Image Icon(string spriteName, float x, float y, float width, float height) =>
        new Image(spriteName, spriteName) { KeepsAspectRatio = true }.WithBounds(x, y, width, height);

    public static Sprite GetPuzzleSprite(string name) => World.Current.Assets.GetSprite(SpriteFolder + name);

    public static Sprite GetSweetSprite(int sweetNumber) => GetPuzzleSprite($"candy-{sweetNumber}");
}
