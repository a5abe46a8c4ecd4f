using System.Net;

namespace Tarnvik.Net;

/// <summary>This part sends requests to the server and handles their responses.</summary>
public sealed partial class group_mgr
{
    /// <summary>The lists that must be loaded again after the player's group has changed.</summary>
    private static readonly Endpoint[] groupListEndpoints =
    [
        Endpoints.chatGroupURL2, Endpoints.myGroupURL, Endpoints.searchGroup_pishnahadiURL, Endpoints.searchUsersOfGroupURL,
    ];

    /// <summary>Requests that the server accepts only from members of a group, or only from its admin.</summary>
    private static readonly Endpoint[] memberOnlyEndpoints =
    [
        Endpoints.addChat_row, Endpoints.addHeart_Req_row, Endpoints.help_Req_4func, Endpoints.updateGroup_edit,
        Endpoints.JoinGroup_2func_GRP_private, Endpoints.ShootUser_from_Grp_3func, Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
    ];

    private readonly HashSet<Endpoint> loadedListEndpoints = [];
    private readonly Dictionary<object, Coroutine?> runningRequestsByKey = [];
    private readonly HashSet<ServerRequest> requestsShowingWait = new(ReferenceEqualityComparer.Instance);

    /// <summary>Raised when a request has failed and the player should see a message about it.</summary>
    public Signal ConnectionFailed { get; } = new();

    /// <summary>Raised when the server refuses a request that only group members may send. The event handler must show the player the reason.</summary>
    public Signal MemberRequestRefused { get; } = new();

    /// <summary>Raised with true when the wait indicator must appear, and with false when it must disappear.</summary>
    public Signal<bool> ServerWaitChanged { get; } = new();

    /// <summary>Returns false while a level is being played. Most error messages are then hidden.</summary>
    public Func<bool> IsOnMap { get; init; } = static () => true;

    /// <summary>True if the list from this endpoint was loaded in the current scene and isn't out of date.</summary>
    public bool IsListLoaded(Endpoint endpoint) => loadedListEndpoints.Contains(endpoint);

    /// <summary>Marks lists as out of date, so that they are requested again when the player opens them.</summary>
    public void InvalidateLists(params ReadOnlySpan<Endpoint> listEndpoints)
    {
        foreach (var listEndpoint in listEndpoints) loadedListEndpoints.Remove(listEndpoint);
    }

    /// <summary>
    /// Marks the player's group, its members, its chat and the suggested groups as out of date. Call this when the player's group has changed. Also cancels a
    /// running request that asks which group the player is in.
    /// </summary>
    public void InvalidateGroupLists()
    {
        InvalidateLists(groupListEndpoints);
        CancelRequest(Endpoints.MyUserURL);
    }

    /// <summary>Sends a request to the server. If there is no server, the request fails at once, and the player doesn't see an error message.</summary>
    public Coroutine? SendRequest(ServerRequest request)
    {
        if (request.IsSentOncePerScene && loadedListEndpoints.Contains(request.Endpoint)) return null;
        if (request.CancellationKey is not { } requestKey) return RunCoroutine(RunRequest(request));
        CancelRequest(requestKey);
        var routine = RunCoroutine(RunRequest(request));
        // If the request failed at once, its callback may already have sent a new request with the same key. TryAdd doesn't overwrite the new request.
        runningRequestsByKey.TryAdd(requestKey, routine);
        return routine;
    }

    /// <summary>True if a request with this cancellation key is still waiting for its response. Sending another one would cancel it.</summary>
    public bool IsRequestRunning(object requestKey) => runningRequestsByKey.GetValueOrDefault(requestKey) is { IsDone: false };

    public void CancelRequest(object requestKey)
    {
        if (runningRequestsByKey.Remove(requestKey, out var runningRequest)) StopCoroutine(runningRequest);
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
        // SendHttpRequest only prepares the request, with the player's current data. The request is sent by the yield return below.
        var httpRequest = SendHttpRequest(request, serverUrl, text => response = text, failure => error = failure);
        SetRequestInProgress(request, true);
        try
        {
            yield return httpRequest;
        }
        finally
        {
            if (request.CancellationKey is { } requestKey) runningRequestsByKey.Remove(requestKey);
            SetRequestInProgress(request, false);
            request.RequestEnded?.Invoke();
        }
        if (response != null && TryHandleResponse(request, response)) yield break;
        if (response == null)
        {
            if (serverUrl == ServerAddress.Current && error.Kind != ApiErrorKind.Client4xx) hasServerFailed.Value = true;
            var isMemberRequestRefused = error.HttpStatus == (int)HttpStatusCode.Forbidden && memberOnlyEndpoints.Contains(request.Endpoint);
            ReportRequestFailure(isMemberRequestRefused ? request with { HidesErrorMessage = true } : request, error.ToString());
            if (isMemberRequestRefused) MemberRequestRefused.Raise();
            request.ErrorReceived?.Invoke(error);
        }
        request.Failed?.Invoke();
    }

    private static IEnumerator SendHttpRequest(ServerRequest request, string serverUrl, Action<string> onSuccess, Action<ApiError> onError)
    {
        var endpoint = request.Endpoint;
        if (!endpoint.IsSentAsForm)
            return ApiClient.Get(serverUrl + request.BuildPathAndQuery(), onSuccess, onError, endpoint.RequestTimeoutSeconds, request.MaxRetries);
        var form = endpoint.BuildParameters(request.Value, ServerSettings.Current).ToArray();
        return ApiClient.PostForm(serverUrl + endpoint.Path, form, onSuccess, onError, endpoint.RequestTimeoutSeconds, request.MaxRetries);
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
        if (request.HideWaitIndicatorAfterSeconds is { } seconds) CallAfter(seconds, () => EndShowingWait(request));
    }

    private void EndShowingWait(ServerRequest request)
    {
        if (requestsShowingWait.Remove(request) && requestsShowingWait.Count == 0) ServerWaitChanged.Raise(false);
    }

    private bool TryHandleResponse(ServerRequest request, string text)
    {
        try
        {
            var records = request.RecordsReceived == null ? [] : ServerResponseRecord.SplitRecords(text, request.Endpoint.RecordSeparator);
            var sections = request.RecordListsReceived == null ? [] : ServerResponseRecord.SplitRecordLists(text);
            if (request.IsSentOncePerScene) loadedListEndpoints.Add(request.Endpoint);
            request.ResponseReceived?.Invoke(text.Trim());
            request.RecordsReceived?.Invoke(records);
            request.RecordListsReceived?.Invoke(sections);
            return true;
        }
        catch (FormatException error)
        {
            loadedListEndpoints.Remove(request.Endpoint);
            Log.Warning($"The response to {request.Endpoint.Name} is invalid: {error.Message}.");
            return false;
        }
    }

    private void ReportRequestFailure(ServerRequest request, string error)
    {
        Log.Error(request.Endpoint.FailureLogPrefix + error);
        var showsFailure = request.Endpoint.FailureNotice == FailureNoticeRule.Always || request.Endpoint.FailureNotice == FailureNoticeRule.OnMap && IsOnMap();
        if (showsFailure && !request.HidesErrorMessage) ConnectionFailed.Raise();
    }
}
