/*
 * Holds one swap effect of the striped piece, which Check starts when the partner is a wrapped
 * piece and PowerUpTrial is off. It collects the cells and reports jelly first, then destroys
 * pieces, then hits the cells left without one, and finally removes the swapped pair.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

public sealed partial class ItemStriped
{
    /// <summary>The effect of swapping a striped piece with a wrapped piece: clears the row and the column of every cell around the wrapped piece.</summary>
    private IEnumerator ClearLinesAroundBomb(Item bomb)
    {
        if (bomb.square.NullIfDestroyed() is not { } center || square.NullIfDestroyed() is not { } stripedCell) yield break;
        HapticsGameplayMe.Pulse(HapticIdMe.Combo);
        CashChallengeCounting.StripeBomb(this, bomb);
        var hit = GetMechanicPowerUpHit();
        var clearedCells = new List<Square>();
        var horizontal = true;
        // The alternating flag only turns the visible beams. Each cell here adds both its row and
        // its column to the cleared cells.
        foreach (var cell in Manager.GetSquaresAroundSquare(center).Append(stripedCell))
        {
            clearedCells.AddRange(Manager.GetRowSquare(cell.row).Concat(Manager.GetColumnSquare(cell.col)));
            Manager.StripedShow(cell.Object, horizontal);
            horizontal = !horizontal;
        }
        // The lines cross and repeat, so without this a shared cell would be hit several times.
        clearedCells = [.. clearedCells.Distinct()];
        ReportJellyToGoals(clearedCells, hit);
        destroying = bomb.destroying = true;
        yield return Wait.Seconds(0.1f);

        foreach (var cell in clearedCells)
        {
            if (cell.Item.NullIfDestroyed() is not { } piece) continue;
            piece.destroyNext = true;
            piece.DestroyItem(showScore: true, destroyer: this);
        }
        foreach (var cell in clearedCells)
        {
            if (!cell.Item.Exists()) cell.DestroyBlock(mechanicHit: hit);
        }
        SoundBase.Instance.NullIfDestroyed()?.PlayLimitSound(SoundBase.Instance.explosion2);
        // The pass above skips cells that still hold a piece, so the cells of the swapped pair get
        // their hit here.
        stripedCell.DestroyBlock(mechanicHit: hit);
        center.DestroyBlock(mechanicHit: hit);
        RemoveThisPieceAndBomb(bomb);
    }
}
