using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Manages the data of a competition, such as the player's scores. Changes are only in memory until the caller saves the storage.</summary>
/// <param name="contestKeyName">The competition's name in the storage keys.</param>
/// <param name="scoreKeySuffix">The suffix of the storage keys for the player's scores.</param>
public sealed class ContestRepository(
    string contestKeyName, string scoreKeySuffix, Endpoint fetchEndpoint, Endpoint uploadEndpoint, Func<ServerResponseRecord, Contest> parseContest)
{
    public static readonly ContestRepository Battle = new("Battle", "", Endpoints.myGrpBattle_, Endpoints.updateUserInGrpBattle, Contest.ParseBattleContest);
    public static readonly ContestRepository MonthlyMakersCup = new("TVK", "_TVK", Endpoints.myTVKcup_, Endpoints.updateUserInTVKcup, Contest.ParseCupContest);

    private const string SentScoreKeySuffix = "_updateServer", PausedScoreKeySuffix = "_aside";

    private readonly string currentContestIdKey = $"id_{contestKeyName}_curr", currentContestKey = $"record_{contestKeyName}_curr",
        contestStatusKey = PlayerDataForRequests.GetContestStatusStoreKey(contestKeyName);
    private readonly string pausedContestKey = $"record_{contestKeyName}_aside", unseenResultContestKey = $"{contestKeyName}_owed",
        unseenResultStarsKey = $"{contestKeyName}_owed_stars";

    private static KeyValueStorage Storage => World.Current.Storage;

    public Endpoint FetchEndpoint => fetchEndpoint;

    /// <summary>The latest competition that the server has sent. Null if there is none.</summary>
    public Contest? CurrentContest => Contest.Load(currentContestKey);

    /// <summary>A competition that is paused, because the device's clock was set back to a time before its start.</summary>
    public Contest? PausedContest => Contest.Load(pausedContestKey);

    /// <summary>The ended competition whose result the player hasn't seen yet. Null if there is none, or if the player has won no stars in it.</summary>
    public Contest? ContestWithUnseenResult => Contest.Load(unseenResultContestKey);

    public bool HasUnseenResult => Storage.HasKey(unseenResultContestKey);

    public string CurrentContestId => Storage.GetText(currentContestIdKey);

    public ContestStatus Status => (ContestStatus)Storage.GetInt(contestStatusKey);

    /// <summary>The player's own scores, in the order of <see cref="ContestMetric.AllMetrics"/>.</summary>
    public int[] PlayerScoresByMetric => Array.ConvertAll(ContestMetric.AllMetrics, metric => Storage.GetInt(GetScoreKey(metric)));

    /// <summary>The first score that has increased since the last upload, and the amount of the increase. Null if no score has increased.</summary>
    public (ContestMetric Metric, int Amount)? UnsentScoreGain => ContestMetric.AllMetrics
        .Select(metric => (metric, Amount: Storage.GetInt(GetScoreKey(metric)) - Storage.GetInt(GetScoreKey(metric) + SentScoreKeySuffix)))
        .Where(static gain => gain.Amount > 0)
        .Cast<(ContestMetric, int)?>()
        .FirstOrDefault();

    public Contest ParseContest(ServerResponseRecord record) => parseContest(record);

    /// <summary>Adds an amount to one of the player's scores. Call this immediately after the win, because only wins during the competition count.</summary>
    public void AddToScoreIfRunning(ContestMetric metric, int amount)
    {
        if (CurrentContest is { IncludesPlayer: true } contest && contest.GetStatusAt(DeviceClock.Now) == ContestStatus.Running)
            AddToStoredScore(metric, amount);
    }

    public void SavePausedContest(Contest contest)
    {
        contest.SaveUnderKey(pausedContestKey);
        foreach (var metric in ContestMetric.AllMetrics) Storage.Set(GetScoreKey(metric) + PausedScoreKeySuffix, Storage.GetInt(GetScoreKey(metric)));
    }

    /// <summary>Restores the player's scores in a competition that was paused because the device's clock had been set back.</summary>
    public void RestorePausedContestScores()
    {
        Storage.DeleteKey(pausedContestKey);
        foreach (var metric in ContestMetric.AllMetrics)
        {
            AddToStoredScore(metric, Storage.GetInt(GetScoreKey(metric) + PausedScoreKeySuffix));
            Storage.DeleteKey(GetScoreKey(metric) + PausedScoreKeySuffix);
        }
    }

    public void SaveContestWithUnseenResult(Contest contest, int[] scores)
    {
        contest.SaveUnderKey(unseenResultContestKey);
        Storage.Set(unseenResultStarsKey, scores[0]);
    }

    public void ClearUnseenResult()
    {
        Storage.DeleteKey(unseenResultContestKey);
        Storage.DeleteKey(unseenResultStarsKey);
    }

    /// <summary>Fetches the result of an ended competition. Sends the player's latest stars first, because they may decide who wins.</summary>
    public void FetchContestResult(group_mgr server, object replacedRequestKey, Contest contest, ServerRequest resultRequest)
    {
        server.SendRequest(CreateScoreUploadRequest(
            contest, [Storage.GetInt(unseenResultStarsKey), 0, 0]) with
        {
            CancellationKey = replacedRequestKey,
            ResponseReceived = _ => RequestResult(),
            // The server may refuse scores after the end of the competition. The player still gets the result. But if the server is only too busy (408 or 429),
            // send the scores again later, because they may decide who wins.
            ErrorReceived = error =>
            {
                if (error.Kind == ApiErrorKind.Client4xx && error.HttpStatus is not (408 or 429)) RequestResult();
            },
        });

        void RequestResult() =>
            server.SendRequest(resultRequest with
            {
                CancellationKey = replacedRequestKey,
                HidesErrorMessage = true,
                ErrorReceived = error =>
                {
                    // The server doesn't know the competition any more.
                    if (error.HttpStatus is 404 or 410) ClearUnseenResult();
                },
            });
    }

    public void SaveCurrentContest(Contest contest)
    {
        Storage.Set(currentContestIdKey, $"{contest.Id}");
        contest.SaveUnderKey(currentContestKey);
    }

    /// <summary>Stores the competition's status, and the times for the countdown to its start or end.</summary>
    public void SaveContestStatus(Contest contest, long now)
    {
        var status = contest.GetStatusAt(now);
        Storage.Set(contestStatusKey, (int)status);
        Storage.Set($"timer_on_ToStart{contestKeyName}", status == ContestStatus.Ended ? 0 : 1);
        if (status == ContestStatus.Ended) return;
        DeviceClock.StoreTime($"start_Time_ToStart{contestKeyName}", now);
        DeviceClock.StoreTime($"end_Time_ToStart{contestKeyName}", status == ContestStatus.Running ? contest.EndTime : contest.StartTime);
    }

    public void ResetScores()
    {
        foreach (var metric in ContestMetric.AllMetrics)
        {
            Storage.Set(GetScoreKey(metric), 0);
            Storage.Set(GetScoreKey(metric) + SentScoreKeySuffix, 0);
        }
    }

    /// <summary>Creates the request that sends the player's scores. The request contains total scores, so sending it twice does no harm.</summary>
    public ServerRequest CreateScoreUploadRequest(Contest contest, int[] scores) =>
        new(uploadEndpoint, [($"id_{contestKeyName}", contest.Id),
            .. ContestMetric.AllMetrics.Zip(scores, (metric, count) => (GetScoreKey(metric), (object)count))])
        { HidesErrorMessage = true };

    public void SaveSentScores(int[] scores)
    {
        foreach (var (metric, count) in ContestMetric.AllMetrics.Zip(scores)) Storage.Set(GetScoreKey(metric) + SentScoreKeySuffix, count);
    }

    private void AddToStoredScore(ContestMetric metric, int amount) => Storage.Set(GetScoreKey(metric), Storage.GetInt(GetScoreKey(metric)) + amount);

    private string GetScoreKey(ContestMetric metric) => metric.ServerParameterName + scoreKeySuffix;
}
