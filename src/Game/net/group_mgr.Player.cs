using System.Net;

namespace Tarnvik.Net;

/// <summary>The server's copy of the player.</summary>
public sealed partial class group_mgr
{
    /// <summary>Under which the player's rank by cups is stored, and the progress that the server has taken last.</summary>
    public const string PlayerCupRankKey = "myRankCup", SentLevelKey = "Last_akharinMarhale_save", SentCupKey = "Last_akharinMarhaleCUP_save";

    private const string ProfileUploadHourKey = "last_Daily_UpdateProfile";

    /// <summary>The player's own record has been read since the main page was last opened.</summary>
    public bool displayMyUser_done { get; private set; }

    /// <summary>The server has taken the player's state, by a registration or a sync.</summary>
    public Signal PlayerStateSent { get; } = new();

    /// <summary>The last such rank; 0 before the first.</summary>
    public static int PlayerCupRank => Store.GetInt(PlayerCupRankKey);

    /// <summary>The server has put the player into a group, or out of one.</summary>
    public Signal GroupChangedByServer { get; } = new();

    // ---- state

    /// <summary>What the server is told of the player's progress.</summary>
    private readonly record struct SentPlayerState(int Level, int Cup, int Coins, int Gems, int Honours)
    {
        public static SentPlayerState Now => new(
            Player.HighestLevel, Player.CupRound, Wallet.Coins.Amount, Wallet.Gems.Amount, Player.FootballWinStreak);
    }

    /// <summary>The server knows this state. What has changed while it was on its way is still to be sent.</summary>
    private void HandlePlayerStateSent(SentPlayerState sentState)
    {
        if (sentState == SentPlayerState.Now) Player.HasUnsentChanges = false;
        Store.TrySave();
        PlayerStateSent.Raise();
        ReportPurchases();
    }

    /// <summary>Sends the state of a registered player.</summary>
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
                Store.Set(SentLevelKey, sentState.Level);
                Store.Set(SentCupKey, sentState.Cup);
                HandlePlayerStateSent(sentState);
                startmyRankCupStep();
                if (TryStartHourlyProfileUpload()) startPost_Profile();
            },
            ErrorReceived = error =>
            {
                if (mayRenewAccessCode && error.HttpStatus == (int)HttpStatusCode.Forbidden) RunCoroutine(RenewAccessCode());
            },
        });
    }

    /// <summary>Once in each hour of the clock.</summary>
    private static bool TryStartHourlyProfileUpload()
    {
        var now = World.Current.Clock.LocalTime;
        var hour = now.Year * 1_000_000 + now.Month * 10_000 + now.Day * 100 + now.Hour;
        if (hour == Store.GetInt(ProfileUploadHourKey, -1)) return false;
        Store.Set(ProfileUploadHourKey, hour);
        return true;
    }

    /// <summary>Sends which boosters the player has, and the picture.</summary>
    public void startPost_Profile()
    {
        if (string.IsNullOrWhiteSpace(Player.Code))
        {
            Log.Warning("Post_Profile: code_user is empty.");
            return;
        }
        SendRequest(new(Endpoints.addProfile)
        {
            ResponseReceived = static response =>
            {
                const int MaxLoggedLength = 100;
                response = UserCtrlAccountIdentity.HidePlayerCodes(response.Trim());
                if (response == "SUCCESS") Log.Info("Post_Profile: profile_new saved successfully.");
                else Log.Warning("Post_Profile server response: " + response[..Math.Min(response.Length, MaxLoggedLength)]);
            },
        });
    }

    /// <summary>Asks for the rank of a player who plays for cups.</summary>
    public void startmyRankCupStep()
    {
        if (Player.CupRound <= 0) return;
        SendRequest(new(Endpoints.myRankCupStep_)
        {
            RecordsReceived = records =>
            {
                foreach (var (rank, cups) in Array.ConvertAll(records, static record => (record.ReadInt(0), record.ReadInt(2))))
                {
                    Store.Set(PlayerCupRankKey, rank);
                    if (cups != Store.GetInt(Player.ExpectedServerCupRoundKey)) Player.HasUnsentChanges = true;
                }
            },
        });
    }

    // ---- the player's own record

    /// <summary>Asks which group the server sees the player in. It may be behind while the player's state has not been sent.</summary>
    public void startdisplayMyUser()
    {
        if (Player.HasUnsentChanges) return;
        SendRequest(new(Endpoints.MyUserURL)
        {
            ReplacementKey = Endpoints.MyUserURL,
            RecordsReceived = records =>
            {
                var groupStates = Array.ConvertAll(records, static record => (Code: record.ReadShortText(0), Name: record.ReadShortText(1), Role: (GroupRole)record.ReadInt(2)));
                if (!Array.TrueForAll(groupStates, static candidate => IsValidGroupChange(candidate.Code, candidate.Role))) throw new FormatException("it names no group");
                displayMyUser_done = true;
                foreach (var (code, name, role) in groupStates) set_myUser(code, name, role);
            },
        });
    }

    /// <summary>The same for who can't wait for the next sync: it goes first.</summary>
    public void FetchPlayerGroup() => RunCoroutine(SyncAndFetchPlayerGroup());

    /// <summary>It counts as unread again.</summary>
    public void InvalidatePlayerGroup() => displayMyUser_done = false;

    private IEnumerator SyncAndFetchPlayerGroup()
    {
        if (Player.HasUnsentChanges) yield return RunCoroutine(SyncPlayerProgress());
        startdisplayMyUser();
    }

    /// <summary>By these two the server changes the player's group.</summary>
    private static bool IsGroupChangedByServer(GroupRole role) => role is GroupRole.Dismissed or GroupRole.Admitted;

    private static bool IsValidGroupChange(string code, GroupRole role) =>
        !IsGroupChangedByServer(role) || UserCtrlAccountIdentity.IsValidCode(code) || role == GroupRole.Dismissed && code == Player.NoGroupCode;

    private void set_myUser(string code, string name, GroupRole role)
    {
        Store.Set(Player.RoleKey, (int)role);
        if (code == Store.GetText(Player.GroupCodeKey) || !IsGroupChangedByServer(role)) return;
        Store.Set(Player.GroupCodeKey, code);
        Store.Set(Player.GroupNameKey, name);
        Store.TrySave();
        InvalidateGroupLists();
        CallAfter(1, GroupChangedByServer.Raise);
    }
}
