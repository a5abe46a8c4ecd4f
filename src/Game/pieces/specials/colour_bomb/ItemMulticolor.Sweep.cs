using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    /// <summary>Which cells a bolt is drawn to: where every piece bursts, a few all over the board say enough.</summary>
    private struct Bolts(int spacing, int most)
    {
        private int asked, drawn;

        public bool Next()
        {
            if (asked++ % spacing != 0 || drawn == most) return false;
            drawn++;
            return true;
        }
    }

    private const int MostTexturedBolts = 8;

    private Bolts bolts;

    /// <summary>Two colour bombs met: the whole board goes.</summary>
    private IEnumerable DestroyDoubleMulticolor()
    {
        var partner = juice24Partner!;
        var stamp = partner.Stamp;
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
        Goals.CheckItems(this, partner);
        var board = Manager.field!;
        bolts = JuiceImpact24.Double(board, this, partner) ? new Bolts(board.fieldData.maxCols + 2, MostTexturedBolts) : new Bolts(1, int.MaxValue);
        var impact = DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        DestructionJuice.PlayDoubleRainbowSound(board, impact);

        if (PowerUpTrial.Enabled)
        {
            SweepAtOnce(board);
            yield return Wait.Seconds(0.2f);
        }
        else
        {
            partner.SmoothDestroy();
            yield return SweepByColumn(board);
        }
        if (stamp.IsSame && partner.destroying) partner.SmoothDestroy();
        SmoothDestroy();
    }

    private void Bolt(Vector2 to)
    {
        if (bolts.Next()) CreateLightning(to);
    }

    private void SweepAtOnce(FieldBoard board)
    {
        var hit = GetMechanicPowerUpHit();
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            Bolt(cell.Object.WorldPosition);
            var spreads = cell.Item.Exists() || Manager.AdditionalSettings.DoubleMulticolorDestroySquaresAndSpreadJelly;
            if (jellySpread && spreads && !MechanicInteractions.IsShielded(cell, hit)) cell.SpreadJelly();
        }
        foreach (var cell in board.squaresArray)
        {
            if (!cell.IsNone()) PowerUpTrial.HitCell(cell, this, hit);
        }
    }
}
