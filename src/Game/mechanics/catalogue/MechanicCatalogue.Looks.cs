using SkiaSharp;
using static Tarnvik.Mechanics.MechanicBreakMaterial;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What an object may wear in the place of its own look: <c>mechanic 1,5 cover_2 skin=quilt</c>.</summary>
    private static readonly Dictionary<string, Func<Art, MechanicSkin>> looks = new()
    {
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
    };

    private const int Shapes = MechanicCoverTopology.Shapes;

    /// <summary>Tiles that touch on the board are drawn a little further than they are shown, so that none is seen to end.</summary>
    private const float Rim = 8 / 144f;

    private static MechanicSkin Quilt(Art art, Sprite[] tiles) => art.Skin(Petal, "icon") with
    {
        targetDisplayName = "Quilt",
        targetDescription = "لحاف را کنار بزن",
        coverStages = [tiles[0], tiles[Shapes], tiles[2 * Shapes]],
        roundedCoverTiles = tiles,
    };

    public static MechanicSkin? MakeLook(string name) => looks.GetValueOrDefault(name)?.Invoke(new Art(name));
}
