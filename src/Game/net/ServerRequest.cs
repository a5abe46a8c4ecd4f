namespace Tarnvik.Net;

/// <summary>A request to the game's server, with the actions to run when it ends.</summary>
/// <param name="Values">The parameters of this request. Parameters that are missing here get their values from <see cref="PlayerDataForRequests"/>.</param>
public sealed record ServerRequest(Endpoint Endpoint, params (string Name, object Value)[] Values)
{
    /// <summary>
    /// Handles the response, without spaces and line breaks at its ends. If the response is invalid, throw a <see cref="FormatException"/> before you change
    /// any data.
    /// </summary>
    public Action<string>? ResponseReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that is a list of records.</summary>
    public Action<ServerResponseRecord[]>? RecordsReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that contains several lists.</summary>
    public Action<ServerResponseRecord[][]>? RecordListsReceived { get; init; }

    /// <summary>Called if the request has failed, because there is no server, or because the response is missing, invalid or an error.</summary>
    public Action? Failed { get; init; }

    /// <summary>Called before <see cref="Failed"/> if the server has sent an error status or no response.</summary>
    public Action<ApiError>? ErrorReceived { get; init; }

    /// <summary>Called when the request has ended, before the response is handled. Also called if the player has left the scene in the meantime.</summary>
    public Action? RequestEnded { get; init; }

    /// <summary>This button is disabled until the request has ended.</summary>
    public Button? ButtonToDisable { get; init; }

    /// <summary>A new request cancels a running request with the same key. The key is usually the object that shows the response.</summary>
    public object? CancellationKey { get; init; }

    /// <summary>The address of the server for this request. Null for the server that the game normally uses.</summary>
    public string? ServerUrl { get; init; }

    /// <summary>The maximum number of retries. Only temporary errors cause a retry.</summary>
    public int MaxRetries { get; init; } = group_mgr.ApiClient.DefaultRetries;

    public bool ShowsWaitIndicator { get; init; }

    /// <summary>Hides the wait indicator after this time, so that a slow request in the background doesn't hold up the player.</summary>
    public float? HideWaitIndicatorAfterSeconds { get; init; }

    /// <summary>
    /// If true, the request isn't sent again in the same scene after it has succeeded, unless <see cref="group_mgr.InvalidateLists"/> is called.
    /// </summary>
    public bool IsSentOncePerScene { get; init; }

    public bool HidesErrorMessage { get; init; }

    public string Value(string requestedName)
    {
        foreach (var (parameterName, value) in Values)
        {
            if (parameterName == requestedName) return Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) ?? "";
        }
        return PlayerDataForRequests.GetParameterValue(requestedName);
    }

    /// <summary>Returns the URL without the server's address, so that the request can be stored and sent again later.</summary>
    public string BuildPathAndQuery() => Endpoint.BuildPathAndQuery(Value, ServerSettings.Current);
}
