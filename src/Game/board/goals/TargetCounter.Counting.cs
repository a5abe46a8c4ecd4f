/*
 * Counts pieces, layers, marshmallows and fruits for one goal and sends them flying to its icon.
 * Destroyed things enter through CheckTarget and reach OnCheckTarget, which picks the way of
 * counting: exit, stars, marshmallow or plain. Plain goals lower count at once, and their flight
 * is only decoration. Marshmallows and fruits lower it through changeCount when their flight
 * arrives. consumedSources keeps a source from counting twice, and pendingTargets holds the
 * marshmallows in the air. Goals with a MechanicGoal skip these checks, because their progress is
 * kept there.
 */
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class TargetCounter
{
    /// <summary>Counts destroyed pieces for this goal.</summary>
    public void CheckTarget(ReadOnlySpan<Item?> items)
    {
        foreach (var item in items)
        {
            if (item.Exists()) OnCheckTarget(item.Object, item.GetSprite());
        }
    }

    /// <summary>Updates the goal's progress after layers of the given cells were destroyed or uncovered.</summary>
    /// <param name="afterDestroy">False if the layers were only uncovered. Marshmallows count when they are uncovered, other layers when they are
    /// destroyed.</param>
    public void CheckTarget(IReadOnlyList<Square?> squares, bool afterDestroy)
    {
        if (MechanicGoal != null) return;
        // Drops duplicates, nulls and destroyed cells, so that one cell isn't handled twice in a
        // call.
        var cells = squares.Distinct().Where(static square => square.Exists()).Select(static square => square!).ToList();
        if (cells.Count == 0) return;
        switch (collectingAction)
        {
            case CollectingTypes.Spread:
                SpreadJelly(cells);
                break;
            case CollectingTypes.Clear when !afterDestroy:
                CountClearedLayers();
                break;
            case CollectingTypes.Clear:
                break;
            default:
                foreach (var cell in cells) OnCheckTarget(cell.Object, cell.GetSprite());
                break;
        }
    }

    /// <summary>Spreads jelly over the cells of a match or explosion, if one of them already has jelly.</summary>
    private void SpreadJelly(List<Square> cells)
    {
        // Without jelly among these cells, nothing spreads. The count isn't changed here, because
        // GetSquareSpreadCount recounts the covered cells when the goal is read.
        if (!cells.Exists(cell => cell.GetSpriteRenderers().Any(HasGoalSprite))) return;
        foreach (var cell in cells)
        {
            if (cell.type == SquareTypes.EmptySquare) cell.CoverWithJelly();
        }
    }

    private void CountClearedLayers()
    {
        // Checks all active goal components, not just the given cells. The copy is needed because
        // a component that is disabled during the loop removes itself from the list, which would
        // make the enumeration throw.
        foreach (var goalComponent in TargetComponent.EnabledComponents.ToArray())
        {
            if (goalComponent.Get<Square>() is { } layer && HasGoalSprite(layer.mainRenderer) && layer.IsCleared())
                OnCheckTarget(goalComponent.Object, layer.GetSprite());
        }
    }

    private void OnCheckTarget(SceneObject sceneObject, Sprite? sprite)
    {
        if (MechanicGoal != null || !sceneObject.Exists() || sprite == null) return;
        var piece = sceneObject.Get<Item>();
        if (collectingAction == CollectingTypes.ReachBottom)
        {
            if (TryCollectBottomItem69(piece)) LevelManager.THIS.FindMatches();
            return;
        }
        ChallengeProgress.Record(piece, sprite);
        if (IsTargetStars())
        {
            UpdateRemainingStars();
            return;
        }
        if (count <= 0 || sceneObject.Get<ISquareItemCommon>() is not { } source) return;
        if (FindFrontmostGoalRenderer(source.GetSpriteRenderers()) is not { } renderer)
        {
            TraceStripe50("no-sprite-match", piece);
            return;
        }
        // Don't count the same piece or layer twice.
        if (IsFlyingToGoal(renderer)) return;
        if (WasConsumed(renderer))
        {
            TraceStripe50("skip-duplicate", piece);
            return;
        }
        if (collectingAction == CollectingTypes.Clear && targetLevel.name == "Marshmallow")
        {
            FlyMarshmallowToGoal(sceneObject, renderer);
            return;
        }
        // Remembered so that a layer that is still on the board isn't counted again, neither here
        // nor by GetSquareTargetCount, which skips consumed renderers.
        RememberConsumed(sceneObject, renderer);
        count = Math.Max(0, count - 1);
        FlyToGoalEffects.FlyToGoal(renderer, this);
        TraceStripe50("counted", piece);
    }

    private SpriteRenderer? FindFrontmostGoalRenderer(SpriteRenderer[] renderers)
    {
        SpriteRenderer? frontmost = null;
        foreach (var renderer in renderers)
        {
            // On equal order the first renderer wins: orders 1, 3, 3 return the second entry.
            if (HasGoalSprite(renderer) && (frontmost == null || renderer.OrderInLayer > frontmost.OrderInLayer)) frontmost = renderer;
        }
        return frontmost;
    }

    private static bool IsFlyingToGoal(SpriteRenderer renderer) => renderer.Get<Square>() is { } cell && IsFlyingToGoal(cell.hashCode, renderer.Object);

    private static bool IsFlyingToGoal(int cell, SceneObject layer) =>
        LevelManager.THIS.animateItems.Exists(flight => flight.target && flight.linkObjectHash == cell && flight.linkObject == layer);

    private void FlyMarshmallowToGoal(SceneObject sceneObject, SpriteRenderer renderer)
    {
        var board = LevelManager.THIS.field;
        // The reservation keeps the marshmallow in the remaining number while it flies, because
        // GetSquareTargetCount adds pending targets. Without a reservation, there is no flight and
        // nothing counts.
        if (board == null || pendingTargets.Reserve(renderer, board) is not { } ticket) return;
        try
        {
            var cell = renderer.Get<Square>();
            var flight = MechanicBoard.Ensure(board).FlySprite(
                renderer.Sprite!, renderer.Object.WorldPosition, renderer.Object.WorldScale, this, cell?.col ?? 0, () =>
                {
                    // Lowers count only if Release succeeds. A cancelled flight gives the ticket
                    // back without counting.
                    if (pendingTargets.Release(ticket)) changeCount(-1);
                }, onCancelled: () => pendingTargets.Release(ticket));
            flight.UseMarshmallowCollection();
            flight.LinkToLayer(renderer.Object, cell?.hashCode ?? 0);
            // Done last, so that a flight that couldn't be created leaves the marshmallow free to
            // count later.
            RememberConsumed(sceneObject, renderer);
        }
        catch
        {
            pendingTargets.Release(ticket);
            throw;
        }
    }

    public void changeCount(int change)
    {
        // Makes the next display read of a jelly goal recount the boards instead of using the
        // number cached for this frame.
        spreadReadFrame75 = -1;
        count = Math.Max(0, count + change);
        if (count == 0 && !LevelManager.THIS.DragBlocked) LevelManager.THIS.CheckWinLose();
    }

    private void TraceStripe50(string result, Item? piece)
    {
        if (piece?.currentType is not (ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED)
            || !LevelManager.THIS.DebugSettings.DestroyLog) return;
        var target = extraObject?.Name ?? "null";
        Log.Info($"[Juice50 Target] {result} item={piece.Id} generation={piece.Juice24Generation} target={target} remaining={count}");
    }

    // ---- pieces that leave the board at an exit

    public void CheckBottom()
    {
        // Matches are searched once, after all exits have been checked, rather than after each
        // fruit.
        if (CheckBottom69()) LevelManager.THIS.FindMatches();
    }

    /// <summary>If the goal is to bring fruits to an exit, collects all fruits that have arrived. Returns true if any fruit was collected.</summary>
    public bool CheckBottom69()
    {
        if (MechanicGoal != null || collectingAction != CollectingTypes.ReachBottom) return false;
        var manager = LevelManager.THIS;
        if (!manager.Exists() || manager.GameStatus != GameState.Playing || manager.field is not { } board) return false;
        var collected = false;
        foreach (var cell in board.squaresArray)
        {
            // The |= operator still calls TryCollectBottomItem69 after the first success, so
            // fruits at later exits are collected in the same pass.
            if (cell.Item is { currentType: ItemsTypes.INGREDIENT } piece && cell.IsCollectionExit69()) collected |= TryCollectBottomItem69(piece);
        }
        return collected;
    }

    /// <summary>Collects a fruit at an exit, even if the goal needs no more fruits, because nothing else removes fruits from the board.</summary>
    private bool TryCollectBottomItem69(Item? item)
    {
        if (collectingAction != CollectingTypes.ReachBottom || extraObjects.Length == 0) return false;
        if (!item.Exists() || !item.CanCollectAtExit69()) return false;
        var renderers = item.GetSpriteRenderers();
        if (FindFrontmostGoalRenderer(renderers) is not { Sprite: { } sprite } renderer)
        {
            // Warns only if no renderer has a sprite at all. A fruit whose sprite doesn't belong
            // to this goal is left alone silently.
            if (renderers.All(static candidate => !candidate.Exists() || candidate.Sprite == null)) WarnAboutMissingSprite(item);
            return false;
        }

        var boardHandle = LevelManager.THIS.BoardHandle;
        var board = boardHandle.Board!;
        var cell = item.square!;
        // Captured before the claim, because the release below needs the cell and the handle of
        // the piece as they were here.
        var pieceHandle = item.CurrentHandle;
        // Without the claim there is no flight. If the flight then can't be created, the catch
        // block gives the claim back.
        if (!item.ClaimExit69()) return false;

        try
        {
            MechanicBoard.Ensure(board).FlySprite(sprite, renderer.Object.WorldPosition, renderer.Object.WorldScale, this, cell.col, () =>
            {
                FruitsInFlight--;
                // A fruit that arrives after the board was replaced still leaves FruitsInFlight,
                // but no longer counts.
                if (boardHandle.IsCurrentBoard) changeCount(-1);
            }, onCancelled: () => FruitsInFlight--);
        }
        catch
        {
            item.CancelExitClaim69(pieceHandle);
            throw;
        }
        // Raised only after FlySprite has returned, so an exception leaves the number unchanged.
        FruitsInFlight++;
        ChallengeProgress.Record(item, sprite);
        item.ReleaseCollectedExit69(cell, pieceHandle);
        return true;
    }

    private void WarnAboutMissingSprite(Item item)
    {
        // Limits the log to 32 warnings and to one per piece generation: item 7 in generation 2
        // gives the key 7:2, and adding it again returns false.
        if (missingBottomSprites51.Count >= MaxMissingSpriteWarnings || !missingBottomSprites51.Add($"{item.Id}:{item.Juice24Generation}")) return;
        Log.Warning($"[Gameplay69 Bottom] missing target sprite; item={item.Id} generation={item.Juice24Generation}");
    }

    // ---- the goal's icon and number

    /// <summary>
    /// For a goal such as "earn two stars", makes the second star in the score bar pulse. Does nothing if the goal is shown in points instead.
    /// </summary>
    public void BindGUI(TargetGUI widget)
    {
        if (!IsTargetStars() || showScores) return;
        // Savecount is the star number here: a goal of two stars looks for star_2.
        if (World.Current.Scenes.FindObject("ProgressBar")?.Find($"star_{Savecount}") is { } star) widget.PulseObjectRegularly(star);
    }
}
