using System.Globalization;

namespace Tarnvik.Server;

/// <summary>
/// One concern of the town: one file in "offices" and one line in <see cref="Town"/>. Its constructor says what it answers. What it
/// must remember stands in a <see cref="Town.Data{T}"/>, or in its own part of <see cref="Citizen"/> or <see cref="TownGroup"/>.
/// </summary>
public abstract class TownService(Town town)
{
    /// <summary>So many rows has a list of the best.</summary>
    protected const int LeaderboardRows = 100;

    protected Town Town => town;

    protected long Now => town.Now;

    /// <summary>What the residents have done in this time, whether or not the game ran.</summary>
    protected internal virtual void Simulate(TimeRange time) { }

    protected void Answer(Endpoint endpoint, Func<Request, string> answer) => town.Route(endpoint.PathWithoutSeparator, answer);

    /// <summary>For what doesn't stand behind the router.</summary>
    protected void Answer(string path, Func<Request, string> answer) => town.Route(path, answer);

    /// <summary>What is only to be noted.</summary>
    protected void Receive(Endpoint endpoint, Action<Request> note) => Answer(endpoint, asked =>
    {
        note(asked);
        return "";
    });

    /// <summary>The player whom a request names.</summary>
    protected Citizen PlayerOf(Request asked) => town.FindOrAdd(asked["code_user"]);

    /// <summary>Records, each with its separator at the end. What would end a record or a field can't stand in one.</summary>
    protected static string Rows<T>(IEnumerable<T> some, Func<T, int, object[]> fields, char separator = '~') =>
        string.Concat(some.Select((one, place) => string.Join(';', fields(one, place).Select(field => Escape(field, separator))) + separator));

    protected static string Rows<T>(IEnumerable<T> some, Func<T, object[]> fields, char separator = '~') =>
        Rows(some, (one, _) => fields(one), separator);

    protected static string Row(params object[] fields) => Rows([fields], static same => same);

    protected static string Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture)!;

    /// <summary>1 for the first.</summary>
    protected static int Rank<T>(IEnumerable<T> ranked, T one) where T : class => ranked.TakeWhile(other => other != one).Count() + 1;

    /// <summary>Gold, silver and bronze for the first three.</summary>
    protected static int Shoe(int place) => place < 3 ? 3 - place : 0;

    protected static T Pick<T>(Random dice, IReadOnlyList<T> some) => some[dice.Next(some.Count)];

    /// <summary>Drops the oldest of a list that grows at its end.</summary>
    protected static void KeepLast<T>(List<T> list, int count) => list.RemoveRange(0, Math.Max(0, list.Count - count));

    private static string Escape(object field, char separator) =>
        Text(field).Replace(';', ',').Replace('~', '_').Replace('|', '_').Replace(separator, '_');
}
