using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>
/// The private groups that the player has asked to be let in. They are remembered until the admin has answered: who is let in reads so
/// in their own record, and who is refused only finds the request gone.
/// </summary>
public sealed class GroupEntryRequests(group_mgr server, OwnGroup group)
{
    private const string OpenRequestsKey = "req_ozviat_GRP";

    private readonly HashSet<string> groupCodesBeingSent = [];

    public static bool HasOpenRequests => Store.GetText(OpenRequestsKey).Length > 0;

    /// <summary>An admin has said no. Hears the name of the group.</summary>
    public Signal<string> EntryRequestRefused { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    private static IEnumerable<ServerRecord> OpenRequests => ServerRecord.SplitRecords(Store.GetText(OpenRequestsKey), '~');

    public bool HasRequestFor(string groupCode) => groupCodesBeingSent.Contains(groupCode) || OpenRequests.Any(request => request.ReadText(0) == groupCode);

    /// <summary>False while one is on its way or waits already.</summary>
    public bool TryBeginRequest(string groupCode) => !HasRequestFor(groupCode) && groupCodesBeingSent.Add(groupCode);

    public void MarkSendFailed(string groupCode) => groupCodesBeingSent.Remove(groupCode);

    /// <summary>The server has it.</summary>
    public void AddSentRequest(GroupRecord requestedGroup)
    {
        groupCodesBeingSent.Remove(requestedGroup.Code);
        Store.Set(OpenRequestsKey, $"{Store.GetText(OpenRequestsKey)}{requestedGroup.Code};{ServerRecord.ReplaceSeparators(requestedGroup.Name)}~");
        Store.TrySave();
    }

    /// <summary>Who comes into a group has no requests any more. Who leaves one may still wait for another.</summary>
    public void ClearRequestsAfterGroupChange()
    {
        groupCodesBeingSent.Clear();
        if (Player.IsInGroup) Store.DeleteKey(OpenRequestsKey);
    }

    /// <summary>Has somebody answered?</summary>
    public void CheckAdminResponses()
    {
        server.FetchPlayerGroup();
        foreach (var request in OpenRequests) CheckAdminResponses(request.ReadText(0), request.ReadText(1));
    }

    private void CheckAdminResponses(string groupCode, string groupName) => server.SendRequest(new(Endpoints.heartGroupURL, ("code_GRP", groupCode))
    {
        ReplacementKey = (this, groupCode),
        HidesFailure = true,
        RecordsReceived = records =>
        {
            var isStillOpen = records.ParseValidRecords(heartClass.Parse).Exists(static request => request is { IsFromPlayer: true, IsGroupEntryRequest: true });
            // The yes may have come between the two questions.
            if (!isStillOpen) group.VerifyMembership(onConfirmed: () => RemoveRefusedRequest(groupCode, groupName));
        },
    });

    private void RemoveRefusedRequest(string groupCode, string groupName)
    {
        if (!HasRequestFor(groupCode)) return;
        Store.Set(OpenRequestsKey, string.Concat(OpenRequests.Where(request => request.ReadText(0) != groupCode).Select(static request => request.RecordText + '~')));
        Store.TrySave();
        EntryRequestRefused.Raise(groupName);
    }
}
