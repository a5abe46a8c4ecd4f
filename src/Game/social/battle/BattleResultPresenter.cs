using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Shows the result of each group battle once, and pays the reward if the player has helped their group to win.</summary>
public sealed class BattleResultPresenter(MainPageController page)
{
    public const int WinRewardCoins = 50;

    internal const string LastShownBattleIdKey = "Battle_finish";

    /// <summary>
    /// The latest battle result that was put into the queue of windows. The result is kept when the page is closed, because the player may leave the page
    /// before the result is shown.
    /// </summary>
    private static readonly PerWorldValue<(Contest Battle, BattleScores Totals)?> fetchedResult = new();

    private bool isResultQueued;

    public static bool HasUnseenBattleResult =>
        ContestRepository.Battle.HasUnseenResult || ContestRepository.Battle.Status == ContestStatus.Ended && !WasResultShown;

    private bool IsResultWindowOpen => page.Windows.IsOpen(BattleWindows.ResultWindowName);

    private static bool WasResultShown => Storage.GetText(LastShownBattleIdKey) == ContestRepository.Battle.CurrentContestId;

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>
    /// Queues the window with a battle result that was fetched, but not shown, during an earlier visit to the main page. It opens before other automatic
    /// windows.
    /// </summary>
    public void EnqueueUnseenResult()
    {
        if (fetchedResult.Value is var (battle, scores) && IsResultUnseen(battle)) EnqueueResult(battle, scores, page.Windows.EnqueuePriorityWindow);
    }

    /// <summary>Fetches the result of the last battle in which the player took part, if the player hasn't seen it yet.</summary>
    /// <param name="isRequestedByPlayer">True if the player has pressed the icon of the group battle. The result then opens immediately. Otherwise, it opens
    /// after the windows that are already queued.</param>
    public void FetchBattleResult(bool isRequestedByPlayer)
    {
        if (ContestRepository.Battle.ContestWithUnseenResult is not { } battle
            || !isRequestedByPlayer && (isResultQueued || !ContestSettings.Current.opensByItself)) return;
        ContestRepository.Battle.FetchContestResult(
            page.ServerClient, this, battle, BattleScores.CreateFetchRequest(battle, scores => OpenOrEnqueueResult(battle, scores, isRequestedByPlayer)));
    }

    /// <summary>Shows the result of a battle to a player who hasn't won any stars in it.</summary>
    public void ShowResultToNonParticipant(Contest battle, BattleScores scores)
    {
        var isOver = ContestRepository.Battle.Status == ContestStatus.Ended && ContestRepository.Battle.CurrentContest == battle;
        if (isOver && !WasResultShown && !IsResultWindowOpen && !ContestRepository.Battle.HasUnseenResult && scores != BattleScores.None)
            page.Windows.Open(GiveRewardAndCreateResultWindow(battle, scores, tookPart: false));
    }

    private static bool IsResultUnseen(Contest battle) => ContestRepository.Battle.ContestWithUnseenResult == battle;

    private void OpenOrEnqueueResult(Contest battle, BattleScores scores, bool isRequestedByPlayer)
    {
        // The player has won stars for their group in this battle, so a valid response must contain the group.
        if (scores.OwnGroupScores == GroupScores.None) throw new FormatException("it doesn't name the player's group");
        if (!IsResultUnseen(battle)) return;
        // Groups that are too small can't take part. The stored member count may be outdated, so also check the server's count.
        if (myGrpBattle.IsGroupTooSmall && scores.OwnGroupScores.MemberCount < myGrpBattle.MinGroupMembers) ContestRepository.Battle.ClearUnseenResult();
        else if (isRequestedByPlayer && !IsResultWindowOpen) page.Windows.Open(GiveRewardAndCreateResultWindow(battle, scores, tookPart: true));
        else
        {
            fetchedResult.Value = (battle, scores);
            EnqueueResult(battle, scores, build => page.Windows.EnqueueWindow(build, canOpenWithIcon: true));
        }
    }

    private void EnqueueResult(Contest battle, BattleScores scores, Action<Func<Window?>> enqueueWindow)
    {
        isResultQueued = true;
        enqueueWindow(() =>
        {
            isResultQueued = false;
            return IsResultUnseen(battle) ? GiveRewardAndCreateResultWindow(battle, scores, tookPart: true) : null;
        });
    }

    private Window GiveRewardAndCreateResultWindow(Contest battle, BattleScores scores, bool tookPart)
    {
        var isRewarded = tookPart && scores.CompareScores(ContestMetric.Stars) > 0;
        using (Storage.BeginBatch())
        {
            if (tookPart) ContestRepository.Battle.ClearUnseenResult();
            if (ContestRepository.Battle.CurrentContest?.Id == battle.Id) Storage.Set(LastShownBattleIdKey, $"{battle.Id}");
            // If the player sets the device's clock back, the same battle can end twice. Its reward is paid only once.
            isRewarded = isRewarded && ExactlyOncePayment.AddCoinsOnce($"Battle_paid_{battle.Id}", WinRewardCoins);
            if (isRewarded) Storage.Set(PendingRewards.PendingCoinsKey, WinRewardCoins);
            Storage.TrySave();
        }
        if (isRewarded) page.Rewards.run_animation_coin_almas_heart();
        return BattleWindows.CreateResultWindow(battle, scores, isRewarded);
    }
}
