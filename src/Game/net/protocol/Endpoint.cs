using System.Net;

namespace Tarnvik.Net;

/// <summary>
/// The format of a server response. Some responses are lists, in which a separator follows each record. The game ignores any text after the last separator.
/// </summary>
public enum ResponseFormat
{
    /// <summary>The response only confirms the request. Its text isn't used.</summary>
    Ignored,

    /// <summary>A text whose format depends on the request, for example JSON.</summary>
    Text,

    /// <summary>A list of records, each followed by "~".</summary>
    Records,

    /// <summary>A list of records, each followed by "-".</summary>
    DashedRecords,

    /// <summary>A list of single values, each followed by ";".</summary>
    Values,

    /// <summary>Several lists of records with "|" between them. Use <see cref="ServerRequest.RecordListsReceived"/> to read them.</summary>
    Sections,
}

/// <summary>Determines whether the player sees a message when a request to the server fails. Failures are logged even if the player sees no message.</summary>
public enum FailureNoticeRule
{
    Never,
    OnMap,
    Always,
}

/// <summary>Describes one kind of request to the game's server.</summary>
/// <param name="Path">Ends with "&amp;" or "?" if parameters follow.</param>
/// <param name="ParameterList">The names of the parameters, separated by spaces. "name=value" is a parameter with a fixed value.</param>
public sealed record Endpoint(
    string Path, string ParameterList, SignatureScheme SignatureScheme, ResponseFormat ResponseFormat, FailureNoticeRule FailureNotice, string FailureLogPrefix)
{
    private const string Hash = "hash";

    private readonly string[] parameterDefinitions = ParameterList.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>If true, the parameters are sent as a form. Otherwise they are part of the URL.</summary>
    public bool IsSentAsForm { get; init; }

    public int RequestTimeoutSeconds { get; init; } = group_mgr.ApiClient.DefaultTimeoutSec;

    public string PathWithoutQuerySeparator => Path.TrimEnd('&', '?');

    /// <summary>The name of this request in log messages.</summary>
    public string Name => System.IO.Path.GetFileNameWithoutExtension(PathWithoutQuerySeparator);

    public IEnumerable<string> ParameterNames => parameterDefinitions.Select(static pair => pair.Split('=')[0]);

    public char RecordSeparator => ResponseFormat switch
    {
        ResponseFormat.DashedRecords => '-',
        ResponseFormat.Values => ';',
        _ => '~',
    };

    /// <summary>Returns everything that follows the server's address in the URL: path, parameters and signature.</summary>
    /// <param name="getValue">Returns the value of a parameter, given its name.</param>
    public string BuildPathAndQuery(Func<string, string> getValue, ServerSettings settings) =>
        Path + string.Join('&', BuildParameters(getValue, settings).Select(static pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}"));

    /// <summary>Returns all parameters, including the signature, in the order of <see cref="ParameterList"/>.</summary>
    public IEnumerable<KeyValuePair<string, string>> BuildParameters(Func<string, string> getValue, ServerSettings settings)
    {
        string Value(string name) => FindFixedParameterValue(name) ?? getValue(name);

        foreach (var pair in parameterDefinitions)
        {
            var name = pair.Split('=')[0];
            yield return new(name, name == Hash || SignatureScheme.Method == SignatureMethod.HmacSha256 && name == "signature"
                ? SignatureScheme.ComputeSignature(Value, settings)
                : Value(name));
        }
    }

    private string? FindFixedParameterValue(string parameterName) =>
        Array.Find(parameterDefinitions, pair => pair.StartsWith(parameterName + "=", StringComparison.Ordinal))?[(parameterName.Length + 1)..];
}
