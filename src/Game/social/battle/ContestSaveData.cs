using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The data that the device stores about a competition and the player's scores in it. There is one instance for group battles and one for the maker's cup. They
/// differ only in their storage keys and server addresses. After a change, the caller must save the store.
/// </summary>
/// <param name="contestKeyName">The name of the competition in the storage keys.</param>
/// <param name="countKeySuffix">The end of the storage keys for the player's scores.</param>
public sealed class ContestSaveData(string contestKeyName, string countKeySuffix, Endpoint fetchEndpoint, Endpoint uploadEndpoint, Func<ServerRecord, Contest> parseContest)
{
    public static readonly ContestSaveData Battle = new("Battle", "", Endpoints.myGrpBattle_, Endpoints.updateUserInGrpBattle, Contest.ParseBattle);
    public static readonly ContestSaveData MakersCup = new("TVK", "_TVK", Endpoints.myTVKcup_, Endpoints.updateUserInTVKcup, Contest.ParseCup);

    private const string SentCountKeySuffix = "_updateServer", SuspendedCountKeySuffix = "_aside";

    private readonly string currentContestIdKey = $"id_{contestKeyName}_curr", currentContestKey = $"record_{contestKeyName}_curr", contestStatusKey = PlayerRequestParameters.GetContestStatusKey(contestKeyName);
    private readonly string suspendedContestKey = $"record_{contestKeyName}_aside", unreportedContestKey = $"{contestKeyName}_owed", unreportedStarsKey = $"{contestKeyName}_owed_stars";

    private static KeyValueStorage Store => World.Current.Store;

    public Endpoint FetchEndpoint => fetchEndpoint;

    /// <summary>The latest competition that the server has sent. Null if there is none.</summary>
    public Contest? CurrentContest => Contest.Load(currentContestKey);

    /// <summary>
    /// A competition that is on hold, because the device's clock was set back to a time before its start. The player's scores in it are stored, too. They are
    /// restored when the competition starts again.
    /// </summary>
    public Contest? SuspendedContest => Contest.Load(suspendedContestKey);

    /// <summary>A competition that has ended, but whose result the player hasn't seen yet. Stored only if the player has won stars in it.</summary>
    public Contest? UnreportedContest => Contest.Load(unreportedContestKey);

    public bool HasUnreportedContest => Store.HasKey(unreportedContestKey);

    public string CurrentContestId => Store.GetText(currentContestIdKey);

    public ContestStatus Status => (ContestStatus)Store.GetInt(contestStatusKey);

    /// <summary>The player's own scores, in the order of <see cref="ContestMetric.AllMetrics"/>.</summary>
    public int[] PlayerCountsByMetric => Array.ConvertAll(ContestMetric.AllMetrics, metric => Store.GetInt(GetCountKey(metric)));

    /// <summary>
    /// The first kind of score that has increased since the scores were last sent to the server, and the increase. Null if no score has increased.
    /// </summary>
    public (ContestMetric Metric, int Amount)? UnsentMetricGain => ContestMetric.AllMetrics
        .Select(metric => (metric, Amount: Store.GetInt(GetCountKey(metric)) - Store.GetInt(GetCountKey(metric) + SentCountKeySuffix)))
        .Where(static gain => gain.Amount > 0)
        .Cast<(ContestMetric, int)?>()
        .FirstOrDefault();

    public Contest ParseContest(ServerRecord record) => parseContest(record);

    /// <summary>
    /// Adds to one of the player's scores if the competition is running at this moment. Call this immediately after the player has won something, because the
    /// competition may end soon afterwards.
    /// </summary>
    public void AddToMetricIfRunning(ContestMetric metric, int amount)
    {
        if (CurrentContest is { IsForPlayer: true } contest && contest.GetStatusAt(DeviceClock.Now) == ContestStatus.Running) AddToMetric(metric, amount);
    }

    public void SuspendContest(Contest contest)
    {
        contest.SaveUnderKey(suspendedContestKey);
        foreach (var metric in ContestMetric.AllMetrics) Store.Set(GetCountKey(metric) + SuspendedCountKeySuffix, Store.GetInt(GetCountKey(metric)));
    }

    /// <summary>Restores the player's scores in the suspended competition. Called when its start time has been reached again.</summary>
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
    /// Fetches the result of a competition that has ended. Sends the player's latest stars first, because they may decide who wins. If the server no longer
    /// knows the competition (error 404 or 410), the result isn't requested again.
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

    /// <summary>Stores the competition's status, and the times for the countdown to its start or end.</summary>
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

    /// <summary>
    /// Creates the request that sends the player's scores to the server. It contains the totals and not the increases, so sending it twice does no harm.
    /// </summary>
    public ServerRequest CreateUploadRequest(Contest contest, int[] counts) =>
        new(uploadEndpoint, [($"id_{contestKeyName}", contest.Id), .. ContestMetric.AllMetrics.Zip(counts, (metric, count) => (GetCountKey(metric), (object)count))]) { HidesFailure = true };

    public void SaveSentCounts(int[] counts)
    {
        foreach (var (metric, count) in ContestMetric.AllMetrics.Zip(counts)) Store.Set(GetCountKey(metric) + SentCountKeySuffix, count);
    }

    private void AddToMetric(ContestMetric metric, int amount) => Store.Set(GetCountKey(metric), Store.GetInt(GetCountKey(metric)) + amount);

    private string GetCountKey(ContestMetric metric) => metric.ServerKey + countKeySuffix;
}
