namespace Tarnvik.Board;

public sealed partial class LevelData
{
    private const int MaxRiddleMoves = 6;

    /// <summary>Laid by hand for a few moves: one more special piece could spoil the solution, and a hint would show any match.</summary>
    public bool IsRiddle => limitType == LIMIT.MOVES && brenmarAssetLimit <= MaxRiddleMoves && AreMostPiecesPreset;

    /// <summary>Nearly every sweet of the first board is set by hand.</summary>
    private bool AreMostPiecesPreset
    {
        get
        {
            var cells = fields[0].levelSquares;
            return cells.Count(static cell => cell.item != null) * 3 > cells.Count(static cell => cell.Exists) * 2;
        }
    }
}
