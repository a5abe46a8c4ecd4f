using Tarnvik.Feedback;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The stack of layers: what blocks, holds or decorates the cell.</summary>
public partial class Square
{
    private int score;
    public bool canMoveIn = true;
    public bool canMoveOut = true;

    /// <summary>Resists ordinary hits; only a goal that clears it takes it away.</summary>
    public bool cannotBeDestroy { get; private set; }

    /// <summary>Stands for ever and lets nothing through.</summary>
    public bool undestroyable { get; private set; }

    /// <summary>Drawn over the piece, like bars.</summary>
    public bool aboveItem { get; private set; }

    /// <summary>Cells across and down.</summary>
    public GridPos sizeInSquares { get; private set; } = new(1, 1);

    /// <summary>Bottom first, top last. A big block lies in the stack of every cell that it covers.</summary>
    public List<Square> subSquares { get; } = [];

    /// <summary>For a layer: the cell it was built on.</summary>
    public Square? mainSquare;

    /// <summary>The top layer, or the cell itself when it has none.</summary>
    public Square GetSubSquare()
    {
        var count = subSquares.Count;
        if (count == 0) return this;
        if (subSquares[count - 1].IsDestroyed)
        {
            subSquares.RemoveAll(static layer => layer.IsDestroyed);
            UpdateTypeFromTopLayer();
        }
        return subSquares.Count == 0 ? this : subSquares[^1];
    }

    private void UpdateTypeFromTopLayer() => type = subSquares.Count == 0 ? SquareTypes.EmptySquare : subSquares[^1].type;

    public SpriteRenderer? GetSpriteRenderer() => GetSubSquare().mainRenderer;

    public Sprite? GetSprite() => GetSpriteRenderer()?.Sprite;

    /// <summary>Those of the layers; none while an object stands on the cell.</summary>
    public SpriteRenderer[] GetSpriteRenderers()
    {
        if (Mechanic != null) return [];
        if (subSquares.Count == 0) return mainRenderer.Exists() ? [mainRenderer] : [];
        return [.. subSquares.Select(static layer => layer.mainRenderer).OfType<SpriteRenderer>().Where(static renderer => !renderer.IsDestroyed)];
    }

    /// <summary>What lies here can't be struck that way: it shakes.</summary>
    public void ShakeAsNotHittable()
    {
        Audio.Play("denied");
        Mechanic?.StartRejectedHitShake();
        if (subSquares.Count == 0) return;
        var top = subSquares[^1];
        top.Object.ShakeSideways(0.09f, LayerOffset(top.sizeInSquares));
    }

    public bool IsTypeExist(SquareTypes type) => subSquares.Exists(layer => layer.type == type && !layer.IsDestroyed);

    // ---- hits

    private const float MinSecondsBetweenHits = 0.2f;

    private double nextAllowedHitTime;

    /// <summary>A blow at what blocks this cell would count as one with the last.</summary>
    public bool IsIgnoringHits => Mechanic == null && IsObstacle() && World.Current.Clock.GameTime < nextAllowedHitTime;

    /// <summary>
    /// A hit on the cell: on the object that stands here, else on the obstacles beside it and on its own top layer.
    /// The several hits of one blast or match count once.
    /// </summary>
    /// <param name="destroyTarget">Takes away a layer that only a goal can clear.</param>
    public void DestroyBlock(bool destroyTarget = false, MechanicHit mechanicHit = default)
    {
        if (MechanicInteractions.Route(this, mechanicHit)) return;

        var now = World.Current.Clock.GameTime;
        if (now < nextAllowedHitTime) return;
        nextAllowedHitTime = now + MinSecondsBetweenHits;

        var top = GetSubSquare();
        if (top.undestroyable || cannotBeDestroy) return;
        if (CanGoInto()) HitNeighbourCells(mechanicHit.AsAdjacent());
        // What broke beside the cell may have let a giant step down onto it.
        if (Mechanic.Exists()) return;
        if (item is { DestroyByNeighbour: true } fragilePiece)
        {
            fragilePiece.DestroyItem(showScore: true, hit: mechanicHit);
            return;
        }

        if (subSquares.Count > 0)
        {
            if ((top.cannotBeDestroy && !destroyTarget) || type == SquareTypes.JellyBlock) return;
            DestroyLayer(top);
        }
        CheckBigBlockCleared();
        if (item == null && IsFree()) Item = null;
    }

