using Tarnvik.Board;
using Tarnvik.Feedback;
using Tarnvik.Mechanics;

namespace Tarnvik.Pieces;

/// <summary>Clears its row or column; with another striped piece both, with a wrapped bomb a band of three each way.</summary>
public sealed partial class ItemStriped : Item, IItemInterface
{
    private static LevelManager Manager => LevelManager.THIS;
    private bool IsHorizontal => currentType == ItemsTypes.HORIZONTAL_STRIPED;

    // ---- alone

    public void Destroy(Item? item1, Item? item2) => RunCoroutine(DestroyCor());

    private IEnumerator DestroyCor()
    {
        while (RainbowBoosterSequence.IsHeldByPause(this)) yield return null;
        if (!RainbowBoosterSequence.MayContinue(this) || square.Live() is not { } cell)
        {
            StopDestroy();
            yield break;
        }
        var hit = GetMechanicPowerUpHit();
        cell.DestroyBlock(mechanicHit: hit);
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
        PlayLineSound(impact);
        HideSprites(true);
        Manager.StripedShow(Object, IsHorizontal);

        var cells = IsHorizontal ? Manager.GetRowSquare(cell.row) : Manager.GetColumnSquare(cell.col);
        var pieces = IsHorizontal ? Manager.GetRow(cell) : Manager.GetColumn(cell);
        var hadJelly = ReportJelly(cells, hit);
        foreach (var piece in pieces) piece.DestroyItem(showScore: true, explodedItem: this);
        cell.DestroyBlock(mechanicHit: hit);
        foreach (var one in cells) one.DestroyBlock(mechanicHit: hit);
        SpreadAfterStripe54(cells, hadJelly, hit);

        yield return Wait.Seconds(0.2f);
        DestroyBehaviour();
    }

    private static void PlayLineSound(JuiceImpact impact) => PlaySound(SoundBase.Instance.strippedExplosion, Manager.field, impact);

    private static void PlaySound(SoundClip? clip, FieldBoard? board, JuiceImpact impact)
    {
        if (!DestructionJuice.PlaySound(board, clip, impact)) SoundBase.Instance.PlayLimitSound(clip);
    }

    /// <summary>Reports jelly in the line to the goals; true when some of it is open to the hit.</summary>
    private static bool ReportJelly(List<Square> cells, MechanicHit hit)
    {
        if (!cells.Exists(static cell => cell.type == SquareTypes.JellyBlock)) return false;
        GoalReporter.CheckSquares(GoalReporter.GetUnshielded(cells, hit));
        return GoalReporter.HasJelly(cells, hit);
    }

    /// <summary>A line that met jelly carries it along.</summary>
    public static void SpreadAfterStripe54(IEnumerable<Square?> cells, bool hadJelly, MechanicHit hit)
    {
        if (hadJelly) GoalReporter.SpreadJelly(cells, hit);
    }

    // ---- swapped

    public override void Check(Item item1, Item? item2)
    {
        if (!item2.Exists()) return;
        switch (item2)
        {
            case ItemStriped:
                RunCoroutine(CheckStripes(item1, item2));
                break;
            case ItemPackage:
                RunCoroutine(PowerUpTrial.Enabled ? ClearWideCross(item2) : ClearLinesAroundBomb(item2));
                break;
            case ItemMulticolor or ItemMarmalade:
                item2.Check(item2, item1);
                break;
        }
    }

    /// <summary>Two striped pieces: row and column at once.</summary>
    private IEnumerator CheckStripes(Item item1, Item item2)
    {
        var beat = JuiceCombo24.Begin(item1, item2, 0.16f, presentation: false);
        if (beat == null) yield break;
        while (beat.Waiting) yield return null;
        if (!beat.Commit()) yield break;

        var cell = square!;
        var hit = GetMechanicPowerUpHit();
        var impact = DestructionJuice.Impact(cell, true, JuiceImpactKind.Stripe, 1);
        item2.DestroyBehaviour();
        PlayLineSound(impact);
        Manager.StripedShow(Object, horizontal: false);
        Manager.StripedShow(Object, horizontal: true);

        var cells = Manager.GetRowSquare(cell.row).Union(Manager.GetColumnSquare(cell.col)).ToList();
        var hadJelly = ReportJelly(cells, hit);
        foreach (var one in cells)
        {
            if (one.Item.Exists()) one.Item.DestroyItem(showScore: true, explodedItem: this);
            else one.DestroyBlock(mechanicHit: hit);
        }
        GoalReporter.CheckItems(item1, item2);
        cell.DestroyBlock(mechanicHit: hit);
        SpreadAfterStripe54(cells, hadJelly, hit);
        DestroyBehaviour();
    }

    /// <summary>With a wrapped bomb: one blast in the shape of a broad cross.</summary>
    private IEnumerator ClearWideCross(Item bomb)
    {
        var beat = JuiceCombo24.Begin(this, bomb, 0.18f, presentation: false);
        if (beat == null) yield break;
        while (beat.Waiting) yield return null;
        if (!beat.Commit()) yield break;

        var centre = bomb.square!;
        var board = centre.field!;
        var hit = bomb.GetMechanicPowerUpHit();
        CashChallengeCounting.StripeBomb(this, bomb);
        var impact = DestructionJuice.Impact(centre, true, JuiceImpactKind.Stripe, 1);
        DestructionJuiceVisuals.BombStripeImpact(centre);
        for (var offset = -1; offset <= 1; offset++)
        {
            if (board.GetSquare(centre.col, centre.row + offset) is { } across) Manager.StripedShow(across.Object, horizontal: true);
            if (board.GetSquare(centre.col + offset, centre.row) is { } down) Manager.StripedShow(down.Object, horizontal: false);
        }

        var cells = PowerUpTrial.Cross(centre, 1);
        var hadJelly = GoalReporter.HasJelly(cells, hit);
        if (hadJelly) GoalReporter.SpreadJelly(cells, hit);
        PowerUpTrial.HitCells(cells, bomb, hit, this);
        SpreadAfterStripe54(cells, hadJelly, hit);
        PlaySound(SoundBase.Instance.explosion2, board, impact);
        RemovePair(bomb);
    }

    private void RemovePair(Item bomb)
    {
        GoalReporter.CheckItems(this, bomb);
        Manager.FindMatches();
        bomb.DestroyBehaviour();
        DestroyBehaviour();
    }
}
