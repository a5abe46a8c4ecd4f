using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Stores the player's requests to join private groups until the groups' admins have decided.</summary>
public sealed class GroupEntryRequests(group_mgr server, OwnGroup group)
{
    private const string OpenRequestsKey = "req_ozviat_GRP";

    private readonly HashSet<string> groupCodesBeingSent = [];

    public static bool HasOpenRequests => Store.GetText(OpenRequestsKey).Length > 0;

    /// <summary>Raised with the group's name when its admin has refused the player's request.</summary>
    public Signal<string> EntryRequestRefused { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    private static IEnumerable<ServerRecord> OpenRequests => ServerRecord.SplitRecords(Store.GetText(OpenRequestsKey), '~');

    public bool HasRequestFor(string groupCode) => groupCodesBeingSent.Contains(groupCode) || OpenRequests.Any(request => request.ReadText(0) == groupCode);

    /// <summary>Marks a request to this group as being sent. Returns false if the player is still waiting for the answer to an earlier request.</summary>
    public bool TryBeginRequest(string groupCode) => !HasRequestFor(groupCode) && groupCodesBeingSent.Add(groupCode);

    public void HandleSendFailure(string groupCode) => groupCodesBeingSent.Remove(groupCode);

    public void AddSentRequest(GroupRecord requestedGroup)
    {
        groupCodesBeingSent.Remove(requestedGroup.Code);
        Store.Set(OpenRequestsKey, $"{Store.GetText(OpenRequestsKey)}{requestedGroup.Code};{ServerRecord.ReplaceSeparators(requestedGroup.Name)}~");
        Store.TrySave();
    }

    /// <summary>
    /// Deletes all open requests if the player has joined a group. After leaving a group, keeps them, because another group may still accept the player.
    /// </summary>
    public void ClearRequestsAfterGroupChange()
    {
        groupCodesBeingSent.Clear();
        if (Player.IsInGroup) Store.DeleteKey(OpenRequestsKey);
    }

    /// <summary>Asks the server whether the admins have answered the player's requests to join their groups.</summary>
    public void CheckAdminResponses()
    {
        // If an admin has accepted a request, the player's record names the new group. If an admin has refused it, the server no longer has the request. Check
        // both.
        server.FetchPlayerGroup();
        foreach (var request in OpenRequests) CheckAdminResponses(request.ReadText(0), request.ReadText(1));
    }

    private void CheckAdminResponses(string groupCode, string groupName) => server.SendRequest(new(Endpoints.heartGroupURL, ("code_GRP", groupCode))
    {
        CancellationKey = (this, groupCode),
        HidesErrorMessage = true,
        RecordsReceived = records =>
        {
            var isStillOpen = records.ParseValidRecords(heartClass.Parse)
                .Exists(static request => request is { IsFromPlayer: true, IsGroupEntryRequest: true });
            // The request may have been accepted a moment ago, so check the player's group before treating it as refused.
            if (!isStillOpen) group.VerifyMembership(onConfirmed: () => RemoveRefusedRequest(groupCode, groupName));
        },
    });

    private void RemoveRefusedRequest(string groupCode, string groupName)
    {
        if (!HasRequestFor(groupCode)) return;
        Store.Set(OpenRequestsKey,
            string.Concat(OpenRequests.Where(request => request.ReadText(0) != groupCode).Select(static request => request.RecordText + '~')));
        Store.TrySave();
        EntryRequestRefused.Raise(groupName);
    }
}
