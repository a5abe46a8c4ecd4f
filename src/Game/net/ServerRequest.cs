namespace Tarnvik.Net;

/// <summary>A request to the game's server, with the actions to run when it ends.</summary>
/// <param name="Values">The parameters of this request. Parameters that describe the player are added automatically (see
/// <see cref="PlayerRequestParameters"/>).</param>
public sealed record ServerRequest(Endpoint Endpoint, params (string Name, object Value)[] Values)
{
    /// <summary>
    /// Handles the response. The handler must read the whole response before it changes any data. If the handler throws a <see cref="FormatException"/>, the
    /// error is logged, and the request counts as failed.
    /// </summary>
    public Action<string>? ResponseReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that is a list of records.</summary>
    public Action<ServerRecord[]>? RecordsReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that contains several lists.</summary>
    public Action<ServerRecord[][]>? RecordListsReceived { get; init; }

    /// <summary>Called if the request has failed. This means that there is no server, or no valid response.</summary>
    public Action? Failed { get; init; }

    /// <summary>
    /// Called before <see cref="Failed"/> if the server has sent an error status or no response. Provides this status and the text of the response.
    /// </summary>
    public Action<ApiError>? ErrorReceived { get; init; }

    /// <summary>
    /// Called when the request has ended for any reason, even if the player has left the scene. The response is handled only after this call.
    /// </summary>
    public Action? RequestEnded { get; init; }

    /// <summary>This button is disabled until the request has ended.</summary>
    public Button? ButtonToDisable { get; init; }

    /// <summary>Usually the object that will show the response, such as a list. A later request with the same key cancels this one without an error.</summary>
    public object? ReplacementKey { get; init; }

    /// <summary>The address of the server for this request. Null for the server that the game normally uses.</summary>
    public string? ServerUrl { get; init; }

    /// <summary>The request is sent again at most this many times, and only after temporary errors.</summary>
    public int MaxRetries { get; init; } = group_mgr.ApiClient.DefaultRetries;

    public bool ShowsWaitIndicator { get; init; }

    /// <summary>
    /// Hides the wait indicator after this time, although the request continues. Use this for requests that the player hasn't started, so that the player
    /// doesn't have to wait for them.
    /// </summary>
    public float? MaxWaitIndicatorSeconds { get; init; }

    /// <summary>
    /// If true, the request is sent only once in each scene. After an error, or after a call of <see cref="group_mgr.InvalidateLists"/>, it can be sent again.
    /// </summary>
    public bool IsOncePerScene { get; init; }

    /// <summary>If true, an error is only logged, and the player doesn't see a message.</summary>
    public bool HidesErrorMessage { get; init; }

    /// <summary>Returns the value of a request parameter. If this request doesn't define the parameter, the value comes from the player's data.</summary>
    public string Value(string requestedName)
    {
        foreach (var (parameterName, value) in Values)
        {
            if (parameterName == requestedName) return Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) ?? "";
        }
        return PlayerRequestParameters.GetParameterValue(requestedName);
    }

    /// <summary>
    /// Returns the path and all parameters with their signature, but without the server's address. The result can be stored to send the request again later.
    /// </summary>
    public string BuildPathAndQuery() => Endpoint.BuildPathAndQuery(Value, ServerSettings.Current);
}
