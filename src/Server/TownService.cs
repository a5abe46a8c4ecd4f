using System.Globalization;

namespace Tarnvik.Server;

/// <summary>
/// Answers the requests of one feature. The constructor registers the handlers, and <see cref="Town"/> creates all services. Data to be
/// saved goes into <see cref="Town.Data{T}"/>, or into the service's own part of <see cref="Citizen"/> or <see cref="TownGroup"/>.
/// </summary>
public abstract class TownService(Town town)
{
    protected const int LeaderboardRows = 100;

    protected Town Town => town;

    protected long Now => town.Now;

    /// <summary>Lets the simulated players act during this time, which may include days when the game was closed.</summary>
    protected internal virtual void Simulate(TimeRange time) { }

    protected void Answer(Endpoint endpoint, Func<Request, string> answer) => town.Route(endpoint.PathWithoutSeparator, answer);

    /// <summary>For the few paths that have no <see cref="Endpoint"/>.</summary>
    protected void Answer(string path, Func<Request, string> answer) => town.Route(path, answer);

    /// <summary>Registers a handler for requests that get an empty answer.</summary>
    protected void Receive(Endpoint endpoint, Action<Request> note) => Answer(endpoint, asked =>
    {
        note(asked);
        return "";
    });

    /// <summary>The player who is named in the request. An unknown player is added.</summary>
    protected Citizen PlayerOf(Request asked) => town.FindOrAdd(asked["code_user"]);

    /// <summary>
    /// One record for each item: its fields joined by ';', and the separator at the end. Both characters are replaced within fields.
    /// </summary>
    protected static string Rows<T>(IEnumerable<T> some, Func<T, int, object[]> fields, char separator = '~') =>
        string.Concat(some.Select((one, place) => string.Join(';', fields(one, place).Select(field => Escape(field, separator))) + separator));

    protected static string Rows<T>(IEnumerable<T> some, Func<T, object[]> fields, char separator = '~') =>
        Rows(some, (one, _) => fields(one), separator);

    protected static string Row(params object[] fields) => Rows([fields], static same => same);

    protected static string Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture)!;

    /// <summary>The item's position in the list, from 1.</summary>
    protected static int Rank<T>(IEnumerable<T> ranked, T one) where T : class => ranked.TakeWhile(other => other != one).Count() + 1;

    /// <summary>The shoe that marks the first three players: 3 is gold, 2 silver, 1 bronze and 0 none. The place counts from 0.</summary>
    protected static int Shoe(int place) => place < 3 ? 3 - place : 0;

    protected static T Pick<T>(Random dice, IReadOnlyList<T> some) => some[dice.Next(some.Count)];

    /// <summary>Removes the oldest items, which come first in the list.</summary>
    protected static void KeepLast<T>(List<T> list, int count) => list.RemoveRange(0, Math.Max(0, list.Count - count));

    private static string Escape(object field, char separator) =>
        Text(field).Replace(';', ',').Replace('~', '_').Replace('|', '_').Replace(separator, '_');
}
