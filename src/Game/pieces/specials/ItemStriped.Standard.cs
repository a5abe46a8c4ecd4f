using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemStriped
{
    /// <summary>With a wrapped bomb: a line each way through every cell around the bomb.</summary>
    private IEnumerator ClearLinesAroundBomb(Item bomb)
    {
        if (bomb.square.Live() is not { } centre || square.Live() is not { } own) yield break;
        HapticsGameplayMe.Pulse(HapticIdMe.Combo);
        CashChallengeCounting.StripeBomb(this, bomb);
        var hit = GetMechanicPowerUpHit();
        var lines = new List<Square>();
        var horizontal = true;
        foreach (var cell in Manager.GetSquaresAroundSquare(centre).Append(own))
        {
            lines.AddRange(Manager.GetRowSquare(cell.row).Concat(Manager.GetColumnSquare(cell.col)));
            Manager.StripedShow(cell.Object, horizontal);
            horizontal = !horizontal;
        }
        lines = [.. lines.Distinct()];
        ReportJelly(lines, hit);
        destroying = bomb.destroying = true;
        yield return Wait.Seconds(0.1f);

        foreach (var cell in lines)
        {
            if (cell.Item.Live() is not { } piece) continue;
            piece.destroyNext = true;
            piece.DestroyItem(showScore: true, explodedItem: this);
        }
        foreach (var cell in lines)
        {
            if (!cell.Item.Exists()) cell.DestroyBlock(mechanicHit: hit);
        }
        SoundBase.Instance.Live()?.PlayLimitSound(SoundBase.Instance.explosion2);
        own.DestroyBlock(mechanicHit: hit);
        centre.DestroyBlock(mechanicHit: hit);
        RemovePair(bomb);
    }
}
