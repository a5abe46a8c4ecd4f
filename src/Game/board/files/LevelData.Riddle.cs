namespace Tarnvik.Board;

public sealed partial class LevelData
{
    private const int MaxRiddleMoves = 6;

    /// <summary>True for a level with few moves and a prepared solution, which hints or additional special pieces would spoil.</summary>
    public bool IsRiddle => limitType == LIMIT.MOVES && brenmarAssetLimit <= MaxRiddleMoves && AreMostPiecesPreset;

    private bool AreMostPiecesPreset
    {
        get
        {
            var cells = fields[0].levelSquares;
            return cells.Count(static cell => cell.item != null) * 3 > cells.Count(static cell => cell.Exists) * 2;
        }
    }
}
