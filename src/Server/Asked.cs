using System.Globalization;
using System.Net;

namespace Tarnvik.Server;

/// <summary>One request as the server hears it.</summary>
/// <param name="Time">The wall time at which it came.</param>
/// <param name="Path">What is asked for, such as "/group/addUser.php".</param>
/// <param name="Address">The whole address after the host, as it came.</param>
public sealed record Asked(DateTime Time, string Method, string Path, string Address, IReadOnlyDictionary<string, string> Values, string Body)
{
    private const string Router = "/E_api.php", Form = "application/x-www-form-urlencoded";

    public DateTime Utc { get; init; }

    public IReadOnlyDictionary<string, string> Headers { get; private init; } = new Dictionary<string, string>();

    /// <exception cref="Refusal">It is missing.</exception>
    public string this[string name] => Values.TryGetValue(name, out var value) ? value : throw Bad($"{name} is missing");

    public int Int(string name) => Record.TryInt(this[name], out var value) ? value : throw Bad($"{name} is no number");

    public long Seconds(string name) =>
        long.TryParse(this[name], NumberStyles.None, CultureInfo.InvariantCulture, out var value) ? value : throw Bad($"{name} is no time");

    internal static Asked Read(DateTime time, string method, string address, IEnumerable<KeyValuePair<string, string>> headers, string body)
    {
        var named = new Dictionary<string, string>(headers, StringComparer.OrdinalIgnoreCase);
        var parts = address.Split('?', 2);
        var values = new Dictionary<string, string>();
        AddPairs(values, parts.ElementAtOrDefault(1) ?? "");
        var path = parts[0] == Router ? values.GetValueOrDefault("path", "") : parts[0];
        if (named.GetValueOrDefault("Content-Type", "").StartsWith(Form, StringComparison.Ordinal)) AddPairs(values, body);
        return new Asked(time, method, path, address, values, body) { Headers = named };
    }

    /// <summary>Pairs with "&amp;" between them; empty ones are passed over.</summary>
    private static void AddPairs(Dictionary<string, string> pairs, string text)
    {
        foreach (var pair in text.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = pair.Split('=', 2);
            pairs[parts[0]] = WebUtility.UrlDecode(parts.ElementAtOrDefault(1) ?? "");
        }
    }

    private static Refusal Bad(string why) => new(HttpStatusCode.BadRequest, why);
}
