using Tarnvik.MainPage;
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A list of the best that is fetched once in a visit of the page, and the player's own rank, which follows it.</summary>
internal abstract class LeaderList : Component
{
    private readonly group_mgr server;
    private readonly Action<Element?> pin;
    private readonly Endpoint best, own;
    private Func<Element>? ownRow;

    /// <param name="pin">Shows a row under the list, or none.</param>
    protected LeaderList(string name, string nothing, Endpoint best, Endpoint own, group_mgr server, Action<Element?> pin)
    {
        this.server = server;
        this.pin = pin;
        this.best = best;
        this.own = own;
        List = new ServerList(name, nothing, "leaderboard");
        List.Add(this);
    }

    public ServerList List { get; }

    /// <param name="place">From 1.</param>
    protected abstract ListRow Row(Record record, int place);

    /// <param name="record">Begins with a rank above 0.</param>
    protected abstract Func<Element> OwnRow(Record record);

    protected override void OnEnabled()
    {
        // A frame later, when the list that gave way has taken its own row along.
        Later(0, ShowOwn);
        List.Fill(server, new(best) { Once = true }, records =>
        {
            server.Ask(new(own) { For = this, Listed = TakeOwn });
            return records.Readable(record => Row(record, Array.IndexOf(records, record) + 1));
        });
    }

    protected override void OnDisabled()
    {
        if (!List.Active) pin(null);
    }

    private void TakeOwn(Record[] records)
    {
        ownRow = records is [.., var last] && last.Int(0) > 0 ? OwnRow(last) : null;
        ShowOwn();
    }

    private void ShowOwn()
    {
        if (IsActive) pin(ownRow?.Invoke());
    }

    protected static string Shown(string group) => group == Player.NoGroup ? "" : group;
}
