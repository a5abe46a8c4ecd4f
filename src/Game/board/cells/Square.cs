using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A piece or a cell, as the goals see it.</summary>
public interface ISquareItemCommon
{
    bool IsBottom();
    SpriteRenderer[] GetSpriteRenderers();
}

/// <summary>Something that belongs to one board.</summary>
public interface IField
{
    FieldBoard? GetField();
}

/// <summary>
/// One cell of a running board: at most one piece, a stack of layers (each a <see cref="Square"/> itself), the links of
/// the fall paths and the mechanic that stands on it. The top layer answers every question about movement.
/// </summary>
public partial class Square : Component, ISquareItemCommon, IField, IMarmaladeTargetable
{
    private Item? item;

    public FieldBoard? field;
    public int row;
    public int col;

    /// <summary>That of the top layer.</summary>
    public SquareTypes type = SquareTypes.EmptySquare;
    public SpriteRenderer? mainRenderer;

    /// <summary>The object that stands on this cell.</summary>
    public MechanicInstance? Mechanic;
    public IColorGenerator? colorGenerator { get; init; }

    /// <summary>
    /// The piece in this cell. Every change is told to the mechanics and to the watch over the settled board,
    /// and an enter point that became empty asks for the next piece.
    /// </summary>
    public Item? Item
    {
        get => item;
        set
        {
            item = value;
            if (value == null) MechanicBoard.CellVacated(this);
            else UpdatePieceSortingOrder(value);
            LevelManager.THIS.NullIfDestroyed()?.NotifyCellChanged68(this);
            if (value == null) EnsureRefill68();
        }
    }

    /// <summary>The same number for the cell and for each of its layers: flights tell by it where they come from.</summary>
    public int hashCode => (mainSquare ?? this).Id;

    public SceneObject? GetMarmaladeTarget { get; set; }
    public Item? GetItem => item;
    public FieldBoard? GetField() => field;

    /// <summary>Column and row.</summary>
    public Vector2 GetPosition() => new(col, row);
    public GridPos GridPosition => new(col, row);

    // ---- may pieces move here?

    public bool IsNone() => type == SquareTypes.NONE;

    public bool CanGoInto()
    {
        var top = GetSubSquare();
        if (!top.canMoveIn || top.undestroyable) return false;
        return top.type != SquareTypes.WireBlock || !subSquares.Exists(static layer => !layer.canMoveIn);
    }

    public bool CanGoOut()
    {
        var top = GetSubSquare();
        return top.canMoveOut && !top.undestroyable;
    }

    /// <summary>Something stands here and is in the way. Nothing stands in a hole.</summary>
    public bool IsObstacle()
    {
        if (IsNone()) return false;
        var top = GetSubSquare();
        return !top.canMoveIn || !top.canMoveOut || top.undestroyable;
    }

    public bool IsFree() => !IsNone() && !IsObstacle();
    public bool IsAvailable() => !IsNone() && !GetSubSquare().undestroyable;
    public bool IsUndestroyable() => GetSubSquare().undestroyable;

    public bool IsHaveDestroybleObstacle()
    {
        if (IsNone()) return false;
        var top = GetSubSquare();
        return !top.undestroyable && !top.canMoveIn;
    }

    /// <summary>Ingredients leave the board here: the stream ends at a hole or at the rim, and no wall shuts the way.</summary>
    public bool IsCollectionExit69()
    {
        if (IsNone() || !field.Exists() || !field.Object.IsActiveInHierarchy || field.GetSquare(col, row) != this) return false;
        if (!Directions.IsHorizontalOrVertical(direction) || teleportDestination != null || IsDirectionRestricted(direction)) return false;
        return nextSquare == null || nextSquare.IsNone();
    }

    /// <summary>Lets the piece fall on to the farthest free cell of its stream.</summary>
    public void CheckFallOut()
    {
        const float AtRest = 0.3f;
        // A special piece that is acting stays where it acts.
        if (item is not { destroying: false } piece || !CanGoOut() || LevelManager.THIS.StopFall) return;
        if (Vector2.DistanceSquared(piece.Object.WorldPosition, Object.WorldPosition) > AtRest * AtRest) return;
        var target = GetNextSquareRecursively(this);
        if (target != this) piece.ReplaceCurrentSquareToFalling(target);
    }

    /// <summary>Sorts the piece between the layers that lie under it and those that are drawn over it.</summary>
    private void UpdatePieceSortingOrder(Item piece)
    {
        var top = GetSubSquare();
        if (top.mainRenderer is not { } topLayerRenderer || piece.mainRenderer is not { } pieceRenderer) return;
        if (!top.aboveItem)
        {
            if (pieceRenderer.OrderInLayer <= topLayerRenderer.OrderInLayer) piece.GetTopItemInterface()?.SetOrder(topLayerRenderer.OrderInLayer + 1);
            return;
        }

        var lowerLayerRenderer = subSquares.Count > 1 ? subSquares[^2].mainRenderer : null;
        if (pieceRenderer.OrderInLayer < topLayerRenderer.OrderInLayer && (lowerLayerRenderer == null || lowerLayerRenderer.OrderInLayer < pieceRenderer.OrderInLayer)) return;
        var order = subSquares.Find(static layer => layer.aboveItem)!.mainRenderer?.OrderInLayer ?? topLayerRenderer.OrderInLayer;
        piece.GetTopItemInterface()?.SetOrder(order);
        foreach (var layer in subSquares)
        {
            if (layer is { aboveItem: true, mainRenderer: { } layerRenderer }) layerRenderer.OrderInLayer = ++order;
        }
    }

    protected override void OnCreated()
    {
        if (isEnterPoint) refillCoroutine = new ReusableCoroutine(this, OwnedRefill68);
    }

    protected override void OnDisabled()
    {
        ReleaseClearCheck75(clearTicket75);
        refillCoroutine?.StopAllRuns();
    }
}
