using Tarnvik.Board;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    private const int WaveCount = 4;
    private const float WaveIntervalSeconds = 0.075f, FinishDelaySeconds = 0.12f;

    /// <summary>True while level, board and this very use of the bomb are what they are now.</summary>
    private Func<bool> CaptureWaveContext77()
    {
        if (LevelManager.THIS.Live() is not { } manager) return static () => false;
        var stamp = manager.BoardHandle;
        var bomb = Handle;
        return () => manager.Exists() && stamp.IsCurrent && bomb.IsValid;
    }

    /// <summary>Acts on the pieces in waves, leaving out those that were destroyed or moved meanwhile.</summary>
    /// <param name="finish">Runs a moment after the last wave, unless everything has changed by then.</param>
    private IEnumerator IterateItems(IEnumerable<Item> pieces, Action<Item> action, Action? finish = null, Func<bool>? mayContinue = null)
    {
        var context = CaptureWaveContext77();
        bool Goes() => context() && (mayContinue == null || mayContinue());
        if (!context()) yield break;

        var board = Manager.field;
        var all = pieces.Where(static item => item.Exists()).Distinct().Select(static item => item.Handle).ToArray();
        var wave = (all.Length + WaveCount - 1) / WaveCount;
        var acted = 0;
        foreach (var piece in all)
        {
            if (!Goes()) yield break;
            if (!piece.IsOnBoard(board)) continue;
            var item = piece.Item!;
            var cell = item.square!;
            if (jellySpread && !MechanicInteractions.IsShielded(cell, GetMechanicPowerUpHit())) cell.SpreadJelly();
            action(item);
            if (++acted % wave == 0 && acted < all.Length) yield return Wait.Seconds(WaveIntervalSeconds);
        }

        if (finish == null) yield break;
        yield return Wait.Seconds(FinishDelaySeconds);
        if (Goes()) finish();
    }

    private void CreateLightning(Item to) => CreateLightning(to.Object.WorldPosition);
    private void CreateLightning(Vector2 to) => Manager.field?.Lightning.SetLight(Object.WorldPosition, to);
}
