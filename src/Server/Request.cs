using System.Globalization;
using System.Net;

namespace Tarnvik.Server;

/// <summary>A request to the local server. <see cref="Values"/> contains the parameters of the URL and of the form in the body.</summary>
/// <param name="Time">The local time at which the request was sent.</param>
/// <param name="Path">The requested path, such as "/group/addUser.php". If the URL calls the script "/E_api.php", this is the path in its parameter
/// "path".</param>
/// <param name="PathAndQuery">The part of the URL after the host, unchanged.</param>
public sealed record Request(DateTime Time, string Method, string Path, string PathAndQuery, IReadOnlyDictionary<string, string> Values, string Body)
{
    private const string RouterScriptPath = "/E_api.php", FormContentType = "application/x-www-form-urlencoded";

    public DateTime UtcTime { get; init; }

    public IReadOnlyDictionary<string, string> Headers { get; private init; } = new Dictionary<string, string>();

    public string this[string name] => Values.TryGetValue(name, out var value) ? value : throw CreateBadRequestError($"{name} is missing");

    public int ReadInt(string parameterName) =>
        ServerResponseRecord.TryParseInt(this[parameterName], out var value) ? value : throw CreateBadRequestError($"{parameterName} isn't a number");

    public long ReadSeconds(string parameterName) =>
        long.TryParse(this[parameterName], NumberStyles.None, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw CreateBadRequestError($"{parameterName} isn't a time");

    internal static Request Parse(DateTime time, string method, string address, IEnumerable<KeyValuePair<string, string>> headers, string body)
    {
        var headersByName = new Dictionary<string, string>(headers, StringComparer.OrdinalIgnoreCase);
        var parts = address.Split('?', 2);
        var values = new Dictionary<string, string>();
        AddParameters(values, parts.ElementAtOrDefault(1) ?? "");
        var path = parts[0] == RouterScriptPath ? values.GetValueOrDefault("path", "") : parts[0];
        if (headersByName.GetValueOrDefault("Content-Type", "").StartsWith(FormContentType, StringComparison.Ordinal)) AddParameters(values, body);
        return new Request(time, method, path, address, values, body) { Headers = headersByName };
    }

    private static void AddParameters(Dictionary<string, string> parameters, string query)
    {
        foreach (var pair in query.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = pair.Split('=', 2);
            parameters[parts[0]] = WebUtility.UrlDecode(parts.ElementAtOrDefault(1) ?? "");
        }
    }

    private static RequestRefusedException CreateBadRequestError(string reason) => new(HttpStatusCode.BadRequest, reason);
}
