namespace Tarnvik.Net;

/// <summary>Something asked of the server, and what is to happen then.</summary>
/// <param name="Values">What the request says besides what everybody knows about the player (<see cref="PlayerRequestParameters"/>).</param>
public sealed record ServerRequest(Endpoint Endpoint, params (string Name, object Value)[] Values)
{
    /// <summary>
    /// Takes the answer. It reads all of it before it changes anything: a <see cref="FormatException"/> is named in the log, and
    /// counts as no answer.
    /// </summary>
    public Action<string>? ResponseReceived { get; init; }

    /// <summary>The same for a list.</summary>
    public Action<ServerRecord[]>? RecordsReceived { get; init; }

    /// <summary>The same for several lists in one answer.</summary>
    public Action<ServerRecord[][]>? SectionsReceived { get; init; }

    /// <summary>Nothing came, or nothing of use; or there is no server to ask.</summary>
    public Action? Failed { get; init; }

    /// <summary>Before <see cref="Failed"/>, for who wants to know why: the status, and what the server said with it.</summary>
    public Action<ApiError>? ErrorReceived { get; init; }

    /// <summary>The wait is over, however it ended: also when the scene is left. Comes before the answer is handed on.</summary>
    public Action? RequestEnded { get; init; }

    /// <summary>Can't be pressed while the request is on its way, and is handed back however that ends.</summary>
    public Button? ButtonToDisable { get; init; }

    /// <summary>Where the answer is to go, such as a list. A newer question for the same place drops this one without a word.</summary>
    public object? ReplacementKey { get; init; }

    /// <summary>Stands before the path in the place of the address in use: <see cref="ServerAddress.ScoreServerUrl"/>, or an earlier one.</summary>
    public string? ServerUrl { get; init; }

    /// <summary>How often a failure that may pass is followed by another try.</summary>
    public int MaxRetries { get; init; } = group_mgr.ApiClient.DefaultRetries;

    /// <summary>The player sees that the game waits.</summary>
    public bool ShowsWaitIndicator { get; init; }

    /// <summary>After so many seconds the player goes on, and only the request still waits: for what they haven't asked themselves.</summary>
    public float? MaxWaitIndicatorSeconds { get; init; }

    /// <summary>Not asked again after an answer, until the scene is left or the list is forgotten.</summary>
    public bool IsOncePerScene { get; init; }

    /// <summary>Nobody is told of a failure but the log.</summary>
    public bool HidesFailure { get; init; }

    /// <summary>The value for one of the endpoint's names.</summary>
    public string Value(string requestedName)
    {
        foreach (var (parameterName, value) in Values)
        {
            if (parameterName == requestedName) return Convert.ToString(value, System.Globalization.CultureInfo.InvariantCulture) ?? "";
        }
        return PlayerRequestParameters.GetParameterValue(requestedName);
    }

    /// <summary>Path and values, signed, as they follow the server's address: for a request that is kept to be sent again.</summary>
    public string BuildPathAndQuery() => Endpoint.BuildPathAndQuery(Value, ServerSettings.Current);
}