    private void HitNeighbourCells(MechanicHit hit)
    {
        var isOwnPieceFragile = item is { DestroyByNeighbour: true };
        Hit(GetNeighborBottom());
        Hit(GetNeighborTop());
        Hit(GetNeighborLeft());
        Hit(GetNeighborRight());

        void Hit(Square? neighbour)
        {
            if (neighbour == null) return;
            if (!neighbour.CanGoInto() || (!isOwnPieceFragile && neighbour.item is { DestroyByNeighbour: true })) neighbour.DestroyBlock(false, hit);
        }
    }

    private void DestroyLayer(Square layer)
    {
        var manager = LevelManager.THIS;
        if (layer.Get<TargetComponent>() == null)
        {
            SoundBase.Instance.PlayLimitSound(SoundBase.Instance.block_destroy);
            if (!manager.animateItems.Exists(flight => flight.linkObjectHash == hashCode)) LayerRemovalAnimation.Play(layer, hashCode);
        }
        manager.levelData?.targetObject.CheckSquare(layer);
        if (layer.type == SquareTypes.SugarSquare) counter_itermChalesh_morv.SugarSquar(manager);
        if (layer.score > 0) manager.ShowPopupScore(layer.score, layer.Object.WorldPosition, -1);
        RemoveDestroyedLayer75(layer);
    }

    private void RemoveDestroyedLayer75(Square layer)
    {
        var cells = GetSquaresWithLayer(layer);
        foreach (var cell in cells)
        {
            cell.subSquares.Remove(layer);
            cell.UpdateTypeFromTopLayer();
            cell.HideCoveredLayers();
        }
        layer.Object.Destroy();
        // The piece, or its absence, means something else now.
        foreach (var cell in cells) cell.Item = cell.item;
    }

    private List<Square> GetSquaresWithLayer(Square layer) =>
        layer.sizeInSquares == new GridPos(1, 1) || field == null ? [this] : [.. field.squaresArray.Where(cell => cell.subSquares.Contains(layer))];

    // ---- layers that a goal clears

    private const float GoalLayerClearDelaySeconds = 1.5f;

    private object? clearTicket75;
    private BoardHandle clearCheckBoard75;

    /// <summary>For a layer: it leaves by itself, for a goal, once nothing covers it.</summary>
    private bool isSquareToClear;

    /// <summary>Takes away a layer that a goal waits for when nothing covers it any more. The turn waits for that.</summary>
    public void CheckBigBlockCleared()
    {
        if (clearTicket75 != null || !IsActive || subSquares.Count == 0) return;
        var top = GetSubSquare();
        if (top == this || !top.isSquareToClear || !top.IsCleared()) return;
        var manager = LevelManager.THIS;
        if (field == null || field != manager.field) return;
        clearCheckBoard75 = manager.BoardHandle;
        clearTicket75 = manager.BeginTargetCheck75();
        RunCoroutine(CheckClearTarget75(top, clearTicket75));
    }

    /// <summary>Nothing lies on this layer in any of its cells, and no liquorice sticks to it.</summary>
    public bool IsCleared()
    {
        if (IsDestroyed || mainSquare == null) return false;
        return mainSquare.GetSquaresWithLayer(this).TrueForAll(cell => cell.GetSubSquare() == this && cell.item?.currentType != ItemsTypes.SPIRAL);
    }

    private IEnumerator CheckClearTarget75(Square layer, object ticket)
    {
        var boardHandle = clearCheckBoard75;
        try
        {
            yield return Wait.Seconds(GoalLayerClearDelaySeconds);
            if (ticket != clearTicket75 || !boardHandle.IsCurrent || !layer.Exists() || GetSubSquare() != layer || !layer.IsCleared()) yield break;
            foreach (var goal in boardHandle.Level!.GetTargetsByAction(CollectingTypes.Clear).ToArray())
            {
                if (goal.extraObjects?.Contains(layer.mainRenderer?.Sprite) == true) goal.CheckTarget([this], afterDestroy: false);
            }
            layer.Enabled = false;
            nextAllowedHitTime = 0;
            DestroyBlock(destroyTarget: true);
        }
        finally
        {
            ReleaseClearCheck75(ticket);
        }
    }

    private void ReleaseClearCheck75(object? ticket)
    {
        if (ticket == null || ticket != clearTicket75) return;
        clearTicket75 = null;
        clearCheckBoard75.Manager.NullIfDestroyed()?.EndTargetCheck75(ticket, clearCheckBoard75.AttemptNumber);
    }
}
