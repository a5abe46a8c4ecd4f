using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The private groups that the player has asked to be let in. They are remembered until the admin has answered: who is let in reads so
/// in their own record, and who is refused only finds the request gone.
/// </summary>
public sealed class GroupEntryRequests(group_mgr server, OwnGroup group)
{
    private const string StoreKey = "req_ozviat_GRP";

    private readonly HashSet<string> codesBeingSent = [];

    public static bool HasOpen => Store.Text(StoreKey).Length > 0;

    /// <summary>An admin has said no. Hears the name of the group.</summary>
    public Signal<string> RequestRefused { get; } = new();

    private static Store Store => World.Current.Store;

    private static IEnumerable<ServerRecord> OpenRequests => ServerRecord.Split(Store.Text(StoreKey), '~');

    public bool Has(string code) => codesBeingSent.Contains(code) || OpenRequests.Any(request => request.Text(0) == code);

    /// <summary>False while one is on its way or waits already.</summary>
    public bool TryBegin(string code) => !Has(code) && codesBeingSent.Add(code);

    public void MarkSendFailed(string code) => codesBeingSent.Remove(code);

    /// <summary>The server has it.</summary>
    public void AddSent(GroupRecord asked)
    {
        codesBeingSent.Remove(asked.Code);
        Store.Set(StoreKey, $"{Store.Text(StoreKey)}{asked.Code};{ServerRecord.ReplaceSeparators(asked.Name)}~");
        Store.TrySave();
    }

    /// <summary>Who comes into a group has no requests any more. Who leaves one may still wait for another.</summary>
    public void OnGroupChanged()
    {
        codesBeingSent.Clear();
        if (Player.IsInGroup) Store.Delete(StoreKey);
    }

    /// <summary>Has somebody answered?</summary>
    public void CheckAnswers()
    {
        server.FetchPlayerRecord();
        foreach (var request in OpenRequests) CheckAnswers(request.Text(0), request.Text(1));
    }

    private void CheckAnswers(string code, string name) => server.SendRequest(new(Endpoints.heartGroupURL, ("code_GRP", code))
    {
        ReplacementKey = (this, code),
        HidesFailure = true,
        RecordsReceived = records =>
        {
            var waits = records.ParseValid(heartClass.Of).Exists(static one => one is { IsMine: true, IsEntryRequest: true });
            // The yes may have come between the two questions.
            if (!waits) group.VerifyMembership(confirmed: () => RemoveRefused(code, name));
        },
    });

    private void RemoveRefused(string code, string name)
    {
        if (!Has(code)) return;
        Store.Set(StoreKey, string.Concat(OpenRequests.Where(request => request.Text(0) != code).Select(static request => request.RawText + '~')));
        Store.TrySave();
        RequestRefused.Raise(name);
    }
}
