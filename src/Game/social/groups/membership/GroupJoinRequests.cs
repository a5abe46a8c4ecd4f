using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>Stores the player's requests to join private groups until the groups' admins have decided.</summary>
public sealed class GroupJoinRequests(group_mgr server, JoinedGroup group)
{
    private const string PendingRequestsKey = "req_ozviat_GRP";

    private readonly HashSet<string> groupCodesOfRequestsBeingSent = [];

    public static bool HasPendingRequests => Storage.GetText(PendingRequestsKey).Length > 0;

    /// <summary>Raised with the group's name when its admin has refused the player's request.</summary>
    public Signal<string> JoinRequestRefused { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    private static IEnumerable<ServerResponseRecord> PendingRequests => ServerResponseRecord.SplitRecords(Storage.GetText(PendingRequestsKey), '~');

    public bool HasRequestFor(string groupCode) =>
        groupCodesOfRequestsBeingSent.Contains(groupCode) || PendingRequests.Any(request => request.ReadText(0) == groupCode);

    /// <summary>Marks a request to this group as being sent. Returns false if an earlier request to this group is still unanswered.</summary>
    public bool TryBeginRequest(string groupCode) => !HasRequestFor(groupCode) && groupCodesOfRequestsBeingSent.Add(groupCode);

    public void HandleSendFailure(string groupCode) => groupCodesOfRequestsBeingSent.Remove(groupCode);

    /// <summary>
    /// Stores a request that the server has received. Returns false if the player has joined a group in the meantime, because this deletes all requests.
    /// </summary>
    public bool TryAddSentRequest(GroupRecord requestedGroup)
    {
        if (!groupCodesOfRequestsBeingSent.Remove(requestedGroup.Code)) return false;
        Storage.Set(PendingRequestsKey,
            $"{Storage.GetText(PendingRequestsKey)}{requestedGroup.Code};{ServerResponseRecord.ReplaceReservedCharacters(requestedGroup.Name)}~");
        Storage.TrySave();
        return true;
    }

    /// <summary>
    /// Deletes all pending requests if the player has joined a group. After leaving a group, keeps them, because another group may still accept the player.
    /// </summary>
    public void ClearRequestsAfterGroupChange()
    {
        if (!Player.IsInGroup) return;
        groupCodesOfRequestsBeingSent.Clear();
        Storage.DeleteKey(PendingRequestsKey);
    }

    /// <summary>Asks the server whether the admins have answered the player's requests to join their groups.</summary>
    public void CheckAdminResponses()
    {
        // On a slow connection, the previous check may still be running. A new one would cancel it.
        if (server.IsRequestRunning(Endpoints.MyUserURL)) return;
        // If an admin has accepted a request, the player's record names the new group. If an admin has refused it, the server no longer has the request. Check
        // both.
        server.FetchPlayerGroup();
        foreach (var request in PendingRequests)
        {
            if (!server.IsRequestRunning((this, request.ReadText(0)))) CheckAdminResponses(request.ReadText(0), request.ReadText(1));
        }
    }

    private void CheckAdminResponses(string groupCode, string groupName) => server.SendRequest(new(Endpoints.heartGroupURL, ("code_GRP", groupCode))
    {
        CancellationKey = (this, groupCode),
        HidesErrorMessage = true,
        RecordsReceived = records =>
        {
            var isStillPending = records.ParseValidRecords(heartClass.Parse)
                .Exists(static request => request is { IsFromPlayer: true, IsGroupJoinRequest: true });
            // The request may have been accepted a moment ago, so check the player's group before treating it as refused.
            if (!isStillPending) group.VerifyMembership(onConfirmed: () => RemoveRefusedRequest(groupCode, groupName));
        },
    });

    private void RemoveRefusedRequest(string groupCode, string groupName)
    {
        if (!HasRequestFor(groupCode)) return;
        Storage.Set(PendingRequestsKey,
            string.Concat(PendingRequests.Where(request => request.ReadText(0) != groupCode).Select(static request => request.RecordText + '~')));
        Storage.TrySave();
        JoinRequestRefused.Raise(groupName);
    }
}
