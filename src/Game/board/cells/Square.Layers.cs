using Tarnvik.Feedback;
using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>This part manages the layers of a cell, such as sugar or wire, which are removed one by one.</summary>
public partial class Square
{
    private int score;
    public bool canMoveIn = true;
    public bool canMoveOut = true;

    /// <summary>True if hits can't remove this layer. An example is marshmallow, which the player collects by removing everything on top of it.</summary>
    public bool cannotBeDestroy { get; private set; }

    /// <summary>True if the layer can never be removed. No piece can pass it.</summary>
    public bool undestroyable { get; private set; }

    /// <summary>True if the layer is drawn in front of the piece, like the bars of a cage.</summary>
    public bool aboveItem { get; private set; }

    public GridPos sizeInSquares { get; private set; } = new(1, 1);

    /// <summary>The layers of the cell from bottom to top. A block that covers several cells is in the list of each of them.</summary>
    public List<Square> subSquares { get; } = [];

    /// <summary>
    /// A Square is either a cell or a layer on a cell. For a layer, this is the cell under it. For a layer that covers several cells, this is the upper left
    /// one. For a cell, this is null.
    /// </summary>
    public Square? mainSquare;

    /// <summary>Returns the top layer, or the cell itself if it has no layers.</summary>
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

    /// <summary>Returns the renderers of the cell's layers, or of its background. Empty if an object such as a vase covers the cell.</summary>
    public SpriteRenderer[] GetSpriteRenderers()
    {
        if (Mechanic != null) return [];
        if (subSquares.Count == 0) return mainRenderer.Exists() ? [mainRenderer] : [];
        return [.. subSquares.Select(static layer => layer.mainRenderer).OfType<SpriteRenderer>().Where(static renderer => !renderer.IsDestroyed)];
    }

    /// <summary>Shakes the object on this cell and the cell's top layer, to show that the player's booster can't hit this cell.</summary>
    public void ShakeAsNotHittable()
    {
        Audio.Play("denied");
        Mechanic?.StartRejectedHitShake();
        if (subSquares.Count == 0) return;
        var top = subSquares[^1];
        top.Object.ShakeSideways(0.09f, LayerOffset(top.sizeInSquares));
    }

    public bool IsTypeExist(SquareTypes type) => subSquares.Exists(layer => layer.type == type && !layer.IsDestroyed);

    // ---- hits on the cell

    private const float MinSecondsBetweenHits = 0.2f;

    private double nextAllowedHitTime;

    /// <summary>True for a moment after the obstacle in this cell was hit. Another hit in this time would have no effect.</summary>
    public bool IsIgnoringHits => Mechanic == null && IsObstacle() && World.Current.Clock.GameTime < nextAllowedHitTime;

    /// <summary>Hits the object on the cell, such as a vase. If there is none, hits the neighbouring obstacles and the cell's own top layer.</summary>
    /// <param name="destroyTarget">If true, also removes a top layer that resists hits, such as marshmallow. Used when the player has uncovered this layer for
    /// a goal.</param>
    public void DestroyBlock(bool destroyTarget = false, MechanicHit mechanicHit = default)
    {
        if (MechanicInteractions.Route(this, mechanicHit)) return;

        var now = World.Current.Clock.GameTime;
        // One explosion or match can hit the same cell several times, but only the first hit counts.
        if (now < nextAllowedHitTime) return;
        nextAllowedHitTime = now + MinSecondsBetweenHits;

        var top = GetSubSquare();
        if (top.undestroyable || cannotBeDestroy) return;
        if (CanGoInto()) HitNeighbourCells(mechanicHit.AsAdjacent());
        // Hits on the neighbours can make an object, such as a large animal, move onto this cell. The object then protects the cell's layers, so stop here.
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
        // Assign each cell's piece again: the setter updates the piece's drawing order, or refills the cell if it is empty.
        foreach (var cell in cells) cell.Item = cell.item;
    }

    private List<Square> GetSquaresWithLayer(Square layer) =>
        layer.sizeInSquares == new GridPos(1, 1) || field == null ? [this] : [.. field.squaresArray.Where(cell => cell.subSquares.Contains(layer))];

    // ---- layers that are removed for a goal

    private const float GoalLayerClearDelaySeconds = 1.5f;

    private object? clearTicket75;
    private BoardHandle clearCheckBoard75;

    /// <summary>True if the player must uncover this layer for a goal.</summary>
    private bool isSquareToClear;

    /// <summary>Removes the cell's top layer if the player has uncovered it for a goal. A large layer must be uncovered in all of its cells.</summary>
    public void CheckBigBlockCleared()
    {
        if (clearTicket75 != null || !IsActive || subSquares.Count == 0) return;
        var top = GetSubSquare();
        if (top == this || !top.isSquareToClear || !top.IsCleared()) return;
        var manager = LevelManager.THIS;
        if (field == null || field != manager.field) return;
        clearCheckBoard75 = manager.BoardHandle;
        // This ticket keeps the turn from ending until the check has finished.
        clearTicket75 = manager.BeginTargetCheck75();
        RunCoroutine(CheckClearTarget75(top, clearTicket75));
    }

    /// <summary>True if no other layer and no liquorice (SPIRAL) covers any part of this layer.</summary>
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
            if (ticket != clearTicket75 || !boardHandle.IsCurrentBoard || !layer.Exists() || GetSubSquare() != layer || !layer.IsCleared()) yield break;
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
