using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A list of the best that is fetched once in a visit of the page.</summary>
internal abstract class ServerLeaderboardList(string name, string emptyText, Endpoint topEntriesEndpoint, Endpoint ownRankEndpoint, group_mgr server, Action<Element?> pinRow)
    : LeaderboardList(name, emptyText, pinRow)
{
    /// <param name="rank">From 1.</param>
    protected abstract ListRow CreateEntryRow(ServerRecord record, int rank);

    /// <param name="record">Begins with a rank above 0.</param>
    protected abstract Func<Element> CreateOwnRowFactory(ServerRecord record);

    protected override void FetchLeaderboardRows() => List.LoadRows(server, new(topEntriesEndpoint) { IsOncePerScene = true }, records =>
    {
        server.SendRequest(new(ownRankEndpoint) { ReplacementKey = this, RecordsReceived = ownRecords => OwnRowFactory = ownRecords is [.., var ownRecord] && ownRecord.ReadInt(0) > 0 ? CreateOwnRowFactory(ownRecord) : null });
        return records.ParseValidRecords(record => CreateEntryRow(record, Array.IndexOf(records, record) + 1));
    });

    protected static string GetGroupNameOrEmpty(string groupName) => groupName == Player.NoGroupCode ? "" : groupName;
}
