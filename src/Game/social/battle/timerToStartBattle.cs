using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Manages a battle between groups or a cup for single players. Fetches this competition from the server, updates its status, and sends the player's scores.
/// </summary>
public sealed class timerToStartBattle(MainPageController page, ContestRepository contestRepository) : Component, IUpdate
{
    private Coroutine? fetchContestCoroutine;

    /// <summary>The latest request that was sent because the player wants to open a window. Null if there was none.</summary>
    private Coroutine? requestFromPlayer;

    private bool isContestUpToDate, isContestTimeUp;

    /// <summary>The current competition, or null if there is none. Until the server has responded, this is the stored competition.</summary>
    public Contest? Contest { get; private set; } = contestRepository.CurrentContest is { IncludesPlayer: true } contest ? contest : null;

    public ContestStatus Status => contestRepository.Status;

    public long? SecondsUntilStartOrEnd => Contest?.GetStatusAt(DeviceClock.Now) switch
    {
        ContestStatus.NotStarted => DeviceClock.GetSecondsUntil(Contest.StartTime),
        ContestStatus.Running => DeviceClock.GetSecondsUntil(Contest.EndTime),
        _ => null,
    };

    /// <summary>Called with the player's scores when a competition ends, if the player has won stars. This class saves the storage after the call.</summary>
    public required Action<Contest, int[]> OnContestEnded { private get; init; }

    /// <summary>Raised after each update of the competition's status, even if the status is the same as before.</summary>
    public Signal ContestStatusUpdated { get; } = new();

    /// <summary>Raised when the server has received a higher score. Passes the kind of score and the increase.</summary>
    public Signal<(ContestMetric Metric, int Amount)> ScoreGainSent { get; } = new();

    /// <summary>Fetches the current competition in the background. The player isn't waiting for it, so a failure is only logged.</summary>
    public void FetchContest()
    {
        // If the player is already waiting for the same data, a second request would cancel the first one, and the player's window wouldn't open.
        if (requestFromPlayer is not { IsDone: false }) FetchContest(onFetched: null);
    }

    public void RunWhenContestIsUpToDate(Action action)
    {
        if (isContestUpToDate && Contest?.GetStatusAt(DeviceClock.Now) == Status && Status != ContestStatus.Ended) action();
        else FetchContest(action);
    }

    /// <summary>Checks whether the stored competition has started or ended, and updates its status. Doesn't fetch a new competition from the server.</summary>
    public void UpdateContestStatus()
    {
        page.ServerClient.start_getCurrTime_just();
        if (contestRepository.CurrentContest is { } contest) onClick_timer_Start(contest);
    }

    /// <summary>
    /// Discards the battle. Called when the player has left the group or joined another one, because the battle belongs to the previous group.
    /// </summary>
    public void ClearContest()
    {
        page.ServerClient.CancelRequest(this);
        Contest = null;
    }

    void IUpdate.Update()
    {
        if (!isContestUpToDate || Contest == null) return;
        if (Status == ContestStatus.NotStarted && DeviceClock.Now >= Contest.StartTime)
        {
            page.ServerClient.start_getCurrTime_just();
            set_myGrpBattle(Contest);
        }
        else if (Status == ContestStatus.Running && DeviceClock.Now >= Contest.EndTime && !isContestTimeUp)
        {
            // The time is up, but only the server decides when the competition is over. Ask the server.
            isContestTimeUp = true;
            FetchContest();
        }
    }

    private void FetchContest(Action? onFetched)
    {
        StopCoroutine(fetchContestCoroutine);
        fetchContestCoroutine = RunCoroutine(FetchContestAfterDelay(onFetched));
    }

    private IEnumerator FetchContestAfterDelay(Action? onFetched)
    {
        if (onFetched == null) yield return Wait.Seconds(0.2f);
        page.ServerClient.start_getCurrTime_just();
        var request = page.ServerClient.SendRequest(new(contestRepository.FetchEndpoint)
        {
            CancellationKey = this,
            HidesErrorMessage = true,
            ShowsWaitIndicator = onFetched != null,
            RecordsReceived = records =>
            {
                foreach (var contest in records.ParseValidRecords(contestRepository.ParseContest)) set_myGrpBattle(contest);
                onFetched?.Invoke();
            },
            Failed = onFetched == null ? null : () => ServerConnectionNotices.ShowNoNetworkWindow(page),
        });
        if (onFetched != null) requestFromPlayer = request;
    }

    private void set_myGrpBattle(Contest contest)
    {
        if (contestRepository.PausedContest is { IncludesPlayer: true } pausedContest && ContestClock.Now >= pausedContest.StartTime)
        {
            SwitchToContest(pausedContest);
            contestRepository.RestorePausedContestScores();
        }
        SwitchToContest(contest);
        Contest = contest;
        isContestUpToDate = true;
        onClick_timer_Start(contest);
    }

    private void SwitchToContest(Contest contest)
    {
        if (contestRepository.CurrentContestId != $"{contest.Id}") FinishContest(contestRepository.CurrentContest);
        contestRepository.SaveCurrentContest(contest);
    }

    private void onClick_timer_Start(Contest contest)
    {
        contestRepository.SaveContestStatus(contest, ContestClock.Now);
        isContestTimeUp = false;
        if (Status == ContestStatus.Running) startupdateUserInGrpBattle(contest);
        else FinishContest(contest);
        World.Current.Storage.TrySave();
        ContestStatusUpdated.Raise();
    }

    private void FinishContest(Contest? contest)
    {
        var counts = contestRepository.PlayerScoresByMetric;
        var status = counts.Any(static count => count > 0) ? contest?.GetStatusAt(ContestClock.Now) : null;
        // The first count is the number of stars. A player without stars gets no reward, so their result isn't stored.
        if (status == ContestStatus.Ended && counts[0] > 0) OnContestEnded(contest!, counts);
        else if (status == ContestStatus.NotStarted) contestRepository.SavePausedContest(contest!);
        contestRepository.ResetScores();
    }

    private void startupdateUserInGrpBattle(Contest contest)
    {
        if (contestRepository.UnsentScoreGain is not { } gain) return;
        var counts = contestRepository.PlayerScoresByMetric;
        page.ServerClient.SendRequest(contestRepository.CreateScoreUploadRequest(contest, counts) with
        {
            CancellationKey = contestRepository,
            ResponseReceived = _ =>
            {
                if (Contest?.Id != contest.Id || Status != ContestStatus.Running) return;
                contestRepository.SaveSentScores(counts);
                ScoreGainSent.Raise(gain);
            },
        });
    }
}
