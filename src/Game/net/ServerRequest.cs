namespace Tarnvik.Net;

/// <summary>A request to the game's server, with the actions to run when it ends.</summary>
/// <param name="Values">The parameters of this request. Those about the player are added automatically (see <see cref="PlayerRequestParameters"/>).</param>
public sealed record ServerRequest(Endpoint Endpoint, params (string Name, object Value)[] Values)
{
    /// <summary>
    /// Handles the response. It must read the whole response before it changes anything. If it throws a <see cref="FormatException"/>, this is logged, and the
    /// request counts as failed.
    /// </summary>
    public Action<string>? ResponseReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that is a list of records.</summary>
    public Action<ServerRecord[]>? RecordsReceived { get; init; }

    /// <summary>Like <see cref="ResponseReceived"/>, but for a response that contains several lists.</summary>
    public Action<ServerRecord[][]>? SectionsReceived { get; init; }

    /// <summary>Called if there is no valid response, or no server.</summary>
    public Action? Failed { get; init; }

    /// <summary>Called before <see cref="Failed"/>, with the HTTP status and the text that the server has sent with it.</summary>
    public Action<ApiError>? ErrorReceived { get; init; }

    /// <summary>
    /// Called when the request has ended for any reason, even if the player has left the scene. If there is a response, it is handled after this call.
    /// </summary>
    public Action? RequestEnded { get; init; }

    /// <summary>This button is disabled until the request has ended.</summary>
    public Button? ButtonToDisable { get; init; }

    /// <summary>The object that will show the response, such as a list. A later request with the same object cancels this one without an error.</summary>
    public object? ReplacementKey { get; init; }

    /// <summary>The address of the server, if the request goes to another one than usual. Null for the server that the game is using.</summary>
    public string? ServerUrl { get; init; }

    /// <summary>How often the request is sent again after a temporary error.</summary>
    public int MaxRetries { get; init; } = group_mgr.ApiClient.DefaultRetries;

    /// <summary>If true, the player sees a wait indicator until the request has ended.</summary>
    public bool ShowsWaitIndicator { get; init; }

    /// <summary>
    /// Hides the wait indicator after this time, although the request continues. Use this if the player hasn't started the request, so that they needn't wait
    /// for it.
    /// </summary>
    public float? MaxWaitIndicatorSeconds { get; init; }

    /// <summary>
    /// If true, the request is sent only once in each scene. After an error or <see cref="group_mgr.InvalidateLists"/>, it can be sent again.
    /// </summary>
    public bool IsOncePerScene { get; init; }

    /// <summary>If true, an error is only logged, and the player doesn't see a message.</summary>
    public bool HidesFailure { get; init; }

    /// <summary>Returns the value of a request parameter. If this request doesn't contain it, the value comes from the player's data.</summary>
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
