using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Follows a battle or a maker's cup: fetches it, decides by the clock how it stands, and sends the counts.</summary>
public sealed class timerToStartBattle(Page page, RaceData book) : Component, IUpdate
{
    private Coroutine? fetchCoroutine;
    private bool isUpToDate, isTimeUp;

    /// <summary>Until the server has answered, the one of the last visit.</summary>
    public Race? Race { get; private set; } = book.CurrentRace is { IsForPlayer: true } race ? race : null;

    public RaceStatus Status => book.Status;

    /// <summary>To the start or to the end; null when there is nothing to wait for.</summary>
    public long? SecondsLeft => Race?.StatusAt(DeviceClock.Now) switch
    {
        RaceStatus.NotStarted => DeviceClock.Until(Race.Start),
        RaceStatus.Running => DeviceClock.Until(Race.End),
        _ => null,
    };

    /// <summary>A race is over in which the player has these counts. They are about to be cleared, in the same save.</summary>
    public required Action<Race, int[]> RaceEnding { private get; init; }

    /// <summary>The status has been decided anew.</summary>
    public Signal StatusUpdated { get; } = new();

    /// <summary>The server has taken a count that has grown by so much.</summary>
    public Signal<(RaceMetric Metric, int Amount)> CountSent { get; } = new();

    /// <summary>Asks which race there is. Nobody waits for it, so a failure is only logged.</summary>
    public void FetchRace() => FetchRace(then: null);

    /// <summary>Goes on at once with a race that is known to be in force; else asks first.</summary>
    public void RunWhenUpToDate(Action then)
    {
        if (isUpToDate && Race?.StatusAt(DeviceClock.Now) == Status && Status != RaceStatus.Ended) then();
        else FetchRace(then);
    }

    /// <summary>Goes by the clock alone, where the server names no race any more.</summary>
    public void UpdateStatusByClock()
    {
        page.Server.start_getCurrTime_just();
        if (book.CurrentRace is { } race) onClick_timer_Start(race);
    }

    /// <summary>The race in hand is another group's now.</summary>
    public void ClearRace()
    {
        page.Server.CancelRequest(this);
        Race = null;
    }

    void IUpdate.Update()
    {
        if (!isUpToDate || Race == null) return;
        if (Status == RaceStatus.NotStarted && DeviceClock.Now >= Race.Start)
        {
            page.Server.start_getCurrTime_just();
            set_myGrpBattle(Race);
        }
        else if (Status == RaceStatus.Running && DeviceClock.Now >= Race.End && !isTimeUp)
        {
            // That it has ended is decided with the server's next word.
            isTimeUp = true;
            FetchRace();
        }
    }

    private void FetchRace(Action? then)
    {
        Stop(fetchCoroutine);
        fetchCoroutine = RunCoroutine(FetchAfterDelay(then));
    }

    private IEnumerator FetchAfterDelay(Action? then)
    {
        if (then == null) yield return Wait.Seconds(0.2f);
        page.Server.start_getCurrTime_just();
        page.Server.SendRequest(new(book.FetchEndpoint)
        {
            ReplacementKey = this,
            HidesFailure = true,
            ShowsWaiting = then != null,
            RecordsReceived = records =>
            {
                foreach (var race in records.ParseValid(book.ParseRace)) set_myGrpBattle(race);
                then?.Invoke();
            },
            Failed = then == null ? null : () => ServerMessages.ShowNoNetwork(page),
        });
    }

    private void set_myGrpBattle(Race race)
    {
        if (book.SuspendedRace is { IsForPlayer: true } aside && ContestClock.Now >= aside.Start)
        {
            SwitchToRace(aside);
            book.ResumeSuspended();
        }
        SwitchToRace(race);
        Race = race;
        isUpToDate = true;
        onClick_timer_Start(race);
    }

    private void SwitchToRace(Race race)
    {
        if (book.CurrentRaceId != $"{race.Id}") CloseRace(book.CurrentRace);
        book.SetCurrentRace(race);
    }

    private void onClick_timer_Start(Race race)
    {
        book.SetStatus(race, ContestClock.Now);
        isTimeUp = false;
        if (Status == RaceStatus.Running) startupdateUserInGrpBattle(race);
        else CloseRace(race);
        World.Current.Store.TrySave();
        StatusUpdated.Raise();
    }

    private void CloseRace(Race? race)
    {
        var counts = book.MetricCounts;
        var status = counts.Any(static count => count > 0) ? race?.StatusAt(ContestClock.Now) : null;
        // Only stars decide a race, so without any there is nothing to hear of its end.
        if (status == RaceStatus.Ended && counts[0] > 0) RaceEnding(race!, counts);
        else if (status == RaceStatus.NotStarted) book.Suspend(race!);
        book.ResetCounts();
    }

    private void startupdateUserInGrpBattle(Race race)
    {
        if (book.UnsentGain is not { } growth) return;
        var counts = book.MetricCounts;
        page.Server.SendRequest(book.CreateUploadRequest(race, counts) with
        {
            ReplacementKey = book,
            Answered = _ =>
            {
                if (Race?.Id != race.Id || Status != RaceStatus.Running) return;
                book.SaveSentCounts(counts);
                CountSent.Raise(growth);
            },
        });
    }
}
