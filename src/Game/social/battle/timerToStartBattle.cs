using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Follows a battle or a maker's cup: fetches it, decides by the clock how it stands, and sends the counts.</summary>
public sealed class timerToStartBattle(Page page, RaceBook book) : Component, IUpdate
{
    private Routine? fetching;
    private bool isFresh, hasRunOut;

    /// <summary>Until the server has answered, the one of the last visit.</summary>
    public Race? Race { get; private set; } = book.InHand is { IsPlayers: true } race ? race : null;

    public RaceStatus Status => book.Status;

    /// <summary>To the start or to the end; null when there is nothing to wait for.</summary>
    public long? Remaining => Race?.StatusAt(DeviceClock.Now) switch
    {
        RaceStatus.NotStarted => DeviceClock.Until(Race.Start),
        RaceStatus.Running => DeviceClock.Until(Race.End),
        _ => null,
    };

    /// <summary>A race is over in which the player has these counts. They are about to be cleared, in the same save.</summary>
    public required Action<Race, int[]> Closing { private get; init; }

    /// <summary>The status has been decided anew.</summary>
    public Signal Decided { get; } = new();

    /// <summary>The server has taken a count that has grown by so much.</summary>
    public Signal<(Metric Metric, int Amount)> Grown { get; } = new();

    /// <summary>Asks which race there is. Nobody waits for it, so a failure is only logged.</summary>
    public void Fetch() => Fetch(then: null);

    /// <summary>Goes on at once with a race that is known to be in force; else asks first.</summary>
    public void WhenKnown(Action then)
    {
        if (isFresh && Race?.StatusAt(DeviceClock.Now) == Status && Status != RaceStatus.Ended) then();
        else Fetch(then);
    }

    /// <summary>Goes by the clock alone, where the server names no race any more.</summary>
    public void Decide()
    {
        page.Server.start_getCurrTime_just();
        if (book.InHand is { } race) onClick_timer_Start(race);
    }

    /// <summary>The race in hand is another group's now.</summary>
    public void Forget()
    {
        page.Server.Drop(this);
        Race = null;
    }

    void IUpdate.Update()
    {
        if (!isFresh || Race == null) return;
        if (Status == RaceStatus.NotStarted && DeviceClock.Now >= Race.Start)
        {
            page.Server.start_getCurrTime_just();
            set_myGrpBattle(Race);
        }
        else if (Status == RaceStatus.Running && DeviceClock.Now >= Race.End && !hasRunOut)
        {
            // That it has ended is decided with the server's next word.
            hasRunOut = true;
            Fetch();
        }
    }

    private void Fetch(Action? then)
    {
        Stop(fetching);
        fetching = Run(displayMyGrpBattle(then));
    }

    private IEnumerator displayMyGrpBattle(Action? then)
    {
        if (then == null) yield return Wait.Seconds(0.2f);
        page.Server.start_getCurrTime_just();
        page.Server.Ask(new(book.Fetch)
        {
            For = this,
            Quiet = true,
            Waits = then != null,
            Listed = records =>
            {
                foreach (var race in records.Readable(book.Read)) set_myGrpBattle(race);
                then?.Invoke();
            },
            Failed = then == null ? null : () => ServerWords.ShowNoNetwork(page),
        });
    }

    private void set_myGrpBattle(Race race)
    {
        if (book.Aside is { IsPlayers: true } aside && ContestClock.Now >= aside.Start)
        {
            TurnTo(aside);
            book.TakeBack();
        }
        TurnTo(race);
        Race = race;
        isFresh = true;
        onClick_timer_Start(race);
    }

    private void TurnTo(Race race)
    {
        if (book.IdInHand != $"{race.Id}") Close(book.InHand);
        book.Hold(race);
    }

    private void onClick_timer_Start(Race race)
    {
        book.SetStatus(race, ContestClock.Now);
        hasRunOut = false;
        if (Status == RaceStatus.Running) startupdateUserInGrpBattle(race);
        else Close(race);
        World.Current.Store.TrySave();
        Decided.Raise();
    }

    private void Close(Race? race)
    {
        var counts = book.Counts;
        var status = counts.Any(static count => count > 0) ? race?.StatusAt(ContestClock.Now) : null;
        // Only stars decide a race, so without any there is nothing to hear of its end.
        if (status == RaceStatus.Ended && counts[0] > 0) Closing(race!, counts);
        else if (status == RaceStatus.NotStarted) book.SetAside(race!);
        book.Rest_metrix();
    }

    private void startupdateUserInGrpBattle(Race race)
    {
        if (book.Growth is not { } growth) return;
        var counts = book.Counts;
        page.Server.Ask(book.Upload(race, counts) with
        {
            For = book,
            Answered = _ =>
            {
                if (Race?.Id != race.Id || Status != RaceStatus.Running) return;
                book.MarkSent(counts);
                Grown.Raise(growth);
            },
        });
    }
}
