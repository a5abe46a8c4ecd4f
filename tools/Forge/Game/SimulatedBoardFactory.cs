/*
 * Builds a fresh simulated board from the live level in a fixed order: remaining goals, pieces,
 * layers, the per-cell movement update, and last the objects of the mechanics. Cells are matched
 * by grid position through the given layout, so the layout must belong to the sublevel that is
 * being played.
 */
namespace Tarnvik.Forge;

/// <summary>Copies the current board of the real game to a simulated board, so that the same simulated player can play both.</summary>
internal static class SimulatedBoardFactory
{
    public static SimulatedBoard CreateFromGame(LevelManager manager, SimulatedBoardLayout layout)
    {
        var (level, field) = (manager.levelData!, manager.field!);
        var goals = ReadRemainingGoals(level);
        // Filling is off because the pieces come from the game below, and the fixed seed 1 starts
        // the random stream of each copy alike.
        var board = new SimulatedBoard(layout, level, new RandomStream(1), goals, shouldFill: false) { MoveNumber = manager.moveID };
        foreach (var cell in field.squaresArray)
        {
            // A piece that is being destroyed counts as gone, so nothing is put in its cell.
            if (cell.Item is not { } piece || piece.destroying) continue;
            var cellIndex = layout.GetCellIndex(cell.GridPosition);
            board.PutPiece(cellIndex, GetPieceKind(piece), piece.color);
            if (piece is itemTimeBomb bomb) board.SetBombTurnsLeft(cellIndex, bomb.timer);
        }
        foreach (var cell in field.squaresArray)
        {
            foreach (var layer in cell.subSquares)
            {
                // A layer is tied to the cell of its main square, or to its own cell when it has
                // none. Layers without a renderer are skipped.
                if (layer.mainRenderer != null)
                    board.AddLayer(layout.GetCellIndex(cell.GridPosition), layer.type, layout.GetCellIndex((layer.mainSquare ?? cell).GridPosition));
            }
        }
        // Runs after both passes, so that it sees the pieces and layers in place.
        foreach (var cell in layout.ExistingCellIndexes) board.UpdateWhetherPiecesCanEnterOrLeave(cell);
        if (field.Object.Get<MechanicBoard>() is { } mechanicBoard)
        {
            foreach (var instance in mechanicBoard.Instances)
            {
                // A complete instance is still copied while it needs the bottom exit; it is then
                // set moving down below.
                if (!instance.Exists() || instance.IsComplete && !instance.NeedsBottomExit) continue;
                var boardObject = new SimulatedBoardObject(board, instance.Placement, level.colorLimit, instance.State);
                boardObject.KeepOnlyOccupiedCells(cell => IsCellOccupiedBy(field, layout.GetGridPosition(cell), instance));
                if (instance.NeedsBottomExit) boardObject.StartMovingDown();
                board.BoardObjects.Add(boardObject);
            }
        }
        return board;
    }

    /// <summary>
    /// An ingredient with another sprite, or with none, falls through to the general conversion by
    /// type.
    /// </summary>
    private static PieceKind GetPieceKind(Item piece) => piece switch
    {
        MechanicBirdItem => PieceKind.Bird,
        { currentType: ItemsTypes.INGREDIENT } when piece.GetSprite()?.Name == "ingredient_02" => PieceKind.Pistachio,
        _ => SimulatedBoard.ToPieceKind(piece.currentType),
    };

    /// <summary>
    /// A cell under a cover still counts for an instance that is no cover itself, though the cell
    /// then names the cover as its mechanic. A missing square gives false.
    /// </summary>
    private static bool IsCellOccupiedBy(FieldBoard field, GridPos gridPosition, MechanicInstance instance) =>
        field.GetSquare(gridPosition.X, gridPosition.Y) is { } cell && (cell.Mechanic == instance || (cell.Mechanic is { IsCover: true } && !instance.IsCover));

    private static SimulatedGoals ReadRemainingGoals(LevelData level)
    {
        var goals = new SimulatedGoals(level);
        goals.SetCurrentBoard(level.currentSublevelIndex);
        foreach (var counter in level.TargetCounters)
        {
            if (counter.MechanicGoal is { } progress) goals.SetRemainingCount(progress.Id, progress.ForField);
            else goals.SetRemainingCount(counter.GetTargetName(), counter.GetCountForSquares(true));
        }
        return goals;
    }
}
