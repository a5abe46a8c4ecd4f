/*
 * Checks a single placed object: its rules and appearance, the settings that its mode permits, and
 * the cells that it occupies. ValidateRules and ValidateModeSettings hand pairs of condition and
 * message to GetErrors, while ValidateFootprint walks the cells and records them in a set from its
 * caller, so that placements sharing the set can't overlap unnoticed. CanPlaceOn and CanCover
 * decide which cells are acceptable. An object that falls after release also has its path down the
 * board checked row by row.
 */
using Tarnvik.Board;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

public static partial class MechanicValidation
{
    /// <summary>
    /// Checks the definition together with the overrides and skin of this placement. The hit count
    /// comes from BuildRules, so the sprite checks compare against the combined rules and not
    /// against definition.hits.
    /// </summary>
    private static IEnumerable<string> ValidateRules(MechanicPlacement placement, MechanicDefinition definition, int paletteSize)
    {
        var mode = definition.mode;
        var unit = definition.goalUnit;
        var skin = placement.Skin;
        var rules = definition.BuildRules(placement, paletteSize);
        // True only for the given mode and a sprite array that has entries, but fewer than the
        // hits: 2 sprites for 3 hits fail. A missing or empty array passes.
        bool HasTooFewSprites(MechanicMode requiredMode, Sprite[]? sprites) =>
            mode == requiredMode && sprites is { Length: > 0 } && sprites.Length < rules.Hits;
        // Every condition is evaluated before GetErrors is called, so an earlier pair can't
        // protect a later one. That is why each condition that reads the skin handles null itself.
        // Where the condition is simply true, the called validator supplies the message.
        return GetErrors(
            (string.IsNullOrWhiteSpace(definition.targetId), "Target ID is required."),
            (!Enum.IsDefined(unit), "Unknown target counting unit."),
            (true, rules.Validate(paletteSize)),
            (placement.hitsOverride < 0 || placement.colorOverride < -1, "Invalid per-placement override."),
            (placement.coverHitsOverride < -1 || placement.contentCountOverride < 0, "Invalid container override."),
            (unit == CollectedContent && mode != Container, "CollectedContent requires Container mode."),
            (true, ValidateSkin(definition, skin)),
            (placement.countsAsTarget && skin != null && skin.GetTargetIcon(mode) == null, "This appearance needs a visible target icon."),
            (mode == Mailbox && unit != AcceptedStep, "A content dispenser counts each released item."),
            (unit == ClearedCell && !rules.IsGrid, "ClearedCell counting requires a cover or shelf."),
            (HasTooFewSprites(CoverGrid, skin?.coverStages), "Add one cover picture per layer, or reduce layers per cell."),
            (HasTooFewSprites(JarShelf, skin?.collectionSprites), "Add one content picture per hit, or reduce hits per content."),
            (rules.IsGrid && unit != ClearedCell, "Covered cells and shelf contents count only when fully cleared."));
    }

