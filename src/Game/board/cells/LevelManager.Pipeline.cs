namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>True while a routine that began on this board, level and attempt may still act.</summary>
    public bool SameBoard67(FieldBoard? board, LevelData? data, uint attempt) => throw new NotImplementedException();

    public IEnumerator RunBoardSwap67(IEnumerator operation) => throw new NotImplementedException();
    public bool HasPendingBoardWork67() => throw new NotImplementedException();

    /// <summary>Pieces hold still: something is about to act.</summary>
    public bool StopFall => throw new NotImplementedException();

    /// <summary>Asks for a pass: what is marked is destroyed, pieces fall, the board settles, the turn ends.</summary>
    public void FindMatches() => throw new NotImplementedException();
    public IEnumerator FindMatchDelay() => throw new NotImplementedException();
    public object BeginTargetCheck75() => throw new NotImplementedException();
    public void EndTargetCheck75(object? ticket, uint attempt) => throw new NotImplementedException();
    public void CheckBigBlocksCleared() => throw new NotImplementedException();
    public bool ExitCollectionAllowed69() => throw new NotImplementedException();
    public CombineManager CombineManager => throw new NotImplementedException();
    public IEnumerator IdleItemsDirection() => throw new NotImplementedException();

    public Square? GetSquare(int col, int row, bool safe = false) => throw new NotImplementedException();
    public List<Square> GetRowSquare(int row) => throw new NotImplementedException();
    public List<Square> GetColumnSquare(int col) => throw new NotImplementedException();
    public List<Item> GetRow(Square square) => throw new NotImplementedException();
    public List<Item> GetColumn(Square square) => throw new NotImplementedException();
    public List<Item> GetColumn(int col) => throw new NotImplementedException();
    public List<Square> GetSquaresAroundSquare(Square square) => throw new NotImplementedException();
    public List<Item> GetItemsAround8(Square square) => throw new NotImplementedException();
    public List<Item> GetItemsAround9(Square square) => throw new NotImplementedException();

    // ---- the watch over a settled board

    public void ObserveSettledBoard58() => throw new NotImplementedException();
    public void NotifyCellChanged68(Square cell) => throw new NotImplementedException();
    public void RequestSettledAudit68() => throw new NotImplementedException();

    /// <summary>Destroys the matches of a board at rest; true when anything changed.</summary>
    public bool TryDestroySettledMatches() => throw new NotImplementedException();

    // ---- pots of growing blocks

    public string SubScribeChocoSpread() => throw new NotImplementedException();
    public void UnSubscribeChocoSpread(string key) => throw new NotImplementedException();
    public void GenerateRandom() => throw new NotImplementedException();
}
