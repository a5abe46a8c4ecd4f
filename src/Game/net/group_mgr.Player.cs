using System.Net;

namespace Tarnvik.Net;

/// <summary>This part sends the player's progress to the server. It also requests the player's group and rank.</summary>
public sealed partial class group_mgr
{
    public const string PlayerCupRankKey = "myRankCup", SentLevelKey = "Last_akharinMarhale_save", SentCupKey = "Last_akharinMarhaleCUP_save";

    private const string ProfileUploadHourKey = "last_Daily_UpdateProfile";

    /// <summary>True if the player's group was loaded from the server and is still up to date. If false, the groups tab requests the group.</summary>
    public bool displayMyUser_done { get; private set; }

    public Signal PlayerStateSent { get; } = new();

    /// <summary>The player's last known rank in the cup. 0 if the rank is unknown.</summary>
    public static int PlayerCupRank => Storage.GetInt(PlayerCupRankKey);

    /// <summary>Raised when the server has added the player to a group, or removed them from one.</summary>
    public Signal GroupChangedByServer { get; } = new();

    // ---- progress

    /// <summary>
    /// A copy of the progress that the game sends to the server. After the response, the game compares this copy with the current progress to find newer
    /// changes.
    /// </summary>
    private readonly record struct SentPlayerState(int Level, int Cup, int Coins, int Gems, int Honours)
    {
        public static SentPlayerState Now => new(
            Player.HighestLevel, Player.CupRound, Wallet.Coins.Amount, Wallet.Gems.Amount, Player.FootballWinStreak);
    }

    /// <summary>
    /// Called when the server has received the player's progress. If the player has made more progress in the meantime, the progress stays marked as unsent.
    /// </summary>
    private void HandlePlayerStateSent(SentPlayerState sentState)
    {
        if (sentState == SentPlayerState.Now) Player.HasUnsentChanges = false;
        Storage.TrySave();
        PlayerStateSent.Raise();
        ReportPurchases();
    }

    public void startupdateUser() => RunCoroutine(SyncPlayerProgress());

    private Coroutine? Post_updateUser(bool mayRenewAccessCode = true)
    {
        var sentState = SentPlayerState.Now;
        return SendRequest(new(Endpoints.updateUser)
        {
            ResponseReceived = response =>
            {
                if (response == UserNotFoundResponse)
                {
                    RegisterPlayerAgain();
                    return;
                }
                Storage.Set(SentLevelKey, sentState.Level);
                Storage.Set(SentCupKey, sentState.Cup);
                HandlePlayerStateSent(sentState);
                if (MustRejoinGroup) RestoreGroupMembership();
                startmyRankCupStep();
                if (TryStartHourlyProfileUpload()) startPost_Profile();
            },
            ErrorReceived = error =>
            {
                if (mayRenewAccessCode && error.HttpStatus == (int)HttpStatusCode.Forbidden) RunCoroutine(RenewAccessCode());
            },
        });
    }

    private static bool TryStartHourlyProfileUpload()
    {
        var now = World.Current.Clock.LocalTime;
        var hour = now.Year * 1_000_000 + now.Month * 10_000 + now.Day * 100 + now.Hour;
        if (hour == Storage.GetInt(ProfileUploadHourKey, -1)) return false;
        Storage.Set(ProfileUploadHourKey, hour);
        return true;
    }

    /// <summary>Sends the player's profile to the server: their avatar and the number of their boosters.</summary>
    public void startPost_Profile()
    {
        if (string.IsNullOrWhiteSpace(Player.Id))
        {
            Log.Warning("Post_Profile: code_user is empty.");
            return;
        }
        SendRequest(new(Endpoints.addProfile)
        {
            ResponseReceived = static response =>
            {
                const int MaxLoggedLength = 100;
                response = UserCtrlAccountIdentity.HidePlayerCodes(response);
                if (response == "SUCCESS") Log.Info("Post_Profile: profile_new saved successfully.");
                else Log.Warning("Post_Profile server response: " + response[..Math.Min(response.Length, MaxLoggedLength)]);
            },
        });
    }

    public void startmyRankCupStep()
    {
        if (Player.CupRound <= 0) return;
        SendRequest(new(Endpoints.myRankCupStep_)
        {
            RecordsReceived = records =>
            {
                foreach (var (rank, cups) in Array.ConvertAll(records, static record => (record.ReadInt(0), record.ReadInt(2))))
                {
                    Storage.Set(PlayerCupRankKey, rank);
                    if (cups != Storage.GetInt(Player.CupRoundToCompareWithServerKey)) Player.HasUnsentChanges = true;
                }
            },
        });
    }

    // ---- the player's group

    /// <summary>
    /// Requests the player's group from the server. Does nothing while the player has unsent progress, because the server's data is then out of date.
    /// </summary>
    public void startdisplayMyUser()
    {
        if (Player.HasUnsentChanges) return;
        SendRequest(new(Endpoints.MyUserURL)
        {
            CancellationKey = Endpoints.MyUserURL,
            RecordsReceived = records =>
            {
                var groupStates = Array.ConvertAll(
                    records, static record =>
                        (Code: record.ReadNameOrId(0), Name: record.ReadNameOrId(1), Role: (GroupRole)record.ReadInt(2)));
                if (!Array.TrueForAll(groupStates, static candidate => IsValidGroupChange(candidate.Code, candidate.Role)))
                    throw new FormatException("it doesn't name a group");
                displayMyUser_done = true;
                foreach (var (code, name, role) in groupStates) set_myUser(code, name, role);
            },
        });
    }

    public void FetchPlayerGroup() => RunCoroutine(SyncAndFetchPlayerGroup());

    /// <summary>Marks the player's group as out of date, so that the groups tab requests it again.</summary>
    public void InvalidatePlayerGroup() => displayMyUser_done = false;

    private IEnumerator SyncAndFetchPlayerGroup()
    {
        if (Player.HasUnsentChanges) yield return RunCoroutine(SyncPlayerProgress());
        startdisplayMyUser();
    }

    /// <summary>True if the server uses this role to report that the player was added to a group or removed from one.</summary>
    private static bool IsGroupChangedByServer(GroupRole role) => role is GroupRole.Dismissed or GroupRole.Admitted;

    private static bool IsValidGroupChange(string code, GroupRole role) =>
        !IsGroupChangedByServer(role) || UserCtrlAccountIdentity.IsValidCode(code) || role == GroupRole.Dismissed && code == Player.NoGroupPlaceholder;

    private void set_myUser(string code, string name, GroupRole role)
    {
        Storage.Set(Player.RoleKey, (int)role);
        if (code == Storage.GetText(Player.GroupCodeKey) || !IsGroupChangedByServer(role)) return;
        Storage.Set(Player.GroupCodeKey, code);
        Storage.Set(Player.GroupNameKey, name);
        Storage.TrySave();
        InvalidateGroupLists();
        CallAfter(1, GroupChangedByServer.Raise);
    }
}
