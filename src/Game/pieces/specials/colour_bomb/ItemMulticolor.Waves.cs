using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    private const int PieceWaveCount = 4;
    private const float SecondsBetweenWaves = 0.075f, DelayAfterLastWaveSeconds = 0.12f;

    /// <summary>Returns a function that returns false once the bomb has been removed, or the level or the board has changed.</summary>
    private Func<bool> CaptureWaveContext77()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { } manager) return static () => false;
        var boardHandle = manager.BoardHandle;
        var bombHandle = CurrentHandle;
        return () => manager.Exists() && boardHandle.IsCurrentBoard && bombHandle.IsStillValid;
    }

    /// <summary>Calls <paramref name="actOnPiece"/> for these pieces, in up to four groups with a short pause between them.</summary>
    /// <param name="onFinished">Called shortly after the last group, unless this colour bomb or the board has been removed by then.</param>
    private IEnumerator IterateItems(IEnumerable<Item> pieces, Action<Item> actOnPiece, Action? onFinished = null, Func<bool>? mayContinue = null)
    {
        var isStillValid = CaptureWaveContext77();
        bool CanGoOn() => isStillValid() && (mayContinue == null || mayContinue());
        if (!isStillValid()) yield break;

        var board = Manager.field;
        var pieceHandles = pieces.Where(static item => item.Exists()).Distinct().Select(static item => item.CurrentHandle).ToArray();
        var piecesPerWave = (pieceHandles.Length + PieceWaveCount - 1) / PieceWaveCount;
        var processedCount = 0;
        foreach (var piece in pieceHandles)
        {
            if (!CanGoOn()) yield break;
            if (!piece.IsOnBoard(board)) continue;
            var item = piece.Item!;
            var cell = item.square!;
            if (jellySpread && !MechanicInteractions.IsShielded(cell, GetMechanicPowerUpHit())) cell.CoverWithJelly();
            actOnPiece(item);
            if (++processedCount % piecesPerWave == 0 && processedCount < pieceHandles.Length) yield return Wait.Seconds(SecondsBetweenWaves);
        }

        if (onFinished == null) yield break;
        yield return Wait.Seconds(DelayAfterLastWaveSeconds);
        if (CanGoOn()) onFinished();
    }

    private void CreateLightning(Item target) => CreateLightning(target.Object.WorldPosition);
    private void CreateLightning(Vector2 target) => Manager.field?.Lightning.SetLight(Object.WorldPosition, target);
}
