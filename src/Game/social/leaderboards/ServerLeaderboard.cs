using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Base class for the leaderboards of players and of groups. Their entries are usually fetched only once per visit to the main page.</summary>
internal abstract class ServerLeaderboard(
    string name, string emptyText, Endpoint topEntriesEndpoint, Endpoint ownRankEndpoint, group_mgr server, Action<Element?> pinRow)
    : Leaderboard(name, emptyText, pinRow)
{
    /// <param name="rank">The best entry has rank 1.</param>
    protected abstract ListRow CreateEntryRow(ServerResponseRecord record, int rank);

    /// <param name="record">The player's own entry. Its first field is the rank, which is always above 0.</param>
    protected abstract Func<Element> CreateOwnRowFactory(ServerResponseRecord record);

    protected override void FetchLeaderboardRows() => RowList.LoadRows(
        server, new(topEntriesEndpoint) { IsSentOncePerScene = true, Failed = () => PlayerRowFactory = null }, records =>
    {
        server.SendRequest(new(ownRankEndpoint)
        {
            CancellationKey = this,
            RecordsReceived = ownRecords => PlayerRowFactory = ownRecords is [.., var ownRecord] && ownRecord.ReadInt(0) > 0
                ? CreateOwnRowFactory(ownRecord)
                : null,
            // Fetch everything again when the player reopens the list. Otherwise, the player's own row would be missing until the next visit.
            Failed = () =>
            {
                PlayerRowFactory = null;
                server.InvalidateLists(topEntriesEndpoint);
            },
        });
        return records.ParseValidRecords(record => CreateEntryRow(record, Array.IndexOf(records, record) + 1));
    });

    protected static string RemoveNoGroupPlaceholder(string groupName) => groupName == Player.NoGroupPlaceholder ? "" : groupName;
}
