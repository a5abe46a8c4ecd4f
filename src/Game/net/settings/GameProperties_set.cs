namespace Tarnvik.Net;

/// <summary>Stores the game's settings that the server has sent. An invalid response changes nothing.</summary>
public sealed class GameProperties_set
{
    public const string LevelCountKey = "N_marhale_cup", MinVersionKey = "vn_kamtarin";

    /// <summary>Storage keys of settings with which the server turns features on and off.</summary>
    public const string GroupBattleStatusKey = "GrpBattle_status", NationalCupStatusKey = "IranCup_status", TenStepChallengeStatusKey = "ch_big_status";

    /// <summary>Storage keys for the player's participant number and stars in the national cup, a competition between players.</summary>
    public const string NationalCupNumberKey = "user_IranCup_id", NationalCupStarsKey = "star_user_IranCup";

    private const string LastAnnouncementKey = "instaDisc", NoAnnouncement = "-";

    /// <summary>Raised after new settings from the server have been stored, but not if the response only changes the server's address.</summary>
    public Signal<GameSettingsResponse> Applied { get; } = new();

    /// <summary>The last announcement that <see cref="AnnouncementReceived"/> has reported since the start of the game.</summary>
    private static readonly PerWorldValue<string?> lastAnnouncement = new();

    /// <summary>Raised when the server sends a new announcement. Call <see cref="MarkAnnouncementShown"/> after the player has seen it.</summary>
    public Signal<string> AnnouncementReceived { get; } = new();

    private static KeyValueStorage Storage => World.Current.Storage;

    public bool TryApplyResponse(string response)
    {
        if (GameSettingsResponse.Parse(response) is not { } settings) return false;
        using (Storage.BeginBatch())
        {
            Storage.Set(ServerAddress.ServerNumberKey, settings.server_num);
            if (!settings.routingOnly) ApplyGeneral(settings);
            Storage.TrySave();
        }
        if (settings.routingOnly) return true;
        if (settings.movesStatus == "ok" && !BrenmarRemoteMoves.TryReplace(settings.movesRevision, settings.movesCount, settings.moves))
        {
            Log.Warning("BrenmarMoves: invalid override snapshot; keeping previous settings.");
        }
        Applied.Raise(settings);
        return true;
    }

    public static void MarkAnnouncementShown(string announcement)
    {
        Storage.Set(LastAnnouncementKey, announcement);
        Storage.TrySave();
    }

    private void ApplyGeneral(GameSettingsResponse settings)
    {
        AnnounceOnce(settings.instaBtnStatus > 0, settings.instaDisc!);
        foreach (var (key, value) in ((string, int)[])
        [
            (LevelCountKey, settings.N_marhale_cup), (MinVersionKey, settings.vn_kamtarin), ("online_status", settings.online_status),
            (GroupBattleStatusKey, settings.GrpBattle_status), (NationalCupStatusKey, settings.iranCup_status),
            (TenStepChallengeStatusKey, settings.ch_big_status),
        ]) Storage.Set(key, value);
        // -1 means that the national cup has ended. Only then, reset the player's participant number in the cup, and their stars.
        if (settings.iranCup_status != -1) return;
        Storage.Set(NationalCupNumberKey, 0);
        Storage.Set(NationalCupStarsKey, 0);
    }

    private void AnnounceOnce(bool hasSocialMediaButton, string announcement)
    {
        // The server's setting for the social media button has a second effect: while it hides the button, the game shows the same announcement again at every
        // start.
        if (!hasSocialMediaButton) Storage.Set(LastAnnouncementKey, NoAnnouncement);
        if (string.IsNullOrWhiteSpace(announcement) || announcement == NoAnnouncement || announcement == Storage.GetText(LastAnnouncementKey)
            || announcement == lastAnnouncement.Value) return;
        lastAnnouncement.Value = announcement;
        AnnouncementReceived.Raise(announcement);
    }
}
