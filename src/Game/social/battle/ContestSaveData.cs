using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// What the device keeps of one kind of race: the one in hand, its status, and the player's counts. The battle and the maker's cup
/// differ only in their keys and addresses. Whoever changes something saves.
/// </summary>
/// <param name="contestKeyName">Stands in the keys.</param>
/// <param name="countKeySuffix">Follows the names of the counts.</param>
public sealed class ContestSaveData(string contestKeyName, string countKeySuffix, Endpoint fetchEndpoint, Endpoint uploadEndpoint, Func<ServerRecord, Contest> parseContest)
{
    public static readonly ContestSaveData Battle = new("Battle", "", Endpoints.myGrpBattle_, Endpoints.updateUserInGrpBattle, Contest.ParseBattle);
    public static readonly ContestSaveData MakersCup = new("TVK", "_TVK", Endpoints.myTVKcup_, Endpoints.updateUserInTVKcup, Contest.ParseCup);

    private const string SentCountKeySuffix = "_updateServer", SuspendedCountKeySuffix = "_aside";

    private readonly string currentContestIdKey = $"id_{contestKeyName}_curr", currentContestKey = $"record_{contestKeyName}_curr", contestStatusKey = PlayerRequestParameters.GetContestStatusKey(contestKeyName);
    private readonly string suspendedContestKey = $"record_{contestKeyName}_aside", unreportedContestKey = $"{contestKeyName}_owed", unreportedStarsKey = $"{contestKeyName}_owed_stars";

    private static KeyValueStorage Store => World.Current.Store;

    public Endpoint FetchEndpoint => fetchEndpoint;

    /// <summary>The last that the server has named.</summary>
    public Contest? CurrentContest => Contest.Load(currentContestKey);

    /// <summary>One in which the player had gathered something when the clock was set back to before its start.</summary>
    public Contest? SuspendedContest => Contest.Load(suspendedContestKey);

    /// <summary>One that is over, and whose end is still to be told: the player has won stars in it.</summary>
    public Contest? UnreportedContest => Contest.Load(unreportedContestKey);

    public bool HasUnreportedContest => Store.HasKey(unreportedContestKey);

    public string CurrentContestId => Store.GetText(currentContestIdKey);

    public ContestStatus Status => (ContestStatus)Store.GetInt(contestStatusKey);

    /// <summary>The player's totals, in the order of <see cref="ContestMetric.AllMetrics"/>.</summary>
    public int[] PlayerCountsByMetric => Array.ConvertAll(ContestMetric.AllMetrics, metric => Store.GetInt(GetCountKey(metric)));

    /// <summary>The first count that is above what the server has, and by how much.</summary>
    public (ContestMetric Metric, int Amount)? UnsentMetricGain => ContestMetric.AllMetrics
        .Select(metric => (metric, Amount: Store.GetInt(GetCountKey(metric)) - Store.GetInt(GetCountKey(metric) + SentCountKeySuffix)))
        .Where(static gain => gain.Amount > 0)
        .Cast<(ContestMetric, int)?>()
        .FirstOrDefault();

    public Contest ParseContest(ServerRecord record) => parseContest(record);

    /// <summary>Everything counts when it is won, for the race that runs then.</summary>
    public void AddToMetricIfRunning(ContestMetric metric, int amount)
    {
        if (CurrentContest is { IsForPlayer: true } contest && contest.GetStatusAt(DeviceClock.Now) == ContestStatus.Running) AddToMetric(metric, amount);
    }

    public void SuspendContest(Contest contest)
    {
        contest.SaveUnderKey(suspendedContestKey);
        foreach (var metric in ContestMetric.AllMetrics) Store.Set(GetCountKey(metric) + SuspendedCountKeySuffix, Store.GetInt(GetCountKey(metric)));
    }

    /// <summary>The race that was set aside is in hand again, and gets its counts back.</summary>
    public void ResumeSuspendedContest()
    {
        Store.DeleteKey(suspendedContestKey);
        foreach (var metric in ContestMetric.AllMetrics)
        {
            AddToMetric(metric, Store.GetInt(GetCountKey(metric) + SuspendedCountKeySuffix));
            Store.DeleteKey(GetCountKey(metric) + SuspendedCountKeySuffix);
        }
    }

    public void SaveUnreportedContest(Contest contest, int[] counts)
    {
        contest.SaveUnderKey(unreportedContestKey);
        Store.Set(unreportedStarsKey, counts[0]);
    }

    public void ClearUnreportedContest()
    {
        Store.DeleteKey(unreportedContestKey);
        Store.DeleteKey(unreportedStarsKey);
    }

    /// <summary>
    /// Asks how the race that is owed has ended. Its last stars go first, since they may decide it. A server that takes no more for that
    /// race, or has forgotten it, is not asked again.
    /// </summary>
    public void FetchContestResult(group_mgr server, object replacementKey, Contest contest, ServerRequest resultRequest)
    {
        server.SendRequest(CreateUploadRequest(contest, [Store.GetInt(unreportedStarsKey), 0, 0]) with { ReplacementKey = replacementKey, ResponseReceived = _ => RequestResult(), ErrorReceived = error => RunIfContestIsGone(error, RequestResult) });

        void RequestResult() => server.SendRequest(resultRequest with { ReplacementKey = replacementKey, HidesFailure = true, ErrorReceived = error => RunIfContestIsGone(error, ClearUnreportedContest) });

        static void RunIfContestIsGone(ApiError error, Action action)
        {
            if (error.HttpStatus is 404 or 410) action();
        }
    }

    public void SaveCurrentContest(Contest contest)
    {
        Store.Set(currentContestIdKey, $"{contest.Id}");
        contest.SaveUnderKey(currentContestKey);
    }

    /// <summary>With the countdown that belongs to it.</summary>
    public void UpdateContestStatus(Contest contest, long now)
    {
        var status = contest.GetStatusAt(now);
        Store.Set(contestStatusKey, (int)status);
        Store.Set($"timer_on_ToStart{contestKeyName}", status == ContestStatus.Ended ? 0 : 1);
        if (status == ContestStatus.Ended) return;
        DeviceClock.StoreTime($"start_Time_ToStart{contestKeyName}", now);
        DeviceClock.StoreTime($"end_Time_ToStart{contestKeyName}", status == ContestStatus.Running ? contest.EndTime : contest.StartTime);
    }

    public void ResetMetricCounts()
    {
        foreach (var metric in ContestMetric.AllMetrics)
        {
            Store.Set(GetCountKey(metric), 0);
            Store.Set(GetCountKey(metric) + SentCountKeySuffix, 0);
        }
    }

    /// <summary>The counts are totals, so they may be sent twice.</summary>
    public ServerRequest CreateUploadRequest(Contest contest, int[] counts) =>
        new(uploadEndpoint, [($"id_{contestKeyName}", contest.Id), .. ContestMetric.AllMetrics.Zip(counts, (metric, count) => (GetCountKey(metric), (object)count))]) { HidesFailure = true };

    public void SaveSentCounts(int[] counts)
    {
        foreach (var (metric, count) in ContestMetric.AllMetrics.Zip(counts)) Store.Set(GetCountKey(metric) + SentCountKeySuffix, count);
    }

    private void AddToMetric(ContestMetric metric, int amount) => Store.Set(GetCountKey(metric), Store.GetInt(GetCountKey(metric)) + amount);

    private string GetCountKey(ContestMetric metric) => metric.ServerKey + countKeySuffix;
}
