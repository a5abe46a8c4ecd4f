using System.Net;

namespace Tarnvik.Net;

/// <summary>What comes back. Every record ends with its separator: what stands after the last one is no record.</summary>
public enum Answer
{
    /// <summary>That something came is all that counts.</summary>
    Any,

    /// <summary>A word, or a text with a form of its own.</summary>
    Text,

    /// <summary>Records that end with "~".</summary>
    Records,

    /// <summary>Records that end with "-".</summary>
    Dashed,

    /// <summary>Single values that end with ";".</summary>
    Values,

    /// <summary>Several lists of records with "|" between them: see <see cref="Question.Sectioned"/>.</summary>
    Sections,
}

/// <summary>When a failure is shown to the player; it always stands in the log.</summary>
public enum Notice
{
    Never,
    OnMap,
    Always,
}

/// <summary>One thing that the server can be asked.</summary>
/// <param name="Path">What it is called there. It ends with "&amp;" if values follow.</param>
/// <param name="Pairs">The names of the values in their order, with blanks between them. "name=value" is always the same.</param>
/// <param name="Complaint">How the log line of a failure begins.</param>
public sealed record Endpoint(string Path, string Pairs, Signature Signature, Answer Answer, Notice Notice, string Complaint)
{
    private const string Hash = "hash";

    private readonly string[] pairs = Pairs.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Asked by a form instead of an address.</summary>
    public bool IsForm { get; init; }

    /// <summary>So many seconds the game waits for an answer.</summary>
    public int Patience { get; init; } = group_mgr.ApiClient.DefaultTimeoutSec;

    /// <summary>Without the sign that leads on to the values.</summary>
    public string BarePath => Path.TrimEnd('&', '?');

    /// <summary>For the log.</summary>
    public string Name => System.IO.Path.GetFileNameWithoutExtension(BarePath);

    /// <summary>Of all values, in their order.</summary>
    public IEnumerable<string> Names => pairs.Select(static pair => pair.Split('=')[0]);

    /// <summary>What ends each record of the answer.</summary>
    public char Separator => Answer switch
    {
        Answer.Dashed => '-',
        Answer.Values => ';',
        _ => '~',
    };

    /// <summary>What follows the server's address.</summary>
    /// <param name="values">Gives the value for a name.</param>
    public string Query(Func<string, string> values, ServerSettings keys) =>
        Path + string.Join('&', Filled(values, keys).Select(static pair => $"{pair.Key}={WebUtility.UrlEncode(pair.Value)}"));

    /// <summary>All values with their names, and the signature at its place.</summary>
    public IEnumerable<KeyValuePair<string, string>> Filled(Func<string, string> values, ServerSettings keys)
    {
        string Value(string name) => Constant(name) ?? values(name);

        foreach (var pair in pairs)
        {
            var name = pair.Split('=')[0];
            yield return new(name, name == Hash || Signature.Seal == Seal.Record && name == "signature" ? Signature.Of(Value, keys) : Value(name));
        }
    }

    private string? Constant(string name) =>
        Array.Find(pairs, pair => pair.StartsWith(name + "=", StringComparison.Ordinal))?[(name.Length + 1)..];
}
