using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// What the device keeps of one kind of race: the one in hand, its status, and the player's counts. The battle and the maker's cup
/// differ only in their keys and addresses. Whoever changes something saves.
/// </summary>
/// <param name="name">Stands in the keys.</param>
/// <param name="ending">Follows the names of the counts.</param>
public sealed class RaceData(string name, string ending, Endpoint fetch, Endpoint upload, Func<ServerRecord, Race> read)
{
    public static readonly RaceData Battle = new("Battle", "", Endpoints.myGrpBattle_, Endpoints.updateUserInGrpBattle, Race.ParseBattle);
    public static readonly RaceData MakersCup = new("TVK", "_TVK", Endpoints.myTVKcup_, Endpoints.updateUserInTVKcup, Race.ParseCup);

    private const string SentSuffix = "_updateServer", SuspendedSuffix = "_aside";

    private readonly string currentIdKey = $"id_{name}_curr", currentRaceKey = $"record_{name}_curr", statusKey = PlayerRequestValues.RaceStatusKey(name);
    private readonly string suspendedRaceKey = $"record_{name}_aside", unreportedRaceKey = $"{name}_owed", unreportedStarsKey = $"{name}_owed_stars";

    private static Store Store => World.Current.Store;

    public Endpoint FetchEndpoint => fetch;

    /// <summary>The last that the server has named.</summary>
    public Race? CurrentRace => Race.Load(currentRaceKey);

    /// <summary>One in which the player had gathered something when the clock was set back to before its start.</summary>
    public Race? SuspendedRace => Race.Load(suspendedRaceKey);

    /// <summary>One that is over, and whose end is still to be told: the player has won stars in it.</summary>
    public Race? UnreportedRace => Race.Load(unreportedRaceKey);

    public bool HasUnreported => Store.Has(unreportedRaceKey);

    public string CurrentRaceId => Store.Text(currentIdKey);

    public RaceStatus Status => (RaceStatus)Store.Int(statusKey);

    /// <summary>The player's totals, in the order of <see cref="RaceMetric.All"/>.</summary>
    public int[] MetricCounts => Array.ConvertAll(RaceMetric.All, metric => Store.Int(CountKey(metric)));

    /// <summary>The first count that is above what the server has, and by how much.</summary>
    public (RaceMetric Metric, int Amount)? UnsentGain => RaceMetric.All
        .Select(metric => (metric, Amount: Store.Int(CountKey(metric)) - Store.Int(CountKey(metric) + SentSuffix)))
        .Where(static growth => growth.Amount > 0)
        .Cast<(RaceMetric, int)?>()
        .FirstOrDefault();

    public Race ParseRace(ServerRecord record) => read(record);

    /// <summary>Everything counts when it is won, for the race that runs then.</summary>
    public void AddIfRunning(RaceMetric metric, int amount)
    {
        if (CurrentRace is { IsForPlayer: true } race && race.StatusAt(DeviceClock.Now) == RaceStatus.Running) AddToCount(metric, amount);
    }

    public void Suspend(Race race)
    {
        race.SaveAs(suspendedRaceKey);
        foreach (var metric in RaceMetric.All) Store.Set(CountKey(metric) + SuspendedSuffix, Store.Int(CountKey(metric)));
    }

    /// <summary>The race that was set aside is in hand again, and gets its counts back.</summary>
    public void ResumeSuspended()
    {
        Store.Delete(suspendedRaceKey);
        foreach (var metric in RaceMetric.All)
        {
            AddToCount(metric, Store.Int(CountKey(metric) + SuspendedSuffix));
            Store.Delete(CountKey(metric) + SuspendedSuffix);
        }
    }

    public void SetUnreported(Race race, int[] counts)
    {
        race.SaveAs(unreportedRaceKey);
        Store.Set(unreportedStarsKey, counts[0]);
    }

    public void ClearUnreported()
    {
        Store.Delete(unreportedRaceKey);
        Store.Delete(unreportedStarsKey);
    }

    /// <summary>
    /// Asks how the race that is owed has ended. Its last stars go first, since they may decide it. A server that takes no more for that
    /// race, or has forgotten it, is not asked again.
    /// </summary>
    public void FetchResult(group_mgr server, object asker, Race race, ServerRequest end)
    {
        server.SendRequest(CreateUploadRequest(race, [Store.Int(unreportedStarsKey), 0, 0]) with { ReplacementKey = asker, Answered = _ => Ask(), ErrorReceived = error => IfFinal(error, Ask) });

        void Ask() => server.SendRequest(end with { ReplacementKey = asker, HidesFailure = true, ErrorReceived = error => IfFinal(error, ClearUnreported) });

        static void IfFinal(ApiError error, Action then)
        {
            if (error.HttpStatus is 404 or 410) then();
        }
    }

    public void SetCurrentRace(Race race)
    {
        Store.Set(currentIdKey, $"{race.Id}");
        race.SaveAs(currentRaceKey);
    }

    /// <summary>With the countdown that belongs to it.</summary>
    public void SetStatus(Race race, long now)
    {
        var status = race.StatusAt(now);
        Store.Set(statusKey, (int)status);
        Store.Set($"timer_on_ToStart{name}", status == RaceStatus.Ended ? 0 : 1);
        if (status == RaceStatus.Ended) return;
        DeviceClock.StoreTime($"start_Time_ToStart{name}", now);
        DeviceClock.StoreTime($"end_Time_ToStart{name}", status == RaceStatus.Running ? race.End : race.Start);
    }

    public void ResetCounts()
    {
        foreach (var metric in RaceMetric.All)
        {
            Store.Set(CountKey(metric), 0);
            Store.Set(CountKey(metric) + SentSuffix, 0);
        }
    }

    /// <summary>The counts are totals, so they may be sent twice.</summary>
    public ServerRequest CreateUploadRequest(Race race, int[] counts) =>
        new(upload, [($"id_{name}", race.Id), .. RaceMetric.All.Zip(counts, (metric, count) => (CountKey(metric), (object)count))]) { HidesFailure = true };

    public void SaveSentCounts(int[] counts)
    {
        foreach (var (metric, count) in RaceMetric.All.Zip(counts)) Store.Set(CountKey(metric) + SentSuffix, count);
    }

    private void AddToCount(RaceMetric metric, int amount) => Store.Set(CountKey(metric), Store.Int(CountKey(metric)) + amount);

    private string CountKey(RaceMetric metric) => metric.ServerKey + ending;
}
