using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Shows the result of each group battle once, and pays the reward if the player has helped their group to win.</summary>
public sealed class BattleResultPresenter(MainPageContext page)
{
    public const int WinRewardCoins = 50;

    /// <summary>The key for the number of the last battle whose result was shown.</summary>
    internal const string LastShownBattleIdKey = "Battle_finish";

    /// <summary>
    /// The latest battle result from the server. It is kept when the page is closed, because the player may leave the page before the result is shown.
    /// </summary>
    private static readonly PerWorldValue<(Contest Battle, BattleTotals Totals)?> fetchedResult = new();

    private bool isResultQueued;

    public static bool HasUnseenBattleResult =>
        ContestSaveData.Battle.HasUnseenResult || ContestSaveData.Battle.Status == ContestStatus.Ended && !WasResultShown;

    private bool IsResultWindowOpen => page.Windows.IsOpen(BattleWindows.ResultWindowName);

    private static bool WasResultShown => Store.GetText(LastShownBattleIdKey) == ContestSaveData.Battle.CurrentContestId;

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>
    /// Queues the window with a battle result that was fetched, but not shown, during an earlier visit to the main page. It opens before other automatic
    /// windows.
    /// </summary>
    public void EnqueueUnseenResult()
    {
        if (fetchedResult.Value is var (battle, totals) && IsResultUnseen(battle)) EnqueueResult(battle, totals, page.Windows.EnqueuePriorityWindow);
    }

    /// <summary>Fetches the result of the last battle in which the player took part, if the player hasn't seen it yet.</summary>
    /// <param name="isRequestedByPlayer">True if the player has pressed the icon of the group battle. The result then opens immediately. Otherwise, it opens
    /// after the windows that are already queued.</param>
    public void FetchBattleResult(bool isRequestedByPlayer)
    {
        if (ContestSaveData.Battle.ContestWithUnseenResult is not { } battle
            || !isRequestedByPlayer && (isResultQueued || !ContestSettings.Current.opensByItself)) return;
        ContestSaveData.Battle.FetchContestResult(
            page.Server, this, battle, BattleTotals.CreateFetchRequest(battle, totals => HandleBattleTotals(battle, totals, isRequestedByPlayer)));
    }

    /// <summary>Shows the result of a battle to a player who hasn't won any stars in it.</summary>
    public void ShowResultToNonParticipant(Contest battle, BattleTotals totals)
    {
        var isOver = ContestSaveData.Battle.Status == ContestStatus.Ended && ContestSaveData.Battle.CurrentContest == battle;
        if (isOver && !WasResultShown && !IsResultWindowOpen && !ContestSaveData.Battle.HasUnseenResult && totals != BattleTotals.None)
            page.Windows.Open(GiveRewardAndCreateResultWindow(battle, totals, tookPart: false));
    }

    private static bool IsResultUnseen(Contest battle) => ContestSaveData.Battle.ContestWithUnseenResult == battle;

    private void HandleBattleTotals(Contest battle, BattleTotals totals, bool isRequestedByPlayer)
    {
        // The player has won stars for their group in this battle, so a valid response must contain the group.
        if (totals.OwnTotals == GroupTotals.None) throw new FormatException("it doesn't name the player's group");
        if (!IsResultUnseen(battle)) return;
        // Groups that are too small can't take part. The stored member count may be outdated, so also check the server's count.
        if (myGrpBattle.IsGroupTooSmall && totals.OwnTotals.MemberCount < myGrpBattle.MinGroupMembers) ContestSaveData.Battle.ClearUnseenResult();
        else if (isRequestedByPlayer && !IsResultWindowOpen) page.Windows.Open(GiveRewardAndCreateResultWindow(battle, totals, tookPart: true));
        else
        {
            fetchedResult.Value = (battle, totals);
            EnqueueResult(battle, totals, build => page.Windows.EnqueueWindow(build, canOpenWithIcon: true));
        }
    }

    private void EnqueueResult(Contest battle, BattleTotals totals, Action<Func<Window?>> enqueueWindow)
    {
        isResultQueued = true;
        enqueueWindow(() =>
        {
            isResultQueued = false;
            return IsResultUnseen(battle) ? GiveRewardAndCreateResultWindow(battle, totals, tookPart: true) : null;
        });
    }

    private Window GiveRewardAndCreateResultWindow(Contest battle, BattleTotals totals, bool tookPart)
    {
        var isRewarded = tookPart && totals.CompareScores(ContestMetric.Stars) > 0;
        using (Store.BeginBatch())
        {
            if (tookPart) ContestSaveData.Battle.ClearUnseenResult();
            if (ContestSaveData.Battle.CurrentContest?.Id == battle.Id) Store.Set(LastShownBattleIdKey, $"{battle.Id}");
            // If the player sets the device's clock back, the same battle can end twice. Its reward is paid only once.
            isRewarded = isRewarded && ExactlyOncePayment.AddCoinsOnce($"Battle_paid_{battle.Id}", WinRewardCoins);
            if (isRewarded) Store.Set(PendingRewards.PendingCoinsKey, WinRewardCoins);
            Store.TrySave();
        }
        if (isRewarded) page.Rewards.run_animation_coin_almas_heart();
        return BattleWindows.CreateResultWindow(battle, totals, isRewarded);
    }
}
