using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Which cells a bolt is drawn to: where every piece bursts, a few all over the board say enough.</summary>
    private struct BoltLimiter(int spacing, int most)
    {
        private int requestedCount, drawnCount;

        public bool ShouldDraw()
        {
            if (requestedCount++ % spacing != 0 || drawnCount == most) return false;
            drawnCount++;
            return true;
        }
    }

    private const int MaxSweepBolts = 8;

    private BoltLimiter boltLimiter;

    /// <summary>Two colour bombs met: the whole board goes.</summary>
    private IEnumerable DestroyDoubleMulticolor()
    {
        var partner = juice24Partner!;
        var stamp = partner.Handle;
        var beat = JuiceCombo24.Begin(this, partner, doubleComboChargeSeconds, presentation: false);
        if (beat == null)
        {
            // Nobody would ever remove a bomb that is marked and doesn't fire.
            destroying = activated = false;
            yield break;
        }
        JuiceImpact24.FocusPair(Manager.field, Math.Max(beat.Duration, 0.08f));
        while (beat.Waiting) yield return null;
        if (!beat.Commit()) yield break;

        partner.activated = true;
        CashChallengeCounting.ActivatedRainbow78(this);
        CashChallengeCounting.ActivatedRainbow78(partner);
        GoalReporter.CheckItems(this, partner);
        var board = Manager.field!;
        boltLimiter = JuiceImpact24.Double(board, this, partner) ? new BoltLimiter(board.fieldData.maxCols + 2, MaxSweepBolts) : new BoltLimiter(1, int.MaxValue);
        var impact = DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        DestructionJuice.PlayDoubleRainbowSound(board, impact);

        if (PowerUpTrial.Enabled)
        {
            ClearBoardAtOnce(board);
            yield return Wait.Seconds(0.2f);
        }
        else
        {
            partner.SmoothDestroy();
            yield return ClearBoardByColumn(board);
        }
        if (stamp.IsValid && partner.destroying) partner.SmoothDestroy();
        SmoothDestroy();
    }

    private void TryDrawBolt(Vector2 to)
    {
        if (boltLimiter.ShouldDraw()) CreateLightning(to);
    }

    private void ClearBoardAtOnce(FieldBoard board)
    {
        var hit = GetMechanicPowerUpHit();
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            TryDrawBolt(cell.Object.WorldPosition);
            var spreads = cell.Item.Exists() || Manager.AdditionalSettings.DoubleMulticolorDestroySquaresAndSpreadJelly;
            if (jellySpread && spreads && !MechanicInteractions.IsShielded(cell, hit)) cell.SpreadJelly();
        }
        foreach (var cell in board.squaresArray)
        {
            if (!cell.IsNone()) PowerUpTrial.HitCell(cell, this, hit);
        }
    }
}
