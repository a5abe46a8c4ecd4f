using static Tarnvik.Mechanics.MechanicBreakMaterial;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What an object may wear in the place of its own look: <c>mechanic 1,5 cover_2 skin=quilt</c>.</summary>
    private static readonly Dictionary<string, Func<Art, MechanicSkin>> looks = new()
    {
        ["adrift"] = static art => Of("kites") with
        {
            name = art.Name,
            hideShelfFrame = true,
            collectionSprites = [art["content_0"], Art.Common("kites_content_1")],
        },
        ["blush"] = static art => Of("vase") with { name = art.Name, tint = new Color(1, 0.82f, 0.9f) },
        ["chintzpatch"] = static art => Patch(art, "cover_1"),
        ["brocadepatch"] = static art => Patch(art, "cover_2"),
        ["cushion"] = static art => Of("cover_3") with
        {
            name = art.Name,
            targetIcon = art["icon"],
            targetDisplayName = "Velvet cushion",
            targetDescription = "کوسن مخمل را کنار بزن",
            paintedCoverStages = [art["3"], art["2"], art["1"]],
            fullMaterialCover = false,
        },
        ["sashwindow"] = static art => art.Skin(Glass, "icon") with
        {
            targetDisplayName = "Sash window",
            targetDescription = "ارسی را بالا ببر",
            segmentSprites = art.Steps("row", 2),
        },
        ["picnic"] = static art => art.Skin(Petal, "icon") with
        {
            targetDisplayName = "Picnic cloth",
            targetDescription = "سفره را کنار بزن",
            coverStages = art.Tiles("tiles", 1, 4, Rim),
            connectedCoverTiles = art.Tiles("tiles", 16, 4, Rim),
        },
        ["quilt"] = static art => Quilt(art, [.. art.Tiles("3", Shapes, 7), .. art.Tiles("2", Shapes, 7), .. art.Tiles("1", Shapes, 7)]),
        ["sunblind"] = static art => art.Skin(Wood, "icon") with
        {
            targetDisplayName = "Sun blind",
            targetDescription = "پردهٔ خورشید را جمع کن",
            blindsStates = art.Steps("body", 2),
        },
        ["teatray"] = static art => Of("salver") with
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

    private const int Shapes = MechanicCoverTopology.Shapes;

    /// <summary>Tiles that touch on the board are drawn a little further than they are shown, so that none is seen to end.</summary>
    private const float Rim = 8 / 144f;

    private static MechanicSkin Of(string name) => MechanicAssets.Definition(name)!.defaultSkin!;

    /// <summary>Each cell is a patch with a seam of its own.</summary>
    private static MechanicSkin Patch(Art art, string cloth) => Of(cloth) with { name = art.Name, paintedCoverStages = [] };

    private static MechanicSkin Quilt(Art art, Sprite[] tiles) => art.Skin(Petal, "icon") with
    {
        targetDisplayName = "Quilt",
        targetDescription = "لحاف را کنار بزن",
        coverStages = [tiles[0], tiles[Shapes], tiles[2 * Shapes]],
        roundedCoverTiles = tiles,
    };

    public static MechanicSkin? MakeLook(string name) => looks.GetValueOrDefault(name)?.Invoke(new Art(name));
}
