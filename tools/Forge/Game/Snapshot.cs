/*
 * Turns the state of the running level into a new quick board on which the player can choose a
 * move. RealPlay and the sittings of RealGrader read again for each choice, passing the ground of
 * the current sublevel, because places are turned into cells through it. Goals are read first
 * since the board is built with them; objects come last, after pieces, layers and the refresh of
 * the cells.
 */
namespace Tarnvik.Forge;

/// <summary>Reads the game's board into a quick one, so that the same player plays both.</summary>
internal static class Snapshot
{
    public static QuickBoard Read(LevelManager manager, Ground ground)
    {
        var (level, field) = (manager.levelData!, manager.field!);
        var goals = GoalsOf(level);
        var board = new QuickBoard(ground, level, new RandomStream(1), goals, filled: false) { Move = manager.moveID };
        foreach (var cell in field.squaresArray)
        {
            // Empty squares and pieces already being destroyed leave their cell without a piece.
            if (cell.Item is not { } piece || piece.destroying) continue;
            var at = ground.At(cell.Place);
            board.Put(at, KindOf(piece), piece.color);
            if (piece is itemTimeBomb bomb) board.SetFuse(at, bomb.timer);
        }
        foreach (var cell in field.squaresArray)
        {
            foreach (var layer in cell.subSquares)
            {
                if (layer.mainRenderer != null) board.AddLayer(ground.At(cell.Place), layer.type, ground.At((layer.mainSquare ?? cell).Place));
            }
        }
        // Comes after pieces and layers, so that each cell is refreshed with its contents
        // complete.
        foreach (var cell in ground.Cells) board.Refresh(cell);
        if (field.Object.Get<MechanicBoard>() is { } driver)
        {
            foreach (var instance in driver.Instances)
            {
                // The "and" binds first: complete instances are dropped unless they need the
                // bottom exit, missing ones in any case.
                if (!instance.Exists() || instance.IsComplete && !instance.NeedsBottomExit) continue;
                var thing = new QuickObject(board, instance.Placement, level.colorLimit, instance.State);
                // Cells of the placement that the instance no longer holds in the game are taken
                // out.
                thing.KeepOnly(cell => Under(field, ground.PlaceOf(cell), instance));
                if (instance.NeedsBottomExit) thing.SetWalking();
                board.Objects.Add(thing);
            }
        }
        return board;
    }

    private static Piece KindOf(Item piece) => piece switch
    {
        MechanicBirdItem => Piece.Bird,
        { currentType: ItemsTypes.INGREDIENT } when piece.GetSprite()?.Name == "ingredient_02" => Piece.Pistachio,
        _ => QuickBoard.Of(piece.currentType),
    };

    /// <summary>
    /// Where a cover lies on top, the square names the cover, so other instances that aren't covers
    /// are accepted there too.
    /// </summary>
    private static bool Under(FieldBoard field, GridPos place, MechanicInstance instance) =>
        field.GetSquare(place.X, place.Y) is { } cell && (cell.Mechanic == instance || (cell.Mechanic is { IsCover: true } && !instance.IsCover));

    /// <summary>The goals as far as they are by now.</summary>
    private static QuickGoals GoalsOf(LevelData level)
    {
        var goals = new QuickGoals(level);
        goals.GoTo(level.currentSublevelIndex);
        foreach (var counter in level.TargetCounters)
        {
            // Goals of mechanics are set by their id, the others by target name.
            if (counter.MechanicGoal is { } progress) goals.Set(progress.Id, progress.ForField);
            else goals.Set(counter.GetTargetName(), counter.GetCountForSquares(true));
        }
        return goals;
    }
}
