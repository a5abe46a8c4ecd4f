using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the end of a battle once, and pays who has helped to win it. The player's part is kept until then, however long they or
/// the server stay away, and whichever battle has begun since.
/// </summary>
public sealed class BattleVerdict(Page page)
{
    public const int Reward = 50;

    /// <summary>Under which the number of the last battle is stored whose end was told.</summary>
    internal const string ToldKey = "Battle_finish";

    /// <summary>The last end that the server has told. A visit may be too short to hear it.</summary>
    private static readonly WorldLocal<(Race Battle, BattleTotals Totals)?> known = new();

    private bool isAnnounced;

    /// <summary>There is an end that the player has not heard of.</summary>
    public static bool IsWaiting => RaceBook.Battle.OwesAny || RaceBook.Battle.Status == RaceStatus.Ended && !IsTold;

    /// <summary>One end at a time: another waits for its turn.</summary>
    private bool IsTelling => page.Windows.IsOpen(BattleWindows.FinishName);

    private static bool IsTold => Store.Text(ToldKey) == RaceBook.Battle.IdInHand;

    private static Store Store => World.Current.Store;

    /// <summary>What an earlier visit has learnt needn't be asked again, and comes first.</summary>
    public void CatchUp()
    {
        if (known.Value is var (battle, totals) && IsOwed(battle)) Announce(battle, totals, page.Windows.AnnounceOverdue);
    }

    /// <summary>Asks how the battle that is remembered has ended.</summary>
    /// <param name="asked">The player has come for it; else the window waits its turn.</param>
    public void Claim(bool asked)
    {
        if (RaceBook.Battle.Owed is not { } battle || !asked && (isAnnounced || !ContestSettings.Current.opensByItself)) return;
        RaceBook.Battle.AskEnd(page.Server, this, battle, BattleTotals.Ask(battle, totals => Tell(battle, totals, asked)));
    }

    /// <summary>For who has only watched: the totals of the battle in hand are on the screen.</summary>
    public void Witness(Race battle, BattleTotals totals)
    {
        var isOver = RaceBook.Battle.Status == RaceStatus.Ended && RaceBook.Battle.InHand == battle;
        if (isOver && !IsTold && !IsTelling && !RaceBook.Battle.OwesAny && totals != BattleTotals.None) page.Windows.Open(Settle(battle, totals, tookPart: false));
    }

    private static bool IsOwed(Race battle) => RaceBook.Battle.Owed == battle;

    private void Tell(Race battle, BattleTotals totals, bool asked)
    {
        // The player's stars have just gone up, so a true result has their group.
        if (totals.Own == GroupTotals.None) throw new FormatException("it doesn't name the player's group");
        if (!IsOwed(battle)) return;
        // The device's count of the members may be an old one.
        if (myGrpBattle.IsGroupTooSmall && totals.Own.Members < myGrpBattle.FewestMembers) RaceBook.Battle.OweNothing();
        else if (asked && !IsTelling) page.Windows.Open(Settle(battle, totals, tookPart: true));
        else
        {
            known.Value = (battle, totals);
            Announce(battle, totals, build => page.Windows.Announce(build, hasIcon: true));
        }
    }

    private void Announce(Race battle, BattleTotals totals, Action<Func<Window?>> announce)
    {
        isAnnounced = true;
        announce(() =>
        {
            isAnnounced = false;
            return IsOwed(battle) ? Settle(battle, totals, tookPart: true) : null;
        });
    }

    private Window Settle(Race battle, BattleTotals totals, bool tookPart)
    {
        var pays = tookPart && totals.Lead(Metric.Stars) > 0;
        using (Store.Batch())
        {
            if (tookPart) RaceBook.Battle.OweNothing();
            if (RaceBook.Battle.InHand?.Id == battle.Id) Store.Set(ToldKey, $"{battle.Id}");
            // A clock that is set back brings a battle back, but not its prize.
            pays = pays && Payment.Once($"Battle_paid_{battle.Id}", Reward);
            if (pays) Store.Set(PendingRewards.Coins, Reward);
            Store.TrySave();
        }
        if (pays) page.Rewards.run_animation_coin_almas_heart();
        return BattleWindows.Finish(battle, totals, pays);
    }
}
