/*
 * Defines the objects that cover cells: two blinds, which differ in footprint and cloth, and three
 * covers made by CreateCover. The covers differ in hits, from 1 to 3, and in their texts, but load
 * the same stage and fill sprites, ordered from cover_3 down to cover_1. Only the details depend
 * on hits: cover_2 asks for cover_3_detail_2, cover_2_detail_2 and cover_1_detail_2. The three
 * sprite arrays must keep the same order, since one index stands for the same cloth in each.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What lies or hangs over a part of the board.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicDefinition>> coversAndBlinds = new()
    {
        ["strawblind"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.waferblind", displayName = "Wafer blind", description = "پردهٔ حصیری را جمع کن",
            mode = Blinds, footprint = (3, 2),
            defaultSkin = WithBlindSprites(art, art.CreateSkin(Wood, "icon")),
        },
        ["leatherblind"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.fruitleather", displayName = "Fruit leather blind", description = "پردهٔ لواشک را جمع کن",
            mode = Blinds, footprint = (2, 3),
            defaultSkin = WithBlindSprites(art, art.CreateSkin(Soft, "icon")) with { simpleBlindCloth = true },
        },
        ["cover_1"] = static art => CreateCover(art, 1, "tarnvik.chintz", "Rose chintz", "پارچهٔ گلگلی را کنار بزن"),
        ["cover_2"] = static art => CreateCover(art, 2, "tarnvik.brocade", "Turquoise brocade", "ترمهٔ فیروزهای را کنار بزن"),
        ["cover_3"] = static art => CreateCover(art, 3, "tarnvik.velvet", "Violet velvet", "مخمل زردوزی را کنار بزن"),
    };

    /// <summary>
    /// Takes the cloth, rail and hem from the object's own sprites, so a new blind needs these
    /// three images under its own name. The leather blind sets simpleBlindCloth on the returned
    /// copy, which leaves the straw blind unaffected. The "sunblind" skin does not pass through
    /// here and fills blindsStates instead.
    /// </summary>
    private static MechanicSkin WithBlindSprites(SpriteSet art, MechanicSkin skin) => skin with
    {
        blindPanel = art["cloth"],
        blindRail = art["rail"],
        blindHem = art["hem"],
    };

    /// <summary>Thicker covers have the thinner ones below them.</summary>
    private static MechanicDefinition CreateCover(SpriteSet art, int hits, string id, string name, string description) => new()
    {
        name = art.Name, targetId = id, displayName = name, description = description,
        mode = CoverGrid, hits = hits, footprint = (3, 2), goalUnit = ClearedCell,
        defaultSkin = art.CreateSkin(Petal, "tile") with
        {
            coverStages = [SpriteSet.SharedSprite("cover_3_tile"), SpriteSet.SharedSprite("cover_2_tile"), SpriteSet.SharedSprite("cover_1_tile")],
            paintedCoverStages = [SpriteSet.SharedSprite("cover_3_fill"), SpriteSet.SharedSprite("cover_2_fill"), SpriteSet.SharedSprite("cover_1_fill")],
            paintedCoverDetails = [SpriteSet.SharedSprite($"cover_3_detail_{hits}"), SpriteSet.SharedSprite($"cover_2_detail_{hits}"), SpriteSet.SharedSprite($"cover_1_detail_{hits}")],
            fullMaterialCover = true,
        },
    };
}