    /// <summary>
    /// Checks size, overrides and counting unit against what the mode can handle. The result is a
    /// list built during the call, unlike that of ValidateFootprint, which does its work only while
    /// it is enumerated.
    /// </summary>
    private static IEnumerable<string> ValidateModeSettings(MechanicPlacement placement, MechanicDefinition definition, FieldData board)
    {
        var mode = definition.mode;
        var size = placement.Size;
        // Zero means that the placement has no override for hits, width or height. For the blind
        // direction, that value is -1, because 0 is a valid direction override.
        var hasHitsOverride = placement.hitsOverride != 0;
        // Only ContentCount is used from these rules, so the largest palette is passed in place of
        // the level's own.
        var contents = definition.BuildRules(placement, MechanicDefinition.MaxColors).ContentCount;
        var isSingleCell = size == (1, 1);
        var countsCompletedObject = definition.goalUnit == CompletedObject;
        var hasSizeOverride = placement.widthOverride != 0 || placement.heightOverride != 0;
        var isCompactContainer = MechanicCompactContainer.Uses(definition);
        // Most pairs start with a mode test, so they stay silent for other modes. The tests on
        // overrides also catch values set on a mode that can't use them: a width override is
        // accepted for blinds, covers and shelves only. For containers, five contents in 2x3 cells
        // fail because one side is below 3, unless the compact layout applies; four contents pass
        // that test.
        return
        [
            .. GetErrors(
                (definition.releaseClearedCells && (mode != JarShelf || definition.rotateContents),
                    "Independent cell release needs a stationary shelf."),
                (mode == JarShelf && definition.rotateContents && size is { X: > 1, Y: > 1 }, "A moving jam shelf must be one row or one column."),
                (mode == FocusCluster && (!isSingleCell || !countsCompletedObject || definition.fallsAfterRelease),
                    "A focus cluster uses separate 1x1 members and counts each cleared member once."),
                (mode == SquirrelNest && !countsCompletedObject, "A squirrel nest counts one rescued animal.")),
            .. definition.fallsAfterRelease ? ValidateFallingGiant(placement, mode == ColorRescue || (mode == Container && contents == 1), board) : [],
            .. GetErrors(
                (mode == FallingBird && (!isSingleCell || hasHitsOverride || !countsCompletedObject),
                    "A falling bird occupies 1x1, has no hit override and counts one completed object at the exit."),
                (placement.widthOverride < 0 || placement.heightOverride < 0 || placement.blindDirectionOverride is < -1 or > 3,
                    "Invalid blind size or direction override."),
                (mode != Blinds && (placement.blindDirectionOverride != -1 || (hasSizeOverride && mode is not (CoverGrid or JarShelf))),
                    "Size/direction overrides belong to blinds only."),
                (mode == Blinds && (hasHitsOverride || !Enum.IsDefined(definition.blindDirection)),
                    "Blinds count one hit per row/column; use size and direction, not Hits override."),
                (mode == Blinds && placement.Skin is { blindPanel: null }
                    && (size != definition.footprint || definition.GetBlindLayout(placement).Direction != MechanicBlindDirection.Up),
                    "Choose a resizable blind skin to change its size or direction."),
                (mode == CagedFalling && (!isSingleCell || !countsCompletedObject),
                    "A trapped animal occupies 1x1 and counts only after the released animal reaches its exit."),
                (mode == CyclingLamps && (definition.hits is < 1 or > 9 || definition.goalUnit != AcceptedStep || hasHitsOverride),
                    "A lamp panel contains 1..9 lamps, counted per accepted hit; no Hits override."),
                (mode is ColorCollection or ColorRescue && (hasHitsOverride || !countsCompletedObject),
                    "Color collection counts one completed object; its slots determine the hit count."),
                (mode == Consecutive && !countsCompletedObject, "Consecutive obstacles must count the completed object, since partial progress can reset."),
                (mode == Container && isSingleCell && contents != 1, "A 1x1 rescue shell holds exactly one collectible."),
                (true, MechanicCompactContainer.Validate(definition, size, contents)),
                (mode == Container && !isCompactContainer && contents > 4 && (size.X < 3 || size.Y < 3),
                    "Five to nine contents need a 3x3 container or the compact 2x2 layout."),
                (mode == Segmented && (hasHitsOverride || (size != (2, 1) && size != (3, 1))),
                    "A segmented bar must be 2x1 or 3x1 with Hits override = 0. Each hit releases the contacted cell.")),
        ];
    }

    /// <summary>
    /// Adds the cells of this object to occupiedCells while the result is enumerated. The caller
    /// must therefore enumerate it fully, or later placements won't be compared with all of these
    /// cells. Of two overlapping objects, the one checked second gets the message.
    /// </summary>
    private static IEnumerable<string> ValidateFootprint(
        MechanicPlacement placement, MechanicDefinition definition, FieldData board, HashSet<GridPos> occupiedCells)
    {
        var isCover = definition.mode == CoverGrid;
        var maxCellsPerSide = definition.mode is Blinds or CoverGrid or JarShelf ? 9 : 3;
        // Stops at an invalid size before any cell is visited, so such an object reserves no
        // cells.
        if (placement.Size is var size && (size.X < 1 || size.Y < 1 || size.X > maxCellsPerSide || size.Y > maxCellsPerSide))
        {
            yield return "Footprint must be 1..3 cells per side, or 1..9 for blinds.";
            yield break;
        }
        foreach (var cell in placement.Cells)
        {
            // Must come before the lookups below, which index the board with this cell.
            if (!board.Contains(cell))
            {
                yield return "Footprint leaves the board.";
                continue;
            }
            // Covers neither reserve cells nor test for reserved ones, since they may lie on other
            // objects. ValidateCoverLayout compares covers with each other, layer by layer.
            if (!isCover && !occupiedCells.Add(cell)) yield return "Base obstacle footprints overlap. Use a Cover grid to protect content underneath.";
            if (!(isCover ? CanCover(board[cell]) : CanPlaceOn(board[cell])))
                yield return "Use empty playable cells without fixed items, blockers, spawners or teleports.";
        }
    }

