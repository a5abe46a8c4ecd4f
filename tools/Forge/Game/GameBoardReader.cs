/*
 * Copies the current state of a running game into a SimulatedBoard: remaining goals, pieces,
 * layers and the mechanics still on the board. ReadBoard starts from an unfilled board, puts in
 * pieces and layers, then updates the access to the cells and adds the mechanics last. Grid
 * positions become cell indexes through the given layout, so it must belong to the board that the
 * game shows now.
 */
namespace Tarnvik.Forge;

/// <summary>Reads the game's board into a quick one, so that the same player plays both.</summary>
internal static class GameBoardReader
{
    public static SimulatedBoard ReadBoard(LevelManager manager, BoardLayout ground)
    {
        var (level, field) = (manager.levelData!, manager.field!);
        var goals = ReadGoals(level);
        var board = new SimulatedBoard(ground, level, new RandomStream(1), goals, filled: false) { MoveNumber = manager.moveID };
        foreach (var cell in field.squaresArray)
        {
            // A piece that is being destroyed counts as gone, so its cell is read as empty.
            if (cell.Item is not { } piece || piece.destroying) continue;
            var at = ground.IndexOf(cell.GridPosition);
            board.PutPiece(at, PieceKindOf(piece), piece.color);
            if (piece is itemTimeBomb bomb) board.SetBombTurns(at, bomb.timer);
        }
        foreach (var cell in field.squaresArray)
        {
            foreach (var layer in cell.subSquares)
            {
                // A layer can belong to another cell, its main square. Without one, it belongs to
                // the cell it lies on.
                if (layer.mainRenderer != null) board.AddLayer(ground.IndexOf(cell.GridPosition), layer.type, ground.IndexOf((layer.mainSquare ?? cell).GridPosition));
            }
        }
        foreach (var cell in ground.Cells) board.UpdateCellAccess(cell);
        if (field.Object.Get<MechanicBoard>() is { } driver)
        {
            foreach (var instance in driver.Instances)
            {
                // A completed mechanic is left out unless it still has to leave through the
                // bottom.
                if (!instance.Exists() || instance.IsComplete && !instance.NeedsBottomExit) continue;
                var thing = new SimulatedObject(board, instance.Placement, level.colorLimit, instance.State);
                // Cells of the placement that the mechanic no longer holds in the game are freed
                // here.
                thing.FreeCellsExcept(cell => IsOccupiedBy(field, ground.PositionOf(cell), instance));
                if (instance.NeedsBottomExit) thing.StartMovingDown();
                board.BoardObjects.Add(thing);
            }
        }
        return board;
    }

    /// <summary>
    /// The order of the cases matters: birds and the one ingredient told apart by its sprite must
    /// be caught before the general conversion by type.
    /// </summary>
    private static PieceKind PieceKindOf(Item piece) => piece switch
    {
        MechanicBirdItem => PieceKind.Bird,
        { currentType: ItemsTypes.INGREDIENT } when piece.GetSprite()?.Name == "ingredient_02" => PieceKind.Pistachio,
        _ => SimulatedBoard.ToPieceKind(piece.currentType),
    };

    /// <summary>
    /// A cell names only one mechanic. If that is a cover and this instance isn't, the cell still
    /// counts as occupied by this instance, which may lie beneath.
    /// </summary>
    private static bool IsOccupiedBy(FieldBoard field, GridPos place, MechanicInstance instance) =>
        field.GetSquare(place.X, place.Y) is { } cell && (cell.Mechanic == instance || (cell.Mechanic is { IsCover: true } && !instance.IsCover));

    /// <summary>The goals as far as they are by now.</summary>
    private static SimulatedGoals ReadGoals(LevelData level)
    {
        var goals = new SimulatedGoals(level);
        // The board is started first, then the game's remaining counts are set on top.
        goals.StartBoard(level.currentSublevelIndex);
        foreach (var counter in level.TargetCounters)
        {
            if (counter.MechanicGoal is { } progress) goals.SetRemaining(progress.Id, progress.ForField);
            else goals.SetRemaining(counter.GetTargetName(), counter.GetCountForSquares(true));
        }
        return goals;
    }
}
