namespace Tarnvik.Board;

/// <summary>One board of a running level: it builds its cells, fills them, removes the first matches and answers queries.</summary>
public partial class FieldBoard : Component
{
    public float squareWidth = 1.2f;
    public float squareHeight = 1.2f;
    public Vector2 firstSquarePosition;

    /// <summary>Row by row from the top: index = row × columns + column.</summary>
    public Square[] squaresArray = [];
    public FieldData fieldData = null!;
    public SceneObject? GameField;
    public SceneObject? pivot;
    public int enterPoints;
    public bool IngredientsByEditor;
    public IColorGenerator? colorGenerator;

    public void CreateField(IColorGenerator generator) => throw new NotImplementedException();

    public Square? GetSquare(int col, int row, bool safe = false) => throw new NotImplementedException();
    public Square? GetSquare(Vector2 place) => throw new NotImplementedException();
    public Square[] GetSquares(bool withUndestroyble = false) => throw new NotImplementedException();
    public List<Item> GetItems(bool onlySimple = false, IReadOnlyCollection<Item>? exceptItems = null, bool nonDestroying = false) => throw new NotImplementedException();
    public void GetItemsNonAlloc(List<Item> results, bool onlySimple = false, IReadOnlyCollection<Item>? exceptItems = null, bool nonDestroying = false) => throw new NotImplementedException();
    public Item[] GetItemsByColor(int color) => throw new NotImplementedException();
    public List<Item> GetRandomItems(int count) => throw new NotImplementedException();
    public List<Item> GetAllExtaItems() => throw new NotImplementedException();
    public List<Item> GetLonelyItemsOrCage() => throw new NotImplementedException();
    public void DestroyItemsAround(Square square, Item item1) => throw new NotImplementedException();
    public List<Item.Waypoint> GetWaypoints(Square? startSquare, Square? destSquare, List<Item.Waypoint> list) => throw new NotImplementedException();
    public Square GetEnterPoint(Square square) => throw new NotImplementedException();
    public Vector2 GetPosition() => throw new NotImplementedException();
    public Vector2 GetCenter() => throw new NotImplementedException();
    public void SetPosY(float y) => throw new NotImplementedException();

    /// <summary>The world rectangle between the corner cells' places: lower left and upper right.</summary>
    public (Vector2 Min, Vector2 Max) GetFieldRect() => throw new NotImplementedException();
    public void RegenItems(bool falling) => throw new NotImplementedException();
    public void GenerateNewItems(bool falling) => throw new NotImplementedException();
    public void ChangeFoundCombines(List<Combine> groups) => throw new NotImplementedException();
    public IEnumerator DeleteMatches(bool excludeTutorialItems = false) => throw new NotImplementedException();
    public int CountSquaresByType(SquareTypes type) => throw new NotImplementedException();
    public List<Square> GetBottomRow() => throw new NotImplementedException();
    public List<Square> GetFieldSeqment(GridPos from, GridPos size) => throw new NotImplementedException();
    public List<TargetComponent> GetTargetObjects() => throw new NotImplementedException();
}
