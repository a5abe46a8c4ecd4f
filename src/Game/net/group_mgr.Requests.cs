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
    private static readonly Endpoint[] memberOnlyEndpoints =
    [
        Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func, Endpoints.updateGroup_edit,
        Endpoints.JoinGroup_2func_GRP_private, Endpoints.ShootUser_from_Grp_3func, Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
    ];

    private readonly HashSet<Endpoint> loadedListEndpoints = [];
    private readonly Dictionary<object, Coroutine?> runningRequestsByKey = [];
    private readonly HashSet<ServerRequest> requestsShowingWait = new(ReferenceEqualityComparer.Instance);

    /// <summary>A request has failed that the player should hear of.</summary>
    public Signal ConnectionFailed { get; } = new();

    /// <summary>The server has refused what the player may do as a member. It is for whoever hears this to say why.</summary>
    public Signal MemberRequestRefused { get; } = new();

    /// <summary>True when the player begins to wait for the server, false when the last such wait is over.</summary>
    public Signal<bool> ServerWaitChanged { get; } = new();

    /// <summary>Whether no level is being played: most failures are shown only then. The main page counts as a map, too.</summary>
    public Func<bool> IsOnMap { get; init; } = static () => true;

    /// <summary>A list that the player has seen on this visit.</summary>
    public bool IsListLoaded(Endpoint endpoint) => loadedListEndpoints.Contains(endpoint);

    /// <summary>These lists are asked for again when they are next opened.</summary>
    public void InvalidateLists(params ReadOnlySpan<Endpoint> listEndpoints)
    {
        foreach (var listEndpoint in listEndpoints) loadedListEndpoints.Remove(listEndpoint);
    }

    /// <summary>The player's group has changed. An own record that is on its way would still tell of the old one.</summary>
    public void InvalidateGroupLists()
    {
        InvalidateLists(groupListEndpoints);
        CancelRequest(Endpoints.MyUserURL);
    }

    /// <summary>Asks the server. Without one the question fails at once, and nothing is said about it.</summary>
    public Coroutine? SendRequest(ServerRequest request)
    {
        if (request.IsOncePerScene && loadedListEndpoints.Contains(request.Endpoint)) return null;
        if (request.ReplacementKey is not { } replacementKey) return RunCoroutine(RunRequest(request));
        CancelRequest(replacementKey);
        var routine = RunCoroutine(RunRequest(request));
        // A question that failed at once may have asked the next already.
        runningRequestsByKey.TryAdd(replacementKey, routine);
        return routine;
    }

    /// <summary>The answer that is on its way to this place is no longer wanted.</summary>
    public void CancelRequest(object replacementKey)
    {
        if (runningRequestsByKey.Remove(replacementKey, out var runningRequest)) StopCoroutine(runningRequest);
    }

    private IEnumerator RunRequest(ServerRequest request)
    {
        var serverUrl = request.ServerUrl ?? ServerAddress.Current;
        if (!ServerAddress.IsWebAddress(serverUrl))
        {
            request.RequestEnded?.Invoke();
            request.Failed?.Invoke();
            yield break;
        }
        string? response = null;
        var error = ApiError.RequestNeverSent;
        // Before the first wait, so that everything in the request is of the same moment.
        var httpRequest = SendHttpRequest(request, serverUrl, text => response = text, failure => error = failure);
        SetRequestInProgress(request, true);
        try
        {
            yield return httpRequest;
        }
        finally
        {
            if (request.ReplacementKey is { } replacementKey) runningRequestsByKey.Remove(replacementKey);
            SetRequestInProgress(request, false);
            request.RequestEnded?.Invoke();
        }
        if (response != null && TryHandleResponse(request, response)) yield break;
        if (response == null)
        {
            if (serverUrl == ServerAddress.Current && error.Kind != ApiErrorKind.Client4xx) hasServerFailed.Value = true;
            var isMemberRequestRefused = error.HttpStatus == (int)HttpStatusCode.Forbidden && memberOnlyEndpoints.Contains(request.Endpoint);
            ReportRequestFailure(isMemberRequestRefused ? request with { HidesFailure = true } : request, error.ToString());
            if (isMemberRequestRefused) MemberRequestRefused.Raise();
            request.ErrorReceived?.Invoke(error);
        }
        request.Failed?.Invoke();
    }

    private static IEnumerator SendHttpRequest(ServerRequest request, string serverUrl, Action<string> onSuccess, Action<ApiError> onError)
    {
        var endpoint = request.Endpoint;
        if (!endpoint.IsSentAsForm) return ApiClient.Get(serverUrl + request.BuildPathAndQuery(), onSuccess, onError, endpoint.TimeoutSeconds, request.MaxRetries);
        var form = endpoint.BuildParameters(request.Value, ServerSettings.Current).ToArray();
        return ApiClient.PostForm(serverUrl + endpoint.Path, form, onSuccess, onError, endpoint.TimeoutSeconds, request.MaxRetries);
    }

    private void SetRequestInProgress(ServerRequest request, bool isInProgress)
    {
        if (request.ButtonToDisable.Exists()) request.ButtonToDisable.IsInteractable = !isInProgress;
        if (!request.ShowsWaitIndicator) return;
        if (isInProgress) BeginShowingWait(request);
        else EndShowingWait(request);
    }

    private void BeginShowingWait(ServerRequest request)
    {
        requestsShowingWait.Add(request);
        if (requestsShowingWait.Count == 1) ServerWaitChanged.Raise(true);
        if (request.MaxWaitIndicatorSeconds is { } seconds) CallAfter(seconds, () => EndShowingWait(request));
    }

    private void EndShowingWait(ServerRequest request)
    {
        if (requestsShowingWait.Remove(request) && requestsShowingWait.Count == 0) ServerWaitChanged.Raise(false);
    }

    private bool TryHandleResponse(ServerRequest request, string text)
    {
        try
        {
            var records = request.RecordsReceived == null ? [] : ServerRecord.SplitRecords(text, request.Endpoint.RecordSeparator);
            var sections = request.SectionsReceived == null ? [] : ServerRecord.SplitRecordLists(text);
            if (request.IsOncePerScene) loadedListEndpoints.Add(request.Endpoint);
            request.ResponseReceived?.Invoke(text);
            request.RecordsReceived?.Invoke(records);
            request.SectionsReceived?.Invoke(sections);
            return true;
        }
        catch (FormatException error)
        {
            loadedListEndpoints.Remove(request.Endpoint);
            Log.Warning($"The answer to {request.Endpoint.Name} can't be used: {error.Message}.");
            return false;
        }
    }

    private void ReportRequestFailure(ServerRequest request, string error)
    {
        Log.Error(request.Endpoint.FailureLogPrefix + error);
        var showsFailure = request.Endpoint.FailureNotice == FailureNoticeRule.Always || request.Endpoint.FailureNotice == FailureNoticeRule.OnMap && IsOnMap();
        if (showsFailure && !request.HidesFailure) ConnectionFailed.Raise();
    }
}
