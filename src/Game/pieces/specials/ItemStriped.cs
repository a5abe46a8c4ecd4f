/*
 * Clears lines of the board, either when the striped piece is destroyed or when it is swapped with
 * another special piece. Destroy and Check only start coroutines, or pass the swap on to the
 * partner, and the coroutines do the work over several frames. They share an order: note whether
 * there is jelly, hit pieces and cells, then spread the jelly and remove the piece itself.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>The striped piece, a special piece that clears its row or column.</summary>
public sealed partial class ItemStriped : Item, IItemInterface
{
    private static LevelManager Manager => LevelManager.THIS;
    /// <summary>
    /// Any type other than HORIZONTAL_STRIPED counts as vertical.
    /// </summary>
    private bool IsHorizontal => currentType == ItemsTypes.HORIZONTAL_STRIPED;

    // ---- effect of a single striped piece

    public void Destroy(Item? piece, Item? swapPartner) => RunCoroutine(DestroyCor());

    private IEnumerator DestroyCor()
    {
        while (RainbowBoosterSequence.IsBoosterHeldByPause(this)) yield return null;
        // The piece may have lost its cell during the wait, so the cell is looked up only now.
        if (!RainbowBoosterSequence.MayContinue(this) || square.NullIfDestroyed() is not { } cell)
        {
            StopDestroy();
            yield break;
        }
        var hit = GetMechanicPowerUpHit();
        cell.DestroyBlock(mechanicHit: hit);
        // The type is read after the hit. If the cell is a wire block at this point, the piece
        // stays and no line is cleared.
        if (cell.type == SquareTypes.WireBlock)
        {
            StopDestroy();
            yield break;
        }

        var impact = DestructionJuice.Impact(cell, false, JuiceImpactKind.Stripe, 1);
        if (RainbowBoosterSequence.HasSequencedSound(this))
        {
            RainbowBoosterSequence.Trace(this, "impact");
            impact = impact with { SoundAllowed = true };
        }
        PlayLineExplosionSound(impact);
        // Only the sprites go now. The object must last until the end, because this coroutine
        // still uses it.
        HideSprites(true);
        Manager.StripedShow(Object, IsHorizontal);

        var cells = IsHorizontal ? Manager.GetRowSquare(cell.row) : Manager.GetColumnSquare(cell.col);
        var pieces = IsHorizontal ? Manager.GetRow(cell) : Manager.GetColumn(cell);
        // Jelly has to be noted before the hits below, which can change the type of a cell.
        var hadJelly = ReportJellyToGoals(cells, hit);
        foreach (var piece in pieces) piece.DestroyItem(showScore: true, destroyer: this);
        cell.DestroyBlock(mechanicHit: hit);
        foreach (var candidate in cells) candidate.DestroyBlock(mechanicHit: hit);
        SpreadAfterStripe54(cells, hadJelly, hit);

        yield return Wait.Seconds(0.2f);
        DestroyBehaviour();
    }

    private static void PlayLineExplosionSound(JuiceImpact impact) => PlaySound(SoundBase.Instance.strippedExplosion, Manager.field, impact);

    /// <summary>
    /// Falls back to the plain sound player when DestructionJuice reports that it didn't play the
    /// clip.
    /// </summary>
    private static void PlaySound(SoundClip? clip, FieldBoard? board, JuiceImpact impact)
    {
        if (!DestructionJuice.PlaySound(board, clip, impact)) SoundBase.Instance.PlayLimitSound(clip);
    }

    /// <summary>
    /// Returns whether jelly may spread later, which is stricter than whether the goals get a
    /// report. If the only jelly cell is shielded, the goals still receive the unshielded cells,
    /// but the result is false.
    /// </summary>
    private static bool ReportJellyToGoals(List<Square> cells, MechanicHit hit)
    {
        if (!cells.Exists(static cell => cell.type == SquareTypes.JellyBlock)) return false;
        LevelGoalAndJellyUpdater.CheckSquares(LevelGoalAndJellyUpdater.GetUnshieldedCells(cells, hit));
        return LevelGoalAndJellyUpdater.HasUnshieldedJelly(cells, hit);
    }

    /// <summary>
    /// The caller must determine hadJelly before it hits the cells, since this method doesn't check
    /// for jelly itself.
    /// </summary>
    public static void SpreadAfterStripe54(IEnumerable<Square?> cells, bool hadJelly, MechanicHit hit)
    {
        if (hadJelly) LevelGoalAndJellyUpdater.SpreadJelly(cells, hit);
    }

    // ---- effects of a swap with another piece

    public override void Check(Item piece, Item? swapPartner)
    {
        if (!swapPartner.Exists()) return;
        // A partner of another kind, such as a plain sweet, matches no case, so the swap has no
        // special effect here.
        switch (swapPartner)
        {
            case ItemStriped:
                RunCoroutine(CheckStripes(piece, swapPartner));
                break;
            case ItemPackage:
                RunCoroutine(PowerUpTrial.Enabled ? ClearWideCrossAroundBomb(swapPartner) : ClearLinesAroundBomb(swapPartner));
                break;
            case ItemMulticolor or ItemMarmalade:
                // The partner owns this effect, so the roles are reversed: it becomes the first
                // piece and this one its partner.
                swapPartner.Check(swapPartner, piece);
                break;
        }
    }

    /// <summary>Clears a row and a column at once, after two striped pieces were swapped with each other.</summary>
    private IEnumerator CheckStripes(Item piece, Item swapPartner)
    {
        var beat = JuiceCombo24.Begin(piece, swapPartner, 0.16f, isPairAnimation: false);
        if (beat == null) yield break;
        while (beat.Waiting) yield return null;
        // Nothing has been destroyed up to here, so a combo that can't begin or commit leaves both
        // pieces as they are.
        if (!beat.Commit()) yield break;

        var cell = square!;
        var hit = GetMechanicPowerUpHit();
        var impact = DestructionJuice.Impact(cell, true, JuiceImpactKind.Stripe, 1);
        // Calling DestroyBehaviour directly bypasses DestroyCor, so the partner doesn't clear a
        // line of its own.
        swapPartner.DestroyBehaviour();
        PlayLineExplosionSound(impact);
        Manager.StripedShow(Object, isHorizontal: false);
        Manager.StripedShow(Object, isHorizontal: true);

        // Union keeps the crossing cell from being hit twice. A full row and column of 9 cells
        // each give 17 cells, not 18.
        var cells = Manager.GetRowSquare(cell.row).Union(Manager.GetColumnSquare(cell.col)).ToList();
        var hadJelly = ReportJellyToGoals(cells, hit);
        foreach (var candidate in cells)
        {
            // A cell with a piece is hit through that piece, and only a cell without one is hit
            // directly.
            if (candidate.Item.Exists()) candidate.Item.DestroyItem(showScore: true, destroyer: this);
            else candidate.DestroyBlock(mechanicHit: hit);
        }
        LevelGoalAndJellyUpdater.CheckItems(piece, swapPartner);
        cell.DestroyBlock(mechanicHit: hit);
        SpreadAfterStripe54(cells, hadJelly, hit);
        DestroyBehaviour();
    }

    /// <summary>The effect of a striped and a wrapped piece: clears three rows and three columns, which cross at the wrapped piece.</summary>
    private IEnumerator ClearWideCrossAroundBomb(Item bomb)
    {
        var beat = JuiceCombo24.Begin(this, bomb, 0.18f, isPairAnimation: false);
        if (beat == null) yield break;
        while (beat.Waiting) yield return null;
        if (!beat.Commit()) yield break;

        var center = bomb.square!;
        var board = center.field!;
        // The hit comes from the wrapped piece, although this piece is passed to HitCells as well.
        var hit = bomb.GetMechanicPowerUpHit();
        CashChallengeCounting.StripeBomb(this, bomb);
        var impact = DestructionJuice.Impact(center, true, JuiceImpactKind.Stripe, 1);
        DestructionJuiceVisuals.BombStripeImpact(center);
        // Only the beams are drawn here. With the centre at column 4, row 4, they run along rows 3
        // to 5 and columns 3 to 5, and a position without a cell is skipped.
        for (var offset = -1; offset <= 1; offset++)
        {
            if (board.GetSquare(center.col, center.row + offset) is { } rowCell) Manager.StripedShow(rowCell.Object, isHorizontal: true);
            if (board.GetSquare(center.col + offset, center.row) is { } columnCell) Manager.StripedShow(columnCell.Object, isHorizontal: false);
        }

        var cells = PowerUpTrial.Cross(center, 1);
        // This value is taken before HitCells and decides both the spread before the hits and the
        // one after them.
        var hadJelly = LevelGoalAndJellyUpdater.HasUnshieldedJelly(cells, hit);
        if (hadJelly) LevelGoalAndJellyUpdater.SpreadJelly(cells, hit);
        PowerUpTrial.HitCells(cells, bomb, hit, this);
        SpreadAfterStripe54(cells, hadJelly, hit);
        PlaySound(SoundBase.Instance.explosion2, board, impact);
        RemoveThisPieceAndBomb(bomb);
    }

    /// <summary>
    /// Shared ending of both effects with a wrapped piece. The goals count the two pieces before
    /// they are removed, and this piece goes last because it runs the calling coroutine.
    /// </summary>
    private void RemoveThisPieceAndBomb(Item bomb)
    {
        LevelGoalAndJellyUpdater.CheckItems(this, bomb);
        Manager.FindMatches();
        bomb.DestroyBehaviour();
        DestroyBehaviour();
    }
}
