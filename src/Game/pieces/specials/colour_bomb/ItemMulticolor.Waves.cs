using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>True while level, board and this very use of the bomb are what they are now.</summary>
    private Func<bool> CaptureWaveContext77()
    {
        if (LevelManager.THIS.Live() is not { } manager) return static () => false;
        var stamp = manager.Stamp;
        var generation = Juice24Generation;
        return () => manager.Exists() && stamp.IsCurrent && this.Exists() && Object.ActiveInHierarchy && Juice24Generation == generation;
    }

    /// <summary>Acts on the pieces in waves, leaving out those that were destroyed or moved meanwhile.</summary>
    /// <param name="finish">Runs a moment after the last wave, unless everything has changed by then.</param>
    private IEnumerator IterateItems(IEnumerable<Item> pieces, Action<Item> action, Action? finish = null, Func<bool>? mayContinue = null)
    {
        var context = CaptureWaveContext77();
        bool Goes() => context() && (mayContinue == null || mayContinue());
        if (!context()) yield break;

        var board = Manager.field;
        var all = pieces.Where(static item => item.Exists()).Distinct().Select(static item => (Item: item, item.Juice24Generation)).ToArray();
        var juicy = DestructionJuice.Enabled;
        var wave = juicy ? Math.Max(1, (int)MathF.Ceiling(all.Length * 0.25f)) : Math.Min(all.Length, 2);
        var acted = 0;
        foreach (var (item, generation) in all)
        {
            if (!Goes()) yield break;
            if (!item.Exists() || !item.Object.ActiveInHierarchy || item.Juice24Generation != generation) continue;
            if (item.square.Live() is not { } cell || cell.field != board || cell.Item != item) continue;
            if (jellySpread && !MechanicInteractions.IsShielded(cell, GetMechanicPowerUpHit())) cell.SpreadJelly();
            action(item);
            if (++acted % wave == 0 && !(juicy && acted == all.Length)) yield return Wait.Seconds(juicy ? 0.075f : 0.2f);
        }

        if (finish == null) yield break;
        yield return Wait.Seconds(juicy ? 0.12f : 0.2f);
        if (Goes()) finish();
    }

    private void CreateLightning(Item to) => CreateLightning(to.Object.WorldPosition);
    private void CreateLightning(Vector2 to) => Manager.field?.Lightning.SetLight(Object.WorldPosition, to);
}
