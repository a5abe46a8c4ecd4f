using System.Net;

namespace Tarnvik.Net;

/// <summary>The shape that all requests share.</summary>
public sealed partial class group_mgr
{
    /// <summary>What a new group of the player makes stale.</summary>
    private static readonly Endpoint[] groupListEndpoints =
    [
        Endpoints.chatGroupURL2, Endpoints.myGroupURL, Endpoints.searchGroup_pishnahadiURL, Endpoints.searchUsersOfGroupURL,
    ];

    /// <summary>What only a member may, or only the admin.</summary>
    private static readonly Endpoint[] memberEndpoints =
    [
        Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func, Endpoints.updateGroup_edit,
        Endpoints.JoinGroup_2func_GRP_private, Endpoints.ShootUser_from_Grp_3func, Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
    ];

    private readonly HashSet<Endpoint> loadedLists = [];
    private readonly Dictionary<object, Coroutine?> runningByKey = [];
    private readonly HashSet<ServerRequest> waitingRequests = new(ReferenceEqualityComparer.Instance);

    /// <summary>A request has failed that the player should hear of.</summary>
    public Signal NetworkFailed { get; } = new();

    /// <summary>The server has refused what the player may do as a member. It is for whoever hears this to say why.</summary>
    public Signal MembershipRefused { get; } = new();

    /// <summary>True when the player begins to wait for the server, false when the last such wait is over.</summary>
    public Signal<bool> ServerWaitChanged { get; } = new();

    /// <summary>Whether no level is being played: most failures are shown only then. The main page counts as a map, too.</summary>
    public Func<bool> IsOnMap { get; init; } = static () => true;

    /// <summary>A list that the player has seen on this visit.</summary>
    public bool IsListLoaded(Endpoint endpoint) => loadedLists.Contains(endpoint);

    /// <summary>These lists are asked for again when they are next opened.</summary>
    public void InvalidateLists(params ReadOnlySpan<Endpoint> lists)
    {
        foreach (var list in lists) loadedLists.Remove(list);
    }

    /// <summary>The player's group has changed. An own record that is on its way would still tell of the old one.</summary>
    public void InvalidateGroupLists()
    {
        InvalidateLists(groupListEndpoints);
        CancelRequest(Endpoints.MyUserURL);
    }

    /// <summary>Asks the server. Without one the question fails at once, and nothing is said about it.</summary>
    public Coroutine? SendRequest(ServerRequest question)
    {
        if (question.IsOncePerScene && loadedLists.Contains(question.Endpoint)) return null;
        if (question.ReplacementKey is not { } place) return RunCoroutine(RunRequest(question));
        CancelRequest(place);
        var routine = RunCoroutine(RunRequest(question));
        // A question that failed at once may have asked the next already.
        runningByKey.TryAdd(place, routine);
        return routine;
    }

    /// <summary>The answer that is on its way to this place is no longer wanted.</summary>
    public void CancelRequest(object place)
    {
        if (runningByKey.Remove(place, out var older)) Stop(older);
    }

    private IEnumerator RunRequest(ServerRequest question)
    {
        var domain = question.ServerUrl ?? ServerAddress.Current;
        if (!ServerAddress.IsAddress(domain))
        {
            question.Ended?.Invoke();
            question.Failed?.Invoke();
            yield break;
        }
        string? answer = null;
        var error = ApiError.NeverSent;
        // Before the first wait, so that everything in the request is of the same moment.
        var request = SendHttpRequest(question, domain, text => answer = text, why => error = why);
        SetInProgress(question, true);
        try
        {
            yield return request;
        }
        finally
        {
            if (question.ReplacementKey is { } place) runningByKey.Remove(place);
            SetInProgress(question, false);
            question.Ended?.Invoke();
        }
        if (answer != null && TryHandleAnswer(question, answer)) yield break;
        if (answer == null)
        {
            if (domain == ServerAddress.Current && error.Kind != ApiErrorKind.Client4xx) hasServerFailed.Value = true;
            var asMember = error.HttpStatus == (int)HttpStatusCode.Forbidden && memberEndpoints.Contains(question.Endpoint);
            ReportFailure(asMember ? question with { HidesFailure = true } : question, error.ToString());
            if (asMember) MembershipRefused.Raise();
            question.ErrorReceived?.Invoke(error);
        }
        question.Failed?.Invoke();
    }

    private static IEnumerator SendHttpRequest(ServerRequest question, string domain, Action<string> answered, Action<ApiError> failed)
    {
        var endpoint = question.Endpoint;
        if (!endpoint.IsForm) return ApiClient.Get(domain + question.BuildPathAndQuery(), answered, failed, endpoint.TimeoutSeconds, question.Retries);
        var form = endpoint.BuildParameters(question.Value, ServerSettings.Current).ToArray();
        return ApiClient.PostForm(domain + endpoint.Path, form, answered, failed, endpoint.TimeoutSeconds, question.Retries);
    }

    private void SetInProgress(ServerRequest question, bool held)
    {
        if (question.ButtonToDisable.Exists()) question.ButtonToDisable.Interactable = !held;
        if (!question.ShowsWaiting) return;
        if (held) BeginWaiting(question);
        else EndWaiting(question);
    }

    private void BeginWaiting(ServerRequest question)
    {
        waitingRequests.Add(question);
        if (waitingRequests.Count == 1) ServerWaitChanged.Raise(true);
        if (question.MaxWaitSeconds is { } seconds) CallAfter(seconds, () => EndWaiting(question));
    }

    private void EndWaiting(ServerRequest question)
    {
        if (waitingRequests.Remove(question) && waitingRequests.Count == 0) ServerWaitChanged.Raise(false);
    }

    private bool TryHandleAnswer(ServerRequest question, string text)
    {
        try
        {
            var records = question.RecordsReceived == null ? [] : ServerRecord.Split(text, question.Endpoint.RecordSeparator);
            var sections = question.SectionsReceived == null ? [] : ServerRecord.SplitSections(text);
            if (question.IsOncePerScene) loadedLists.Add(question.Endpoint);
            question.Answered?.Invoke(text);
            question.RecordsReceived?.Invoke(records);
            question.SectionsReceived?.Invoke(sections);
            return true;
        }
        catch (FormatException error)
        {
            loadedLists.Remove(question.Endpoint);
            Log.Warning($"The answer to {question.Endpoint.Name} can't be used: {error.Message}.");
            return false;
        }
    }

    private void ReportFailure(ServerRequest question, string error)
    {
        Log.Error(question.Endpoint.FailureLogPrefix + error);
        var shown = question.Endpoint.FailureNotice == FailureNotice.Always || question.Endpoint.FailureNotice == FailureNotice.OnMap && IsOnMap();
        if (shown && !question.HidesFailure) NetworkFailed.Raise();
    }
}
