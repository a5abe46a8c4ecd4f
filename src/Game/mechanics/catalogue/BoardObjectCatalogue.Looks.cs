using static Tarnvik.Mechanics.MechanicBreakMaterial;

namespace Tarnvik.Mechanics;

internal static partial class BoardObjectCatalogue
{
    /// <summary>
    /// Functions that create alternative skins. A level can choose one for an object, for example with <c>mechanic 1,5 cover_2 skin=quilt</c>.
    /// </summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicSkin>> skinFactories = new()
    {
        ["adrift"] = static spriteSet => GetDefaultSkin("kites") with
        {
            name = spriteSet.ObjectName,
            hideShelfFrame = true,
            collectionSprites = [spriteSet["content_0"], BoardObjectSprites.GetSpriteByFullName("kites_content_1")],
        },
        ["blush"] = static spriteSet => GetDefaultSkin("vase") with { name = spriteSet.ObjectName, tint = new Color(1, 0.82f, 0.9f) },
        ["chintzpatch"] = static spriteSet => CreatePatchPerCellSkin(spriteSet, "cover_1"),
        ["brocadepatch"] = static spriteSet => CreatePatchPerCellSkin(spriteSet, "cover_2"),
        ["cushion"] = static spriteSet => GetDefaultSkin("cover_3") with
        {
            name = spriteSet.ObjectName,
            targetIcon = spriteSet["icon"],
            targetDisplayName = "Velvet cushion",
            targetDescription = "کوسن مخمل را کنار بزن",
            paintedCoverStages = [spriteSet["3"], spriteSet["2"], spriteSet["1"]],
            fullMaterialCover = false,
        },
        ["sashwindow"] = static spriteSet => spriteSet.CreateSkin(Glass, "icon") with
        {
            targetDisplayName = "Sash window",
            targetDescription = "ارسی را بالا ببر",
            segmentSprites = spriteSet.GetNumberedSprites("row", 2),
        },
        ["picnic"] = static spriteSet => spriteSet.CreateSkin(Petal, "icon") with
        {
            targetDisplayName = "Picnic cloth",
            targetDescription = "سفره را کنار بزن",
            coverStages = spriteSet.CutImageIntoTiles("tiles", 1, 4, TileMarginRatio),
            connectedCoverTiles = spriteSet.CutImageIntoTiles("tiles", 16, 4, TileMarginRatio),
        },
        ["quilt"] = static spriteSet =>
            CreateQuiltSkin(spriteSet,
                [.. spriteSet.CutImageIntoTiles("3", QuiltTileShapeCount, 7), .. spriteSet.CutImageIntoTiles("2", QuiltTileShapeCount, 7),
                    .. spriteSet.CutImageIntoTiles("1", QuiltTileShapeCount, 7)]),
        ["sunblind"] = static spriteSet => spriteSet.CreateSkin(Wood, "icon") with
        {
            targetDisplayName = "Sun blind",
            targetDescription = "پردهٔ خورشید را جمع کن",
            blindsStates = spriteSet.GetNumberedSprites("body", 2),
        },
        ["teatray"] = static spriteSet => GetDefaultSkin("salver") with
        {
            name = spriteSet.ObjectName,
            targetIcon = spriteSet["icon"],
            targetDisplayName = "Tea tray",
            targetDescription = "سینی چای را خالی کن",
            // All glasses of tea look alike, so a badge on each glass shows which colour must be matched to clear it.
            collectionSprites = [.. Enumerable.Repeat(spriteSet["glass"], 4)],
            collectionPaletteSprites = [],
            showCollectionCandyBadges = true,
            slotOffset = new(-0.03f, 0.045f),
            slotSpacing = new(0.41f, 0.38f),
            slotScale = 0.32f,
        },
    };

    private const int QuiltTileShapeCount = MechanicCoverTopology.TileShapeCount;

    /// <summary>The part of a tile that is cut off at each side to hide the seams, as a fraction of the tile's size.</summary>
    private const float TileMarginRatio = 8 / 144f;

    private static MechanicSkin GetDefaultSkin(string objectName) => BoardObjectRegistry.FindObjectDefinition(objectName)!.defaultSkin!;

    /// <summary>
    /// Creates a skin that shows each covered cell as a separate patch. With the cover's default skin, all cells together look like one cloth.
    /// </summary>
    private static MechanicSkin CreatePatchPerCellSkin(BoardObjectSprites spriteSet, string coverName) =>
        GetDefaultSkin(coverName) with { name = spriteSet.ObjectName, paintedCoverStages = [] };

    private static MechanicSkin CreateQuiltSkin(BoardObjectSprites spriteSet, Sprite[] tiles) => spriteSet.CreateSkin(Petal, "icon") with
    {
        targetDisplayName = "Quilt",
        targetDescription = "لحاف را کنار بزن",
        coverStages = [tiles[0], tiles[QuiltTileShapeCount], tiles[2 * QuiltTileShapeCount]],
        roundedCoverTiles = tiles,
    };

    public static MechanicSkin? CreateSkin(string skinName) => skinFactories.GetValueOrDefault(skinName)?.Invoke(new BoardObjectSprites(skinName));
}
