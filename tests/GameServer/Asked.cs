using System.Globalization;
using System.Net;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

/// <summary>One request as the server hears it.</summary>
/// <param name="Path">What is asked for, such as "/group/addUser.php".</param>
/// <param name="Address">The whole address after the host, as it came.</param>
public sealed record Asked(DateTime Time, string Method, string Path, string Address, IReadOnlyDictionary<string, string> Values, string Body = "")
{
    /// <exception cref="Refusal">It is missing.</exception>
    public string this[string name] => Values.TryGetValue(name, out var value) ? value : throw new Refusal(HttpStatusCode.BadRequest, $"{name} is missing");

    public int Int(string name) => Record.TryInt(this[name], out var value) ? value : throw new Refusal(HttpStatusCode.BadRequest, $"{name} is no number");

    public long Seconds(string name) =>
        long.TryParse(this[name], NumberStyles.None, CultureInfo.InvariantCulture, out var value) ? value : throw new Refusal(HttpStatusCode.BadRequest, $"{name} is no time");

    /// <summary>Pairs with "&amp;" between them; empty ones are passed over.</summary>
    public static Dictionary<string, string> Pairs(string text)
    {
        var pairs = new Dictionary<string, string>();
        foreach (var pair in text.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = pair.Split('=', 2);
            pairs[parts[0]] = WebUtility.UrlDecode(parts.ElementAtOrDefault(1) ?? "");
        }
        return pairs;
    }
}

/// <summary>What the server says.</summary>
public sealed record Reply(string Text = "", HttpStatusCode Status = HttpStatusCode.OK)
{
    public TimeSpan Delay { get; init; }

    /// <summary>The line is cut instead of an answer.</summary>
    public bool Cut { get; init; }

    /// <summary>Sent in place of the text.</summary>
    public byte[]? Bytes { get; init; }
}

/// <summary>The game takes every answer with a good status for a success, so a refusal needs a bad one.</summary>
public sealed class Refusal(HttpStatusCode status, string why) : Exception(why)
{
    public HttpStatusCode Status => status;
}
