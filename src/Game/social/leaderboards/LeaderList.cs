using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A list of the best that is fetched once in a visit of the page.</summary>
internal abstract class LeaderList(string name, string nothing, Endpoint best, Endpoint own, group_mgr server, Action<Element?> pin)
    : RankedList(name, nothing, pin)
{
    /// <param name="place">From 1.</param>
    protected abstract ListRow CreateRow(ServerRecord record, int place);

    /// <param name="record">Begins with a rank above 0.</param>
    protected abstract Func<Element> CreateOwnRow(ServerRecord record);

    protected override void FetchRows() => List.LoadRows(server, new(best) { IsOncePerScene = true }, records =>
    {
        server.SendRequest(new(own) { ReplacementKey = this, RecordsReceived = mine => OwnRowFactory = mine is [.., var last] && last.Int(0) > 0 ? CreateOwnRow(last) : null });
        return records.ParseValid(record => CreateRow(record, Array.IndexOf(records, record) + 1));
    });

    protected static string GroupText(string group) => group == Player.NoGroup ? "" : group;
}
