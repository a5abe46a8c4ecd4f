using System.Net;

namespace Tarnvik.Net;

/// <summary>The server's copy of the player.</summary>
public sealed partial class group_mgr
{
    /// <summary>Under which the player's rank by cups is stored, and the progress that the server has taken last.</summary>
    public const string CupRankKey = "myRankCup", SentLevelKey = "Last_akharinMarhale_save", SentCupKey = "Last_akharinMarhaleCUP_save";

    private const string ProfileUploadHourKey = "last_Daily_UpdateProfile";

    /// <summary>The player's own record has been read since the main page was last opened.</summary>
    public bool displayMyUser_done { get; private set; }

    /// <summary>The server has taken the player's state, by a registration or a sync.</summary>
    public Signal PlayerStateSent { get; } = new();

    /// <summary>The last such rank; 0 before the first.</summary>
    public static int PlayerCupRank => Store.Int(CupRankKey);

    /// <summary>The server has put the player into a group, or out of one.</summary>
    public Signal GroupChangedByServer { get; } = new();

    // ---- state

    /// <summary>What the server is told of the player's progress.</summary>
    private readonly record struct PlayerState(int Level, int Cup, int Coins, int Gems, int Honours)
    {
        public static PlayerState Now => new(
            Player.HighestLevel, Player.CupStep, Wallet.Coins.Amount, Wallet.Gems.Amount, Player.FootballWinStreak);
    }

    /// <summary>The server knows this state. What has changed while it was on its way is still to be sent.</summary>
    private void OnStateSent(PlayerState sent)
    {
        if (sent == PlayerState.Now) Player.HasUnsentChanges = false;
        Store.TrySave();
        PlayerStateSent.Raise();
        ReportPurchases();
    }

    /// <summary>Sends the state of a registered player.</summary>
    public void startupdateUser() => RunCoroutine(SyncPlayerState());

    private Coroutine? Post_updateUser(bool renews = true)
    {
        var sent = PlayerState.Now;
        return SendRequest(new(Endpoints.updateUser)
        {
            Answered = answer =>
            {
                if (answer == UserNotFoundAnswer)
                {
                    RegisterAgain();
                    return;
                }
                Store.Set(SentLevelKey, sent.Level);
                Store.Set(SentCupKey, sent.Cup);
                OnStateSent(sent);
                startmyRankCupStep();
                if (TryBeginUploadHour()) startPost_Profile();
            },
            ErrorReceived = error =>
            {
                if (renews && error.HttpStatus == (int)HttpStatusCode.Forbidden) RunCoroutine(RenewAccessCode());
            },
        });
    }

    /// <summary>Once in each hour of the clock.</summary>
    private static bool TryBeginUploadHour()
    {
        var now = World.Current.Clock.LocalNow;
        var hour = now.Year * 1_000_000 + now.Month * 10_000 + now.Day * 100 + now.Hour;
        if (hour == Store.Int(ProfileUploadHourKey, -1)) return false;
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
            Answered = static answer =>
            {
                const int Shown = 100;
                answer = UserCtrlAccountIdentity.WithoutSecrets(answer.Trim());
                if (answer == "SUCCESS") Log.Info("Post_Profile: profile_new saved successfully.");
                else Log.Warning("Post_Profile server response: " + answer[..Math.Min(answer.Length, Shown)]);
            },
        });
    }

    /// <summary>Asks for the rank of a player who plays for cups.</summary>
    public void startmyRankCupStep()
    {
        if (Player.CupStep <= 0) return;
        SendRequest(new(Endpoints.myRankCupStep_)
        {
            RecordsReceived = records =>
            {
                foreach (var (rank, cups) in Array.ConvertAll(records, static record => (record.Int(0), record.Int(2))))
                {
                    Store.Set(CupRankKey, rank);
                    if (cups != Store.Int(Player.CountedCupsKey)) Player.HasUnsentChanges = true;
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
                var all = Array.ConvertAll(records, static record => (Code: record.ShortText(0), Name: record.ShortText(1), Role: (GroupRole)record.Int(2)));
                if (!Array.TrueForAll(all, static one => IsValidGroupChange(one.Code, one.Role))) throw new FormatException("it names no group");
                displayMyUser_done = true;
                foreach (var (code, name, role) in all) set_myUser(code, name, role);
            },
        });
    }

    /// <summary>The same for who can't wait for the next sync: it goes first.</summary>
    public void FetchPlayerRecord() => RunCoroutine(SyncAndFetchPlayerRecord());

    /// <summary>It counts as unread again.</summary>
    public void InvalidatePlayerRecord() => displayMyUser_done = false;

    private IEnumerator SyncAndFetchPlayerRecord()
    {
        if (Player.HasUnsentChanges) yield return RunCoroutine(SyncPlayerState());
        startdisplayMyUser();
    }

    /// <summary>By these two the server changes the player's group.</summary>
    private static bool IsGroupChange(GroupRole role) => role is GroupRole.Dismissed or GroupRole.Admitted;

    private static bool IsValidGroupChange(string code, GroupRole role) =>
        !IsGroupChange(role) || UserCtrlAccountIdentity.IsValidCode(code) || role == GroupRole.Dismissed && code == Player.NoGroup;

    private void set_myUser(string code, string name, GroupRole role)
    {
        Store.Set(Player.RoleKey, (int)role);
        if (code == Store.Text(Player.GroupKey) || !IsGroupChange(role)) return;
        Store.Set(Player.GroupKey, code);
        Store.Set(Player.GroupNameKey, name);
        Store.TrySave();
        InvalidateGroupLists();
        CallAfter(1, GroupChangedByServer.Raise);
    }
}
