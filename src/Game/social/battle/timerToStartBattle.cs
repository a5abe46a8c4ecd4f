using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Follows a battle or a maker's cup: fetches it, decides by the clock how it stands, and sends the counts.</summary>
public sealed class timerToStartBattle(Page page, ContestSaveData contestData) : Component, IUpdate
{
    private Coroutine? fetchContestCoroutine;
    private bool isContestUpToDate, isContestTimeUp;

    /// <summary>Until the server has answered, the one of the last visit.</summary>
    public Contest? Contest { get; private set; } = contestData.CurrentContest is { IsForPlayer: true } contest ? contest : null;

    public ContestStatus Status => contestData.Status;

    /// <summary>To the start or to the end; null when there is nothing to wait for.</summary>
    public long? SecondsUntilStartOrEnd => Contest?.GetStatusAt(DeviceClock.Now) switch
    {
        ContestStatus.NotStarted => DeviceClock.GetSecondsUntil(Contest.StartTime),
        ContestStatus.Running => DeviceClock.GetSecondsUntil(Contest.EndTime),
        _ => null,
    };

    /// <summary>A race is over in which the player has these counts. They are about to be cleared, in the same save.</summary>
    public required Action<Contest, int[]> OnContestEnded { private get; init; }

    /// <summary>The status has been decided anew.</summary>
    public Signal ContestStatusUpdated { get; } = new();

    /// <summary>The server has taken a count that has grown by so much.</summary>
    public Signal<(ContestMetric Metric, int Amount)> MetricGainSent { get; } = new();

    /// <summary>Asks which race there is. Nobody waits for it, so a failure is only logged.</summary>
    public void FetchContest() => FetchContest(onFetched: null);

    /// <summary>Goes on at once with a race that is known to be in force; else asks first.</summary>
    public void RunWhenContestIsUpToDate(Action action)
    {
        if (isContestUpToDate && Contest?.GetStatusAt(DeviceClock.Now) == Status && Status != ContestStatus.Ended) action();
        else FetchContest(action);
    }

    /// <summary>Goes by the clock alone, where the server names no race any more.</summary>
    public void UpdateContestStatus()
    {
        page.Server.start_getCurrTime_just();
        if (contestData.CurrentContest is { } contest) onClick_timer_Start(contest);
    }

    /// <summary>The race in hand is another group's now.</summary>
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
            // That it has ended is decided with the server's next word.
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
            ReplacementKey = this,
            HidesFailure = true,
            ShowsWaitIndicator = onFetched != null,
            RecordsReceived = records =>
            {
                foreach (var contest in records.ParseValidRecords(contestData.ParseContest)) set_myGrpBattle(contest);
                onFetched?.Invoke();
            },
            Failed = onFetched == null ? null : () => ServerMessages.ShowNoNetwork(page),
        });
    }

    private void set_myGrpBattle(Contest contest)
    {
        if (contestData.SuspendedContest is { IsForPlayer: true } suspendedContest && ContestClock.Now >= suspendedContest.StartTime)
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
        var counts = contestData.PlayerCountsByMetric;
        var status = counts.Any(static count => count > 0) ? contest?.GetStatusAt(ContestClock.Now) : null;
        // Only stars decide a race, so without any there is nothing to hear of its end.
        if (status == ContestStatus.Ended && counts[0] > 0) OnContestEnded(contest!, counts);
        else if (status == ContestStatus.NotStarted) contestData.SuspendContest(contest!);
        contestData.ResetMetricCounts();
    }

    private void startupdateUserInGrpBattle(Contest contest)
    {
        if (contestData.UnsentMetricGain is not { } gain) return;
        var counts = contestData.PlayerCountsByMetric;
        page.Server.SendRequest(contestData.CreateUploadRequest(contest, counts) with
        {
            ReplacementKey = contestData,
            ResponseReceived = _ =>
            {
                if (Contest?.Id != contest.Id || Status != ContestStatus.Running) return;
                contestData.SaveSentCounts(counts);
                MetricGainSent.Raise(gain);
            },
        });
    }
}
