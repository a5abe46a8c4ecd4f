using System.Net;

namespace Tarnvik.Net;

/// <summary>What comes back. Every record ends with its separator: what stands after the last one is no record.</summary>
public enum ResponseFormat
{
    /// <summary>That something came is all that counts.</summary>
    Ignored,

    /// <summary>A word, or a text with a form of its own.</summary>
    Text,

    /// <summary>Records that end with "~".</summary>
    Records,

    /// <summary>Records that end with "-".</summary>
    DashedRecords,

    /// <summary>Single values that end with ";".</summary>
    Values,

    /// <summary>Several lists of records with "|" between them: see <see cref="ServerRequest.SectionsReceived"/>.</summary>
    Sections,
}

/// <summary>When a failure is shown to the player; it always stands in the log.</summary>
public enum FailureNoticeRule
{
    Never,
    OnMap,
    Always,
}

/// <summary>One thing that the server can be asked.</summary>
/// <param name="Path">What it is called there. It ends with "&amp;" if values follow.</param>
/// <param name="ParameterList">The names of the values in their order, with blanks between them. "name=value" is always the same.</param>
/// <param name="FailureLogPrefix">How the log line of a failure begins.</param>
public sealed record Endpoint(string Path, string ParameterList, Signature Signature, ResponseFormat ResponseFormat, FailureNoticeRule FailureNotice, string FailureLogPrefix)
{
    private const string Hash = "hash";

    private readonly string[] parameterDefinitions = ParameterList.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Asked by a form instead of an address.</summary>
    public bool IsSentAsForm { get; init; }

    /// <summary>So many seconds the game waits for an answer.</summary>
    public int TimeoutSeconds { get; init; } = group_mgr.ApiClient.DefaultTimeoutSec;

    /// <summary>Without the sign that leads on to the values.</summary>
    public string PathWithoutQuerySeparator => Path.TrimEnd('&', '?');

    /// <summary>For the log.</summary>
    public string Name => System.IO.Path.GetFileNameWithoutExtension(PathWithoutQuerySeparator);

    /// <summary>Of all values, in their order.</summary>
    public IEnumerable<string> ParameterNames => parameterDefinitions.Select(static pair => pair.Split('=')[0]);

    /// <summary>What ends each record of the answer.</summary>
    public char RecordSeparator => ResponseFormat switch
    {
        ResponseFormat.DashedRecords => '-',
        ResponseFormat.Values => ';',
        _ => '~',
    };

    /// <summary>What follows the server's address.</summary>
    /// <param name="getValue">Gives the value for a name.</param>
    public string BuildPathAndQuery(Func<string, string> getValue, ServerSettings settings) =>
        Path + string.Join('&', BuildParameters(getValue, settings).Select(static pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}"));

    /// <summary>All values with their names, and the signature at its place.</summary>
    public IEnumerable<KeyValuePair<string, string>> BuildParameters(Func<string, string> getValue, ServerSettings settings)
    {
        string Value(string name) => FindFixedValue(name) ?? getValue(name);

        foreach (var pair in parameterDefinitions)
        {
            var name = pair.Split('=')[0];
            yield return new(name, name == Hash || Signature.Method == SignatureMethod.HmacSha256 && name == "signature" ? Signature.ComputeSignature(Value, settings) : Value(name));
        }
    }

    private string? FindFixedValue(string parameterName) =>
        Array.Find(parameterDefinitions, pair => pair.StartsWith(parameterName + "=", StringComparison.Ordinal))?[(parameterName.Length + 1)..];
}
