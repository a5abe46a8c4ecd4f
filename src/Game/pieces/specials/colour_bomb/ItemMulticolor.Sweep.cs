using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemMulticolor
{
    private const int MostTexturedBolts = 8;

    /// <summary>Two colour bombs met: the whole board goes.</summary>
    private void DestroyDoubleMulticolor(Action finish) => Run(DestroyDoubleBombCor(finish));

    private IEnumerator DestroyDoubleBombCor(Action finish)
    {
        var partner = juice24Partner!;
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
        // Where every piece bursts, a few bolts all over the board say enough.
        var textured = JuiceImpact24.Double(board, this, partner);
        var spacing = textured ? board.fieldData.maxCols + 2 : 1;
        var asked = 0;
        var drawn = 0;
        var impact = DestructionJuice.Impact(square, true, JuiceImpactKind.Rainbow, 1);
        DestructionJuice.PlayDoubleRainbowSound(board, impact);

        void Bolt(Vector2 to)
        {
            if (asked++ % spacing != 0 || (textured && drawn == MostTexturedBolts)) return;
            drawn++;
            CreateLightning(to);
        }

        if (PowerUpTrial.Enabled)
        {
            SweepAtOnce(board, Bolt);
            yield return Wait.Seconds(0.2f);
        }
        else
        {
            partner.SmoothDestroy();
            yield return SweepByColumn(board, Bolt);
        }
        finish();
    }

    private void SweepAtOnce(FieldBoard board, Action<Vector2> bolt)
    {
        var hit = GetMechanicPowerUpHit();
        foreach (var cell in board.squaresArray)
        {
            if (cell.IsNone()) continue;
            bolt(cell.Object.WorldPosition);
            var spreads = cell.Item.Exists() || Manager.AdditionalSettings.DoubleMulticolorDestroySquaresAndSpreadJelly;
            if (jellySpread && spreads && !MechanicInteractions.IsShielded(cell, hit)) cell.SpreadJelly();
        }
        foreach (var cell in board.squaresArray)
        {
            if (!cell.IsNone()) PowerUpTrial.HitCell(cell, this, hit);
        }
    }

    private IEnumerator SweepByColumn(FieldBoard board, Action<Vector2> bolt)
    {
        var settings = Manager.AdditionalSettings;
        for (var column = 0; column < board.fieldData.maxCols; column++)
        {
            var pieces = Manager.GetColumn(column).Where(static item => !item.destroying).ToArray();
            var cells = pieces.Select(static item => item.square).ToArray();
            foreach (var item in pieces)
            {
                bolt(item.Object.WorldPosition);
                if (TryHitTop(item.square!)) continue;
                item.globalExplEffect = true;
                if (item is ItemMarmalade bear) bear.noMarmaladeLaunch = true;
                if (jellySpread) item.square!.SpreadJelly();
                item.DestroyItem(hit: GetMechanicPowerUpHit());
            }
            if (settings.DoubleMulticolorDestroySquaresAndSpreadJelly)
            {
                foreach (var cell in Manager.GetColumnSquare(column))
                {
                    bolt(cell.Object.WorldPosition);
                    if (TryHitTop(cell)) continue;
                    if (cell.type == SquareTypes.SolidBlock) cell.DestroyBlock(mechanicHit: GetMechanicPowerUpHit());
                    if (jellySpread) cell.SpreadJelly();
                }
            }
            Goals.CheckItems([.. pieces.Where((_, i) => !MechanicInteractions.IsShielded(cells[i], GetMechanicPowerUpHit()))]);
            if (settings.MulticolorSpreadJellyOnlyUnder) yield return new WaitWhileDestroyPipeline(pieces);
            yield return Wait.Seconds(0.1f);
        }
    }
}
