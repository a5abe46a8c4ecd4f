using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// Manages a battle between groups or a cup for single players. Fetches this competition from the server, updates its status, and sends the player's scores.
/// </summary>
public sealed class timerToStartBattle(MainPageContext page, ContestSaveData contestData) : Component, IUpdate
{
    private Coroutine? fetchContestCoroutine;
    private bool isContestUpToDate, isContestTimeUp;

    /// <summary>The current competition, or null if there is none. Until the server has responded, this is the stored competition.</summary>
    public Contest? Contest { get; private set; } = contestData.CurrentContest is { IncludesPlayer: true } contest ? contest : null;

    public ContestStatus Status => contestData.Status;

    public long? SecondsUntilStartOrEnd => Contest?.GetStatusAt(DeviceClock.Now) switch
    {
        ContestStatus.NotStarted => DeviceClock.GetSecondsUntil(Contest.StartTime),
        ContestStatus.Running => DeviceClock.GetSecondsUntil(Contest.EndTime),
        _ => null,
    };

    /// <summary>
    /// Called when a competition ends, if the player has won stars in it. The event handler receives the player's scores, and needn't save the store.
    /// </summary>
    public required Action<Contest, int[]> OnContestEnded { private get; init; }

    /// <summary>Raised after each update of the competition's status, even if the status is the same as before.</summary>
    public Signal ContestStatusUpdated { get; } = new();

    /// <summary>Raised when the server has received a higher score. Passes the kind of score and the increase.</summary>
    public Signal<(ContestMetric Metric, int Amount)> ScoreGainSent { get; } = new();

    /// <summary>Fetches the current competition in the background. The player isn't waiting for it, so a failure is only logged.</summary>
    public void FetchContest() => FetchContest(onFetched: null);

    public void RunWhenContestIsUpToDate(Action action)
    {
        if (isContestUpToDate && Contest?.GetStatusAt(DeviceClock.Now) == Status && Status != ContestStatus.Ended) action();
        else FetchContest(action);
    }

    /// <summary>Updates the status of the stored competition without fetching it. Used when the server no longer sends this competition.</summary>
    public void UpdateContestStatus()
    {
        page.Server.start_getCurrTime_just();
        if (contestData.CurrentContest is { } contest) onClick_timer_Start(contest);
    }

    /// <summary>
    /// Discards the battle. Called when the player has left the group or joined another one, because the battle belongs to the previous group.
    /// </summary>
    public void ClearContest()
    {
        page.Server.CancelRequest(this);
        Contest = null;
    }

    void IUpdate.Update()
    {
        if (!isContestUpToDate || Contest == null) return;
        if (Status == ContestStatus.NotStarted && DeviceClock.Now >= Contest.StartTime)
        {
            page.Server.start_getCurrTime_just();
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
        page.Server.start_getCurrTime_just();
        page.Server.SendRequest(new(contestData.FetchEndpoint)
        {
            CancellationKey = this,
            HidesErrorMessage = true,
            ShowsWaitIndicator = onFetched != null,
            RecordsReceived = records =>
            {
                foreach (var contest in records.ParseValidRecords(contestData.ParseContest)) set_myGrpBattle(contest);
                onFetched?.Invoke();
            },
            Failed = onFetched == null ? null : () => ServerMessages.ShowNoNetworkWindow(page),
        });
    }

    private void set_myGrpBattle(Contest contest)
    {
        if (contestData.SuspendedContest is { IncludesPlayer: true } suspendedContest && ContestClock.Now >= suspendedContest.StartTime)
        {
            SwitchToContest(suspendedContest);
            contestData.ResumeSuspendedContest();
        }
        SwitchToContest(contest);
        Contest = contest;
        isContestUpToDate = true;
        onClick_timer_Start(contest);
    }

    private void SwitchToContest(Contest contest)
    {
        if (contestData.CurrentContestId != $"{contest.Id}") FinishContest(contestData.CurrentContest);
        contestData.SaveCurrentContest(contest);
    }

    private void onClick_timer_Start(Contest contest)
    {
        contestData.UpdateContestStatus(contest, ContestClock.Now);
        isContestTimeUp = false;
        if (Status == ContestStatus.Running) startupdateUserInGrpBattle(contest);
        else FinishContest(contest);
        World.Current.Store.TrySave();
        ContestStatusUpdated.Raise();
    }

    private void FinishContest(Contest? contest)
    {
        var counts = contestData.PlayerScoresByMetric;
        var status = counts.Any(static count => count > 0) ? contest?.GetStatusAt(ContestClock.Now) : null;
        // Only stars decide a competition. A player without stars gets no reward, so their result isn't stored.
        if (status == ContestStatus.Ended && counts[0] > 0) OnContestEnded(contest!, counts);
        else if (status == ContestStatus.NotStarted) contestData.SuspendContest(contest!);
        contestData.ResetScores();
    }

    private void startupdateUserInGrpBattle(Contest contest)
    {
        if (contestData.UnsentScoreGain is not { } gain) return;
        var counts = contestData.PlayerScoresByMetric;
        page.Server.SendRequest(contestData.CreateScoreUploadRequest(contest, counts) with
        {
            CancellationKey = contestData,
            ResponseReceived = _ =>
            {
                if (Contest?.Id != contest.Id || Status != ContestStatus.Running) return;
                contestData.SaveSentScores(counts);
                ScoreGainSent.Raise(gain);
            },
        });
    }
}
