/*
 * Creates the alternative skins by name. Some factories copy the default skin of another object
 * and change a few values, while others start from CreateSkin and inherit nothing. A copied skin
 * must set its own name, because it would otherwise keep that of the object it came from.
 * MechanicAssets calls CreateSkin here and caches the result per world.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What an object may wear in the place of its own look: <c>mechanic 1,5 cover_2 skin=quilt</c>.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicSkin>> skins = new()
    {
        ["adrift"] = static art => DefaultSkinOf("kites") with
        {
            name = art.Name,
            hideShelfFrame = true,
            collectionSprites = [art["content_0"], SpriteSet.SharedSprite("kites_content_1")],
        },
        ["blush"] = static art => DefaultSkinOf("vase") with { name = art.Name, tint = new Color(1, 0.82f, 0.9f) },
        ["chintzpatch"] = static art => CreatePatchSkin(art, "cover_1"),
        ["brocadepatch"] = static art => CreatePatchSkin(art, "cover_2"),
        ["cushion"] = static art => DefaultSkinOf("cover_3") with
        {
            name = art.Name,
            targetIcon = art["icon"],
            targetDisplayName = "Velvet cushion",
            targetDescription = "کوسن مخمل را کنار بزن",
            paintedCoverStages = [art["3"], art["2"], art["1"]],
            fullMaterialCover = false,
        },
        ["sashwindow"] = static art => art.CreateSkin(Glass, "icon") with
        {
            targetDisplayName = "Sash window",
            targetDescription = "ارسی را بالا ببر",
            segmentSprites = art.NumberedSprites("row", 2),
        },
        ["picnic"] = static art => art.CreateSkin(Petal, "icon") with
        {
            targetDisplayName = "Picnic cloth",
            targetDescription = "سفره را کنار بزن",
            coverStages = art.CutTiles("tiles", 1, 4, TileMargin),
            connectedCoverTiles = art.CutTiles("tiles", 16, 4, TileMargin),
        },
        ["quilt"] = static art => CreateQuiltSkin(art, [.. art.CutTiles("3", ShapeCount, 7), .. art.CutTiles("2", ShapeCount, 7), .. art.CutTiles("1", ShapeCount, 7)]),
        ["sunblind"] = static art => art.CreateSkin(Wood, "icon") with
        {
            targetDisplayName = "Sun blind",
            targetDescription = "پردهٔ خورشید را جمع کن",
            blindsStates = art.NumberedSprites("body", 2),
        },
        ["teatray"] = static art => DefaultSkinOf("salver") with
        {
            name = art.Name,
            targetIcon = art["icon"],
            targetDisplayName = "Tea tray",
            targetDescription = "سینی چای را خالی کن",
            // Tea has but one colour: each glass says by a badge whose it is.
            collectionSprites = [.. Enumerable.Repeat(art["glass"], 4)],
            collectionPaletteSprites = [],
            showCollectionCandyBadges = true,
            slotOffset = new(-0.03f, 0.045f),
            slotSpacing = new(0.41f, 0.38f),
            slotScale = 0.32f,
        },
    };

    /// <summary>
    /// Serves both as the number of tiles cut from each quilt image and as the step between the
    /// images in the joined array, so the two uses cannot drift apart.
    /// </summary>
    private const int ShapeCount = MechanicCoverTopology.ShapeCount;

    /// <summary>Tiles that touch on the board are drawn a little further than they are shown, so that none is seen to end.</summary>
    private const float TileMargin = 8 / 144f;

    /// <summary>
    /// Goes through the cache of MechanicAssets, so a definition added there under this name before
    /// the skin is first created is the one that gets copied. The name must belong to an object
    /// with a default skin; otherwise the caller fails with a null reference.
    /// </summary>
    private static MechanicSkin DefaultSkinOf(string name) => MechanicAssets.FindDefinition(name)!.defaultSkin!;

    /// <summary>Each cell is a patch with a seam of its own.</summary>
    private static MechanicSkin CreatePatchSkin(SpriteSet art, string cloth) => DefaultSkinOf(cloth) with { name = art.Name, paintedCoverStages = [] };

    /// <summary>
    /// Expects three blocks of ShapeCount tiles in the order of images "3", "2", "1". The first
    /// tile of each block, at 0, ShapeCount and 2 * ShapeCount, stands for its stage; a shorter
    /// array throws.
    /// </summary>
    private static MechanicSkin CreateQuiltSkin(SpriteSet art, Sprite[] tiles) => art.CreateSkin(Petal, "icon") with
    {
        targetDisplayName = "Quilt",
        targetDescription = "لحاف را کنار بزن",
        coverStages = [tiles[0], tiles[ShapeCount], tiles[2 * ShapeCount]],
        roundedCoverTiles = tiles,
    };

    /// <summary>
    /// Returns null for an unknown name, which makes MechanicAssets.FindSkin fall back to the
    /// default skin of the object with that name. Each call builds a new skin.
    /// </summary>
    public static MechanicSkin? CreateSkin(string name) => skins.GetValueOrDefault(name)?.Invoke(new SpriteSet(name));
}
