/*
 * Maps keys to functions that define two kinds of covering: roller blinds, which take their
 * sprites from their own set, and cell covers, which share one builder. The three cell covers
 * differ in hits per cell, goal id and texts, but look up the same cover sprites by full name, so
 * renaming one of these sprites affects all three. Their lists run from cover_3 down to cover_1,
 * and the hit count picks the detail: with 2 hits, the names are cover_3_detail_2,
 * cover_2_detail_2 and cover_1_detail_2. MechanicBoard places CoverGrid objects after the others,
 * sorted by the layer in the placement.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class BoardObjectCatalogue
{
    /// <summary>Functions that define the cloths and roller blinds that cover a part of the board.</summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>> coverDefinitionFactories = new()
    {
        ["strawblind"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.waferblind", displayName = "Wafer blind", description = "پردهٔ حصیری را جمع کن",
            mode = Blinds, footprint = (3, 2),
            defaultSkin = AddRollerBlindSprites(spriteSet, spriteSet.CreateSkin(Wood, "icon")),
        },
        ["leatherblind"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.fruitleather", displayName = "Fruit leather blind", description = "پردهٔ لواشک را جمع کن",
            mode = Blinds, footprint = (2, 3),
            defaultSkin = AddRollerBlindSprites(spriteSet, spriteSet.CreateSkin(Soft, "icon")) with { simpleBlindCloth = true },
        },
        ["cover_1"] = static spriteSet => CreateCellCoverDefinition(spriteSet, 1, "tarnvik.chintz", "Rose chintz", "پارچهٔ گلگلی را کنار بزن"),
        ["cover_2"] = static spriteSet => CreateCellCoverDefinition(spriteSet, 2, "tarnvik.brocade", "Turquoise brocade", "ترمهٔ فیروزهای را کنار بزن"),
        ["cover_3"] = static spriteSet => CreateCellCoverDefinition(spriteSet, 3, "tarnvik.velvet", "Violet velvet", "مخمل زردوزی را کنار بزن"),
    };

    /// <summary>
    /// Copies the skin and adds the three parts of a blind, looked up in the set of the object
    /// itself. A new blind that uses this method therefore needs sprites named "cloth", "rail" and
    /// "hem" in its own set. The leather blind switches on simpleBlindCloth afterwards, on the
    /// returned copy, so the straw blind is not affected.
    /// </summary>
    private static MechanicSkin AddRollerBlindSprites(BoardObjectSprites spriteSet, MechanicSkin skin) => skin with
    {
        blindPanel = spriteSet["cloth"],
        blindRail = spriteSet["rail"],
        blindHem = spriteSet["hem"],
    };

    /// <summary>Defines a cloth that covers cells. Each hit on a cell removes one layer of the cloth there, until the cell is free.</summary>
    private static MechanicDefinition CreateCellCoverDefinition(
        BoardObjectSprites spriteSet, int hitsPerCell, string goalId, string displayName, string description) => new()
        {
            name = spriteSet.ObjectName, targetId = goalId, displayName = displayName, description = description,
            mode = CoverGrid, hits = hitsPerCell, footprint = (3, 2), goalUnit = ClearedCell,
            defaultSkin = spriteSet.CreateSkin(Petal, "tile") with
            {
                coverStages = [BoardObjectSprites.GetSpriteByFullName("cover_3_tile"), BoardObjectSprites.GetSpriteByFullName("cover_2_tile"),
                BoardObjectSprites.GetSpriteByFullName("cover_1_tile")],
                paintedCoverStages = [BoardObjectSprites.GetSpriteByFullName("cover_3_fill"), BoardObjectSprites.GetSpriteByFullName("cover_2_fill"),
                BoardObjectSprites.GetSpriteByFullName("cover_1_fill")],
                paintedCoverDetails = [BoardObjectSprites.GetSpriteByFullName($"cover_3_detail_{hitsPerCell}"),
                BoardObjectSprites.GetSpriteByFullName($"cover_2_detail_{hitsPerCell}"),
                BoardObjectSprites.GetSpriteByFullName($"cover_1_detail_{hitsPerCell}")],
                fullMaterialCover = true,
            },
        };
}
