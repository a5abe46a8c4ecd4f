using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Tells the end of a battle once, and pays who has helped to win it. The player's part is kept until then, however long they or
/// the server stay away, and whichever battle has begun since.
/// </summary>
public sealed class BattleResultPresenter(Page page)
{
    public const int WinRewardCoins = 50;

    /// <summary>Under which the number of the last battle is stored whose end was told.</summary>
    internal const string LastShownBattleIdKey = "Battle_finish";

    /// <summary>The last end that the server has told. A visit may be too short to hear it.</summary>
    private static readonly PerWorldValue<(Contest Battle, BattleTotals Totals)?> fetchedResult = new();

    private bool isResultQueued;

    /// <summary>There is an end that the player has not heard of.</summary>
    public static bool HasUnseenBattleResult => ContestSaveData.Battle.HasUnreportedContest || ContestSaveData.Battle.Status == ContestStatus.Ended && !WasResultShown;

    /// <summary>One end at a time: another waits for its turn.</summary>
    private bool IsResultWindowOpen => page.Windows.IsOpen(BattleWindows.ResultWindowName);

    private static bool WasResultShown => Store.GetText(LastShownBattleIdKey) == ContestSaveData.Battle.CurrentContestId;

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>What an earlier visit has learnt needn't be asked again, and comes first.</summary>
    public void EnqueueUnreportedResult()
    {
        if (fetchedResult.Value is var (battle, totals) && IsResultUnreported(battle)) EnqueueResult(battle, totals, page.Windows.EnqueueOverdueWindow);
    }

    /// <summary>Asks how the battle that is remembered has ended.</summary>
    /// <param name="isRequestedByPlayer">The player has come for it; else the window waits its turn.</param>
    public void FetchBattleResult(bool isRequestedByPlayer)
    {
        if (ContestSaveData.Battle.UnreportedContest is not { } battle || !isRequestedByPlayer && (isResultQueued || !ContestSettings.Current.opensByItself)) return;
        ContestSaveData.Battle.FetchContestResult(page.Server, this, battle, BattleTotals.CreateFetchRequest(battle, totals => HandleBattleTotals(battle, totals, isRequestedByPlayer)));
    }

    /// <summary>For who has only watched: the totals of the battle in hand are on the screen.</summary>
    public void ShowResultToNonParticipant(Contest battle, BattleTotals totals)
    {
        var isOver = ContestSaveData.Battle.Status == ContestStatus.Ended && ContestSaveData.Battle.CurrentContest == battle;
        if (isOver && !WasResultShown && !IsResultWindowOpen && !ContestSaveData.Battle.HasUnreportedContest && totals != BattleTotals.None) page.Windows.Open(PayRewardAndCreateResultWindow(battle, totals, tookPart: false));
    }

    private static bool IsResultUnreported(Contest battle) => ContestSaveData.Battle.UnreportedContest == battle;

    private void HandleBattleTotals(Contest battle, BattleTotals totals, bool isRequestedByPlayer)
    {
        // The player's stars have just gone up, so a true result has their group.
        if (totals.OwnTotals == GroupTotals.None) throw new FormatException("it doesn't name the player's group");
        if (!IsResultUnreported(battle)) return;
        // The device's count of the members may be an old one.
        if (myGrpBattle.IsGroupTooSmall && totals.OwnTotals.MemberCount < myGrpBattle.MinGroupMembers) ContestSaveData.Battle.ClearUnreportedContest();
        else if (isRequestedByPlayer && !IsResultWindowOpen) page.Windows.Open(PayRewardAndCreateResultWindow(battle, totals, tookPart: true));
        else
        {
            fetchedResult.Value = (battle, totals);
            EnqueueResult(battle, totals, build => page.Windows.EnqueueWindow(build, hasIcon: true));
        }
    }

    private void EnqueueResult(Contest battle, BattleTotals totals, Action<Func<Window?>> enqueueWindow)
    {
        isResultQueued = true;
        enqueueWindow(() =>
        {
            isResultQueued = false;
            return IsResultUnreported(battle) ? PayRewardAndCreateResultWindow(battle, totals, tookPart: true) : null;
        });
    }

    private Window PayRewardAndCreateResultWindow(Contest battle, BattleTotals totals, bool tookPart)
    {
        var isRewarded = tookPart && totals.GetLeadSign(ContestMetric.Stars) > 0;
        using (Store.BeginBatch())
        {
            if (tookPart) ContestSaveData.Battle.ClearUnreportedContest();
            if (ContestSaveData.Battle.CurrentContest?.Id == battle.Id) Store.Set(LastShownBattleIdKey, $"{battle.Id}");
            // A clock that is set back brings a battle back, but not its prize.
            isRewarded = isRewarded && BalancePayment.AddCoinsOnce($"Battle_paid_{battle.Id}", WinRewardCoins);
            if (isRewarded) Store.Set(PendingRewards.PendingCoinsKey, WinRewardCoins);
            Store.TrySave();
        }
        if (isRewarded) page.Rewards.run_animation_coin_almas_heart();
        return BattleWindows.CreateResultWindow(battle, totals, isRewarded);
    }
}
