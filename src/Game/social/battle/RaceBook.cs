using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// What the device keeps of one kind of race: the one in hand, its status, and the player's counts. The battle and the maker's cup
/// differ only in their keys and addresses. Whoever changes something saves.
/// </summary>
/// <param name="name">Stands in the keys.</param>
/// <param name="ending">Follows the names of the counts.</param>
public sealed class RaceBook(string name, string ending, Endpoint fetch, Endpoint upload, Func<Record, Race> read)
{
    public static readonly RaceBook Battle = new("Battle", "", Endpoints.myGrpBattle_, Endpoints.updateUserInGrpBattle, Race.OfBattle);
    public static readonly RaceBook MakersCup = new("TVK", "_TVK", Endpoints.myTVKcup_, Endpoints.updateUserInTVKcup, Race.OfCup);

    private const string Sent = "_updateServer", Kept = "_aside";

    private readonly string idKey = $"id_{name}_curr", raceKey = $"record_{name}_curr", statusKey = PlayerValues.RaceKey(name);
    private readonly string asideKey = $"record_{name}_aside", owedKey = $"{name}_owed", owedStarsKey = $"{name}_owed_stars";

    private static Store Store => World.Current.Store;

    public Endpoint Fetch => fetch;

    /// <summary>The last that the server has named.</summary>
    public Race? InHand => Race.Noted(raceKey);

    /// <summary>One in which the player had gathered something when the clock was set back to before its start.</summary>
    public Race? Aside => Race.Noted(asideKey);

    /// <summary>One that is over, and whose end is still to be told: the player has won stars in it.</summary>
    public Race? Owed => Race.Noted(owedKey);

    public bool OwesAny => Store.Has(owedKey);

    public string IdInHand => Store.Text(idKey);

    public RaceStatus Status => (RaceStatus)Store.Int(statusKey);

    /// <summary>The player's totals, in the order of <see cref="Metric.All"/>.</summary>
    public int[] Counts => Array.ConvertAll(Metric.All, metric => Store.Int(KeyOf(metric)));

    /// <summary>The first count that is above what the server has, and by how much.</summary>
    public (Metric Metric, int Amount)? Growth => Metric.All
        .Select(metric => (metric, Amount: Store.Int(KeyOf(metric)) - Store.Int(KeyOf(metric) + Sent)))
        .Where(static growth => growth.Amount > 0)
        .Cast<(Metric, int)?>()
        .FirstOrDefault();

    public Race Read(Record record) => read(record);

    /// <summary>Everything counts when it is won, for the race that runs then.</summary>
    public void Count(Metric metric, int amount)
    {
        if (InHand is { IsPlayers: true } race && race.StatusAt(DeviceClock.Now) == RaceStatus.Running) Add(metric, amount);
    }

    public void SetAside(Race race)
    {
        race.Note(asideKey);
        foreach (var metric in Metric.All) Store.Set(KeyOf(metric) + Kept, Store.Int(KeyOf(metric)));
    }

    /// <summary>The race that was set aside is in hand again, and gets its counts back.</summary>
    public void TakeBack()
    {
        Store.Delete(asideKey);
        foreach (var metric in Metric.All)
        {
            Add(metric, Store.Int(KeyOf(metric) + Kept));
            Store.Delete(KeyOf(metric) + Kept);
        }
    }

    public void Owe(Race race, int[] counts)
    {
        race.Note(owedKey);
        Store.Set(owedStarsKey, counts[0]);
    }

    public void OweNothing()
    {
        Store.Delete(owedKey);
        Store.Delete(owedStarsKey);
    }

    /// <summary>
    /// Asks how the race that is owed has ended. Its last stars go first, since they may decide it. A server that takes no more for that
    /// race, or has forgotten it, is not asked again.
    /// </summary>
    public void AskEnd(group_mgr server, object asker, Race race, Question end)
    {
        server.Ask(Upload(race, [Store.Int(owedStarsKey), 0, 0]) with { For = asker, Answered = _ => Ask(), Refused = error => IfFinal(error, Ask) });

        void Ask() => server.Ask(end with { For = asker, Quiet = true, Refused = error => IfFinal(error, OweNothing) });

        static void IfFinal(ApiError error, Action then)
        {
            if (error.HttpStatus is 404 or 410) then();
        }
    }

    public void Hold(Race race)
    {
        Store.Set(idKey, $"{race.Id}");
        race.Note(raceKey);
    }

    /// <summary>With the countdown that belongs to it.</summary>
    public void SetStatus(Race race, long now)
    {
        var status = race.StatusAt(now);
        Store.Set(statusKey, (int)status);
        Store.Set($"timer_on_ToStart{name}", status == RaceStatus.Ended ? 0 : 1);
        if (status == RaceStatus.Ended) return;
        DeviceClock.Note($"start_Time_ToStart{name}", now);
        DeviceClock.Note($"end_Time_ToStart{name}", status == RaceStatus.Running ? race.End : race.Start);
    }

    public void Rest_metrix()
    {
        foreach (var metric in Metric.All)
        {
            Store.Set(KeyOf(metric), 0);
            Store.Set(KeyOf(metric) + Sent, 0);
        }
    }

    /// <summary>The counts are totals, so they may be sent twice.</summary>
    public Question Upload(Race race, int[] counts) =>
        new(upload, [($"id_{name}", race.Id), .. Metric.All.Zip(counts, (metric, count) => (KeyOf(metric), (object)count))]) { Quiet = true };

    public void MarkSent(int[] counts)
    {
        foreach (var (metric, count) in Metric.All.Zip(counts)) Store.Set(KeyOf(metric) + Sent, count);
    }

    private void Add(Metric metric, int amount) => Store.Set(KeyOf(metric), Store.Int(KeyOf(metric)) + amount);

    private string KeyOf(Metric metric) => metric.Key + ending;
}
