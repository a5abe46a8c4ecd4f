using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The common interface of pieces and cells, so that goals can count both.</summary>
public interface ISquareItemCommon
{
    bool IsBottom();
    SpriteRenderer[] GetSpriteRenderers();
}

/// <summary>An object that belongs to a board, such as a cell or a piece.</summary>
public interface IField
{
    FieldBoard? GetField();
}

/// <summary>A cell of a board in play, or one of the layers that cover a cell, such as sugar or wire.</summary>
public partial class Square : Component, ISquareItemCommon, IField, IMarmaladeTargetable
{
    private Item? item;

    public FieldBoard? field;
    public int row;
    public int col;

    /// <summary>The type of the top layer, such as sugar or wire.</summary>
    public SquareTypes type = SquareTypes.EmptySquare;
    public SpriteRenderer? mainRenderer;

    /// <summary>The object that stands on this cell, such as a vase. Null if there is none.</summary>
    public MechanicInstance? Mechanic;
    public IColorGenerator? colorGenerator { get; init; }

    public Item? Item
    {
        get => item;
        set
        {
            item = value;
            if (value == null) MechanicBoard.CellVacated(this);
            else UpdatePieceSortingOrder(value);
            // The board has changed, so have it checked again when it comes to rest.
            LevelManager.THIS.NullIfDestroyed()?.NotifyCellChanged68(this);
            // If the cell is now empty and new pieces enter the board here, create the next piece.
            if (value == null) EnsureRefill68();
        }
    }

    /// <summary>The ID of the cell. Layers such as sugar are <see cref="Square"/> objects, too, but return the ID of their cell instead of their own.</summary>
    public int hashCode => (mainSquare ?? this).Id;

    public SceneObject? GetMarmaladeTarget { get; set; }
    public Item? GetItem => item;
    public FieldBoard? GetField() => field;

    /// <summary>Returns the column and row of the cell, not its position in the world.</summary>
    public Vector2 GetPosition() => new(col, row);
    public GridPos GridPosition => new(col, row);

    // ---- checking whether pieces can move in or out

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

    /// <summary>True if something in this cell keeps pieces from moving in or out. False for a hole.</summary>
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

    /// <summary>True if this cell is an exit, where fruits leave the board. In some levels, the goal is to bring fruits to an exit.</summary>
    public bool IsCollectionExit69()
    {
        if (IsNone() || !field.Exists() || !field.Object.IsActiveInHierarchy || field.GetSquare(col, row) != this) return false;
        if (!Directions.IsHorizontalOrVertical(direction) || teleportDestination != null || IsDirectionRestricted(direction)) return false;
        return nextSquare == null || nextSquare.IsNone();
    }

    /// <summary>Makes the piece in this cell fall to the farthest free cell that it can reach.</summary>
    public void CheckFallOut()
    {
        const float AtRest = 0.3f;
        // While a special piece is about to take effect (StopFall), no piece may start to fall.
        if (item is not { destroying: false } piece || !CanGoOut() || LevelManager.THIS.StopFall) return;
        if (Vector2.DistanceSquared(piece.Object.WorldPosition, Object.WorldPosition) > AtRest * AtRest) return;
        var target = GetNextSquareRecursively(this);
        if (target != this) piece.ReplaceCurrentSquareToFalling(target);
    }

    /// <summary>Sets the drawing order of the piece: in front of the layers below it, and behind layers that cover it, such as wire.</summary>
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
        if (pieceRenderer.OrderInLayer < topLayerRenderer.OrderInLayer
            && (lowerLayerRenderer == null || lowerLayerRenderer.OrderInLayer < pieceRenderer.OrderInLayer)) return;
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
