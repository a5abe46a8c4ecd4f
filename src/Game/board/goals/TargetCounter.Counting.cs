using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class TargetCounter
{
    /// <summary>Pieces were destroyed.</summary>
    public void CheckTarget(ReadOnlySpan<Item?> items)
    {
        foreach (var item in items)
        {
            if (item.Exists()) OnCheckTarget(item.Object, item.GetSprite());
        }
    }

    /// <summary>Layers were destroyed, or (<paramref name="afterDestroy"/> false) found to be free of everything above them.</summary>
    public void CheckTarget(IReadOnlyList<Square?> squares, bool afterDestroy)
    {
        if (MechanicGoal != null) return;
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

    /// <summary>What burst together with a covered cell gets covered, too.</summary>
    private void SpreadJelly(List<Square> cells)
    {
        if (!cells.Exists(cell => cell.GetSpriteRenderers().Any(ShowsGoalSprite))) return;
        foreach (var cell in cells)
        {
            if (cell.type == SquareTypes.EmptySquare) cell.SpreadJelly();
        }
    }

    private void CountClearedLayers()
    {
        foreach (var source in TargetComponent.AllEnabled.ToArray())
        {
            if (source.Get<Square>() is { } layer && ShowsGoalSprite(layer.mainRenderer) && layer.IsCleared()) OnCheckTarget(source.Object, layer.GetSprite());
        }
    }

    private void OnCheckTarget(SceneObject thing, Sprite? sprite)
    {
        if (MechanicGoal != null || !thing.Exists() || sprite == null) return;
        var piece = thing.Get<Item>();
        if (collectingAction == CollectingTypes.ReachBottom)
        {
            if (TryCollectBottomItem69(piece)) LevelManager.THIS.FindMatches();
            return;
        }
        ChallengeProgress.Record(piece, sprite);
        if (IsTargetStars())
        {
            CountStars();
            return;
        }
        if (count <= 0 || thing.Get<ISquareItemCommon>() is not { } source) return;
        if (FindFrontGoalSprite(source.GetSpriteRenderers()) is not { } renderer)
        {
            TraceStripe50("no-sprite-match", piece);
            return;
        }
        if (IsFlying(renderer)) return;
        if (WasConsumed(renderer))
        {
            TraceStripe50("skip-duplicate", piece);
            return;
        }
        if (collectingAction == CollectingTypes.Clear && targetLevel.name == "Marshmallow")
        {
            FlyMarshmallow(thing, renderer);
            return;
        }
        RememberConsumed(thing, renderer);
        count = Math.Max(0, count - 1);
        FlyToGoalEffects.FlyToGoal(renderer, this);
        TraceStripe50("counted", piece);
    }

    /// <summary>Of the pictures that show the goal.</summary>
    private SpriteRenderer? FindFrontGoalSprite(SpriteRenderer[] pictures)
    {
        SpriteRenderer? foremost = null;
        foreach (var picture in pictures)
        {
            if (ShowsGoalSprite(picture) && (foremost == null || picture.Order > foremost.Order)) foremost = picture;
        }
        return foremost;
    }

    /// <summary>This very layer is already on its way off the board.</summary>
    private static bool IsFlying(SpriteRenderer renderer) => renderer.Get<Square>() is { } cell && IsFlying(cell.hashCode, renderer.Object);

    private static bool IsFlying(int cell, SceneObject layer) =>
        LevelManager.THIS.animateItems.Exists(flight => flight.target && flight.linkObjectHash == cell && flight.linkObject == layer);

    private void FlyMarshmallow(SceneObject thing, SpriteRenderer renderer)
    {
        var board = LevelManager.THIS.field;
        if (board == null || pendingTargets.Reserve(renderer, board) is not { } ticket) return;
        try
        {
            var cell = renderer.Get<Square>();
            var flight = MechanicBoard.Ensure(board).FlySprite(
                renderer.Sprite!, renderer.Object.WorldPosition, renderer.Object.WorldScale, this, cell?.col ?? 0, () =>
                {
                    if (pendingTargets.Release(ticket)) changeCount(-1);
                }, cancelled: () => pendingTargets.Release(ticket));
            flight.UseMarshmallowCollection();
            flight.LinkToLayer(renderer.Object, cell?.hashCode ?? 0);
            RememberConsumed(thing, renderer);
        }
        catch
        {
            pendingTargets.Release(ticket);
            throw;
        }
    }

    public void changeCount(int by)
    {
        spreadReadFrame75 = -1;
        count = Math.Max(0, count + by);
        if (count == 0 && !LevelManager.THIS.DragBlocked) LevelManager.THIS.CheckWinLose();
    }

    private void TraceStripe50(string result, Item? piece)
    {
        if (piece?.currentType is not (ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED)
            || !LevelManager.THIS.DebugSettings.DestroyLog) return;
        var target = extraObject?.Name ?? "null";
        Log.Info($"[Juice50 Target] {result} item={piece.Id} generation={piece.Juice24Generation} target={target} remaining={count}");
    }

    // ---- pieces that leave through the bottom

    public void CheckBottom()
    {
        if (CheckBottom69()) LevelManager.THIS.FindMatches();
    }

    /// <summary>True when a piece of the current board was collected.</summary>
    public bool CheckBottom69()
    {
        if (MechanicGoal != null || collectingAction != CollectingTypes.ReachBottom) return false;
        var manager = LevelManager.THIS;
        if (!manager.Exists() || manager.GameStatus != GameState.Playing || manager.field is not { } board) return false;
        var collected = false;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.INGREDIENT } piece && cell.IsCollectionExit69()) collected |= TryCollectBottomItem69(piece);
        }
        return collected;
    }

    /// <summary>Also a fruit that the goal no longer needs leaves: nothing else could take it off the board.</summary>
    private bool TryCollectBottomItem69(Item? item)
    {
        if (collectingAction != CollectingTypes.ReachBottom || extraObjects.Length == 0) return false;
        if (!item.Exists() || !item.CanCollectAtExit69()) return false;
        var renderers = item.GetSpriteRenderers();
        if (FindFrontGoalSprite(renderers) is not { Sprite: { } sprite } renderer)
        {
            if (renderers.All(static one => !one.Exists() || one.Sprite == null)) WarnOfMissingSprite(item);
            return false;
        }

        var stamp = LevelManager.THIS.BoardHandle;
        var board = stamp.Board!;
        var cell = item.square!;
        var piece = item.Handle;
        if (!item.ClaimExit69()) return false;

        try
        {
            MechanicBoard.Ensure(board).FlySprite(sprite, renderer.Object.WorldPosition, renderer.Object.WorldScale, this, cell.col, () =>
            {
                FruitsInFlight--;
                if (stamp.IsCurrent) changeCount(-1);
            }, cancelled: () => FruitsInFlight--);
        }
        catch
        {
            item.CancelExitClaim69(piece);
            throw;
        }
        FruitsInFlight++;
        ChallengeProgress.Record(item, sprite);
        item.ReleaseCollectedExit69(cell, piece);
        return true;
    }

    private void WarnOfMissingSprite(Item item)
    {
        if (missingBottomSprites51.Count >= MaxWarnings || !missingBottomSprites51.Add($"{item.Id}:{item.Juice24Generation}")) return;
        Log.Warning($"[Gameplay69 Bottom] missing target sprite; item={item.Id} generation={item.Juice24Generation}");
    }

    // ---- its widget

    /// <summary>For a goal of stars the star to reach pulses in the score bar.</summary>
    public void BindGUI(TargetGUI widget)
    {
        if (!IsTargetStars() || showScores) return;
        if (World.Current.Scenes.Find("ProgressBar")?.Find($"star_{Savecount}") is { } star) widget.PulseRegularly(star);
    }
}