    // ---- cells

    /// <summary>Returns whether a level can put an object on this cell. For covers, use <see cref="CanCover"/>.</summary>
    public static bool CanPlaceOn(SquareBlocks? cell) =>
        cell is { block: SquareTypes.EmptySquare, obstacle: SquareTypes.NONE or SquareTypes.EmptySquare, item: null, Exists: true }
            && HasNoSpawnerAndNoTeleport(cell)
        && cell.blocks.TrueForAll(static layer => layer.squareType is SquareTypes.NONE or SquareTypes.EmptySquare);

    /// <summary>Returns whether a cover can lie on this cell. The cover may hide pieces, obstacles or other objects.</summary>
    public static bool CanCover(SquareBlocks? cell) => cell is { block: not SquareTypes.NONE } && HasNoSpawnerAndNoTeleport(cell);

    /// <summary>
    /// Shared by CanPlaceOn and CanCover, so even a cover can't lie on a spawner or teleport.
    /// </summary>
    private static bool HasNoSpawnerAndNoTeleport(SquareBlocks cell) => cell.spawners.Count == 0 && !IsTeleportCell(cell);

    /// <summary>
    /// Either end of a teleport counts: the entrance flag or a link in one of the two directions is
    /// enough.
    /// </summary>
    private static bool IsTeleportCell(SquareBlocks cell) =>
        cell.isEnterTeleport || cell.teleportCoordinatesLinked != GridPos.None || cell.teleportCoordinatesLinkedBack != GridPos.None;

    // ---- giants (large animals that fall down the board)

    private static IEnumerable<string> ValidateFallingGiant(MechanicPlacement placement, bool hasSingleAnimal, FieldData board)
    {
        if (placement.Size != (2, 2) || !hasSingleAnimal) yield return "Falling giant requires a 2x2 single-animal container or color rescue.";
        // Runs even if the size is wrong, so both messages can appear for one object.
        if (FindGiantFallPathError(placement, board) is { } error) yield return error;
    }

    /// <summary>Returns the reason why a large animal can't fall to the bottom of the board, or null if it can.</summary>
    private static string? FindGiantFallPathError(MechanicPlacement placement, FieldData board)
    {
        var size = placement.Size;
        // Starts at the object's own top row, because the cells under it must be passable too, and
        // moves down as the row number grows.
        for (var row = placement.row; row < board.maxRows; row++)
        {
            var holes = 0;
            for (var column = placement.column; column < placement.column + size.X; column++)
            {
                if (!board.Contains((column, row))) return "Falling giant lane is outside the board data.";
                var cell = board[(column, row)];
                if (!cell.Exists) holes++;
                else if (IsPermanentObstacleForGiant(cell)) return "A falling giant needs downward lanes without permanent walls, sideways flow or portals.";
            }
            // A row made up entirely of holes ends the lane, and rows below it aren't examined.
            // For a 2x2 object placed at row 3, such a row at 5 is a valid end, but at 4 it cuts
            // through the footprint.
            if (holes == size.X) return row < placement.row + size.Y ? "Falling giant footprint extends beyond its lane." : null;
            // Only some columns have ended here, for example one of two.
            if (holes > 0) return "Both falling giant lanes must end together; a partial-width hole cannot fit the animal.";
        }
        // No hole ended the lane, so it runs to the last row of the board.
        return null;
    }

    /// <summary>
    /// Looks for a wall in the block, the obstacle and each layer. Directions (0, 0) and (0, -1)
    /// pass; (1, 0) and (0, 1) block the fall. Other obstacles don't count here.
    /// </summary>
    private static bool IsPermanentObstacleForGiant(SquareBlocks cell) =>
        cell.block == SquareTypes.UndestrBlock || cell.obstacle == SquareTypes.UndestrBlock
        || cell.blocks.Exists(static layer => layer.squareType == SquareTypes.UndestrBlock)
        || IsTeleportCell(cell) || cell.direction.X != 0 || cell.direction.Y > 0;
}
