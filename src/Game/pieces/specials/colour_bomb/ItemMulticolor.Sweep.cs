/*
 * Runs the effect of two swapped colour bombs, from the charge-up to the removal of both. Check
 * stores the partner and then starts DestroyDoubleMulticolor, which waits for the charge-up,
 * commits it and clears the board, either at once or column by column. Both ways draw their bolts
 * through TryDrawLightningBolt and share one limiter, which must be set up before the clearing
 * starts.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Decides which lightning bolts are drawn when the whole board is cleared. If a shock wave is shown too, a few bolts are enough.</summary>
    private struct LightningBoltLimiter(int boltsPerDrawnBolt, int maxDrawnCount)
    {
        private int requestedCount, drawnCount;

        public bool ShouldDrawNextBolt()
        {
            // Counts refused requests too. With 11 and 8, it draws requests 0, 11, 22 and so on up
            // to 77, and then no more. With 1 and int.MaxValue, it draws them all.
            if (requestedCount++ % boltsPerDrawnBolt != 0 || drawnCount == maxDrawnCount) return false;
            drawnCount++;
            return true;
        }
    }

    private const int MaxBoltsWhenClearingBoard = 8;

    /// <summary>
    /// Must not be readonly, or the counters would change only in a copy. A default value would
    /// divide by zero.
    /// </summary>
    private LightningBoltLimiter lightningBoltLimiter;

    /// <summary>The effect of two colour bombs that were swapped with each other: clears the whole board.</summary>
    private IEnumerable DestroyDoubleMulticolor()
    {
        var partner = juice24Partner!;
        // Taken before the wait, so that the end of the effect can tell whether this is still the
        // same piece.
        var partnerHandle = partner.CurrentHandle;
        var beat = JuiceCombo24.Begin(this, partner, doubleComboChargeSeconds, isPairAnimation: false);
        if (beat == null)
        {
            // The effect can't start, so reset the bomb. If it stayed marked as being destroyed, nothing would ever remove it.
            destroying = activated = false;
            yield break;
        }
        JuiceImpact24.FocusPair(Manager.field, Math.Max(beat.Duration, 0.08f));
        while (beat.Waiting) yield return null;
        // Goals, counters and the board change only after this point, so a refused commit leaves
        // them untouched.
        if (!beat.Commit()) yield break;

        // Makes the partner ignore hits from the clearing. Otherwise, its Destroy could start a
        // colour effect of its own.
        partner.activated = true;
        CashChallengeCounting.ActivatedRainbow78(this);
        CashChallengeCounting.ActivatedRainbow78(partner);
        LevelGoalAndJellyUpdater.CheckItems(this, partner);
        var board = Manager.field!;
        lightningBoltLimiter = JuiceImpact24.Double(board, this, partner)
            ? new LightningBoltLimiter(board.fieldData.maxCols + 2, MaxBoltsWhenClearingBoard)
            : new LightningBoltLimiter(1, int.MaxValue);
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
        if (partnerHandle.IsStillValid && partner.destroying) partner.SmoothDestroy();
        SmoothDestroy();
    }

    private void TryDrawLightningBolt(Vector2 endPosition)
    {
        if (lightningBoltLimiter.ShouldDrawNextBolt()) CreateLightning(endPosition);
    }

    /// <summary>
    /// Works in two passes, because hits can remove pieces and shields. Jelly is therefore decided
    /// for the whole board before the first cell is hit.
    /// </summary>
    private void ClearBoardAtOnce(FieldBoard board)
    {
        var hit = GetMechanicPowerUpHit();
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            TryDrawLightningBolt(cell.Object.WorldPosition);
            var canSpreadJelly = cell.Item.Exists() || Manager.AdditionalSettings.DoubleMulticolorDestroySquaresAndSpreadJelly;
            if (jellySpread && canSpreadJelly && !MechanicInteractions.IsShielded(cell, hit)) cell.CoverWithJelly();
        }
        foreach (var cell in board.squaresArray)
        {
            if (!cell.IsNone()) PowerUpTrial.HitCell(cell, this, hit);
        }
    }
}
