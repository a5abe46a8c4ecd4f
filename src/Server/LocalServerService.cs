using System.Globalization;

namespace Tarnvik.Server;

/// <summary>Base class for the parts of the local server. Each service is responsible for one feature, such as the chat.</summary>
public abstract class LocalServerService(ServerState state)
{
    protected const int MaxLeaderboardRows = 100;

    /// <summary>
    /// The server's state. Services save their data with <see cref="ServerState.GetOrCreateData{T}"/> or in properties of players and groups.
    /// </summary>
    protected ServerState State => state;

    protected long Now => state.Now;

    /// <summary>Performs the simulated players' actions in this time range, even if the game was closed at the time.</summary>
    protected internal virtual void SimulatePlayers(TimeRange timeRange) { }

    protected void AddRequestHandler(Endpoint endpoint, Func<Request, string> createResponse) =>
        state.AddRequestHandler(endpoint.PathWithoutQuerySeparator, createResponse);

    /// <summary>Registers a handler for one of the few paths that have no <see cref="Endpoint"/>.</summary>
    protected void AddRequestHandler(string path, Func<Request, string> createResponse) => state.AddRequestHandler(path, createResponse);

    protected void AddHandlerWithoutResponse(Endpoint endpoint, Action<Request> handleRequest) => AddRequestHandler(endpoint, request =>
    {
        handleRequest(request);
        return "";
    });

    protected ServerPlayer GetPlayer(Request request) => state.FindOrAddPlayer(request["code_user"]);

    /// <summary>Formats each item as a record: its fields with ';' between them, and the separator at the end.</summary>
    protected static string FormatRecords<T>(IEnumerable<T> items, Func<T, int, object[]> getFields, char separator = '~') =>
        string.Concat(items.Select((item, index) => string.Join(';', getFields(item, index).Select(field => EscapeField(field, separator))) + separator));

    protected static string FormatRecords<T>(IEnumerable<T> items, Func<T, object[]> getFields, char separator = '~') =>
        FormatRecords(items, (element, _) => getFields(element), separator);

    protected static string FormatRecord(params object[] fields) => FormatRecords([fields], static recordFields => recordFields);

    protected static string ToInvariantText(object value) => Convert.ToString(value, CultureInfo.InvariantCulture)!;

    protected static int GetRank<T>(IEnumerable<T> rankedItems, T item) where T : class => rankedItems.TakeWhile(other => other != item).Count() + 1;

    /// <summary>Returns the player's award for football levels won in a row: 3 for a golden shoe, 2 for silver, 1 for bronze, and 0 for none.</summary>
    protected int GetFootballAwardLevel(ServerPlayer player) =>
        Math.Clamp(player.IsSimulated ? state.CreateRandom("shoe", player.Code).Next(-6, 4) : player.FootballWinStreak, 0, 3);

    protected static T PickRandom<T>(Random random, IReadOnlyList<T> items) => items[random.Next(items.Count)];

    protected static void KeepLastItems<T>(List<T> list, int maxCount) => list.RemoveRange(0, Math.Max(0, list.Count - maxCount));

    private static string EscapeField(object field, char separator) =>
        ToInvariantText(field).Replace(';', ',').Replace('~', '_').Replace('|', '_').Replace(separator, '_');
}
