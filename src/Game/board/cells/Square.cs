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
public partial class Square : Component, ISquareItemCommon, IField
{
    // ---- what it is

    public FieldBoard? field;
    public int row;
    public int col;
    public SquareTypes type;
    public int score;
    public bool canMoveIn = true;
    public bool canMoveOut = true;

    /// <summary>Resists ordinary hits; only a goal that clears it takes it away.</summary>
    public bool cannotBeDestroy;

    /// <summary>Stands for ever and lets nothing through.</summary>
    public bool undestroyable;
    public GridPos sizeInSquares = new(1, 1);

    /// <summary>Drawn over the piece, like bars.</summary>
    public bool aboveItem;
    public int hashCode;

    // ---- its layers

    /// <summary>Bottom first, top last.</summary>
    public List<Square> subSquares { get; } = [];

    /// <summary>For a layer: the cell it was built on.</summary>
    public Square? mainSquare;
    public Square? mainSquareInGrid => mainSquare;
    public SpriteRenderer? mainRenderer;

    // ---- how pieces flow

    public Vector2 direction = Directions.Down;
    public bool isEnterPoint;
    public Square? enterSquare;
    public Square? nextSquare;
    public GridPos teleportDestinationCoord = GridPos.None;
    public Square? teleportDestination;
    public Square? teleportOrigin;

    /// <summary>Where pieces may not leave this cell to: walls.</summary>
    public List<Vector2> directionRestriction { get; } = [];

    /// <summary>The cells of one stream, the lowest first.</summary>
    public List<Square> sequence { get; set; } = [];

    /// <summary>0 is the lowest cell of its stream.</summary>
    public int orderInSequence;

    /// <summary>The cells upstream of this one, nearest first.</summary>
    public Square[] sequenceBeforeThisSquare = [];
    public List<Square> squaresGroup { get; set; } = [];
    public bool linkedEnterSquare;

    // ---- what else stands here

    public MechanicInstance? Mechanic;
    public SceneObject? marmaladeTarget;
    public IColorGenerator? colorGenerator;

    /// <summary>The piece in this cell. Setting it tells the mechanics, the watch over the settled board and the refill.</summary>
    public Item? Item
    {
        get => throw new NotImplementedException();
        set => throw new NotImplementedException();
    }

    // ---- movement

    public bool IsNone() => throw new NotImplementedException();
    public bool CanGoInto() => throw new NotImplementedException();
    public bool CanGoOut() => throw new NotImplementedException();
    public bool IsObstacle() => throw new NotImplementedException();
    public bool IsFree() => throw new NotImplementedException();
    public bool IsAvailable() => throw new NotImplementedException();
    public bool IsUndestroyable() => throw new NotImplementedException();
    public bool IsHaveDestroybleObstacle() => throw new NotImplementedException();
    public bool IsBottom() => throw new NotImplementedException();
    public bool IsDirectionRestricted(Vector2 dir) => throw new NotImplementedException();
    public Vector2 GetReverseDirection() => throw new NotImplementedException();
    public void CheckFallOut() => throw new NotImplementedException();
    public bool IsCollectionExit69() => throw new NotImplementedException();

    // ---- neighbours

    public Square? GetNeighborBottom(bool considerRestrictions = true, bool safe = false) => throw new NotImplementedException();
    public Square? GetNeighborTop(bool considerRestrictions = true, bool safe = false) => throw new NotImplementedException();
    public Square? GetNeighborLeft(bool considerRestrictions = true, bool safe = false) => throw new NotImplementedException();
    public Square? GetNeighborRight(bool considerRestrictions = true, bool safe = false) => throw new NotImplementedException();
    public List<Square> GetAllNeghborsCross() => throw new NotImplementedException();
    public Square? GetPreviousSquare(bool safe = false) => throw new NotImplementedException();
    public Square GetNextSquareRecursively(Square origin) => throw new NotImplementedException();
    public Item? GetItemAbove() => throw new NotImplementedException();
    public bool IsItemAbove() => throw new NotImplementedException();
    public bool IsHaveItemsAbove() => throw new NotImplementedException();
    public bool IsHaveSolidAbove() => throw new NotImplementedException();
    public bool IsHaveFallingItemsAbove() => throw new NotImplementedException();
    public static bool HasMatchColor74(Square? cell, int color) => throw new NotImplementedException();
    public int GetMatchColorAround(int col) => throw new NotImplementedException();

    // ---- layers

    public Square GetSubSquare() => throw new NotImplementedException();
    public SpriteRenderer? GetSpriteRenderer() => throw new NotImplementedException();
    public Sprite? GetSprite() => throw new NotImplementedException();
    public SpriteRenderer[] GetSpriteRenderers() => throw new NotImplementedException();
    public Vector2 GetPosition() => new(col, row);
    public FieldBoard? GetField() => field;
    public bool IsTypeExist(SquareTypes type) => throw new NotImplementedException();
    public void SetType(SquareBlocks record) => throw new NotImplementedException();
    public void SetType(SquareTypes type, int sqLayer, SquareTypes obstacleType = SquareTypes.NONE, int obLayer = 0) => throw new NotImplementedException();
    public void CreateObstacle(SquareTypes obstacleType, int obLayer) => throw new NotImplementedException();
    public void DestroyBlock(bool destroyTarget = false, MechanicHit mechanicHit = default) => throw new NotImplementedException();
    public void CheckBigBlockCleared() => throw new NotImplementedException();
    public bool IsCleared() => throw new NotImplementedException();

    // ---- pieces

    public List<Item> FindMatchesAround(int matches = 3, HashSet<Item>? countedSquaresGlobal = null) => throw new NotImplementedException();
    public Item? GenItem(bool falling = true, ItemsTypes itemType = ItemsTypes.NONE, int color = -1, ItemForEditor? squareBlockItem = null, bool noAnim = false) => throw new NotImplementedException();
    public void EnsureRefill68() => throw new NotImplementedException();
}
