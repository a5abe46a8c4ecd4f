using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A list of the best that is fetched once in a visit of the page.</summary>
internal abstract class LeaderList(string name, string nothing, Endpoint best, Endpoint own, group_mgr server, Action<Element?> pin)
    : RankedList(name, nothing, pin)
{
    /// <param name="place">From 1.</param>
    protected abstract ListRow Row(Record record, int place);

    /// <param name="record">Begins with a rank above 0.</param>
    protected abstract Func<Element> Own(Record record);

    protected override void Fetch() => List.Fill(server, new(best) { Once = true }, records =>
    {
        server.Ask(new(own) { For = this, Listed = mine => OwnRow = mine is [.., var last] && last.Int(0) > 0 ? Own(last) : null });
        return records.Readable(record => Row(record, Array.IndexOf(records, record) + 1));
    });

    protected static string Shown(string group) => group == Player.NoGroup ? "" : group;
}
