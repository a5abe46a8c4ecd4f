namespace Tarnvik.Net;

/// <summary>Puts the server's settings into the game, all of them or none.</summary>
public sealed class GameProperties_set
{
    /// <summary>Under which it is stored how many levels there are, and which version is the least that the server accepts.</summary>
    public const string LevelCountKey = "N_marhale_cup", MinVersionKey = "vn_kamtarin";

    /// <summary>The same for what the server switches on and off.</summary>
    public const string GroupBattleStatusKey = "GrpBattle_status", NationalCupStatusKey = "IranCup_status", TenStepChallengeStatusKey = "ch_big_status";

    /// <summary>The player's place in the national cup, which ends when that is switched off.</summary>
    public const string NationalCupNumberKey = "user_IranCup_id", NationalCupStarsKey = "star_user_IranCup";

    private const string LastAnnouncementKey = "instaDisc", NoAnnouncement = "-";

    /// <summary>New settings are in the store.</summary>
    public Signal<GameSettingsResponse> Applied { get; } = new();

    /// <summary>What the player has been told, or will be, since the game began.</summary>
    private static readonly PerWorldValue<string?> lastAnnouncement = new();

    /// <summary>The server has something to tell the player. It counts as told once it was <see cref="MarkAnnouncementShown"/>.</summary>
    public Signal<string> AnnouncementReceived { get; } = new();

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>False for an answer that can't be used: nothing has changed then.</summary>
    public bool TryApplyResponse(string response)
    {
        if (GameSettingsResponse.Parse(response) is not { } settings) return false;
        using (Store.BeginBatch())
        {
            Store.Set(ServerAddress.ServerNumberKey, settings.server_num);
            if (!settings.routingOnly) ApplyGeneral(settings);
            Store.TrySave();
        }
        if (settings.routingOnly) return true;
        if (settings.movesStatus == "ok" && !BrenmarRemoteMoves.TryReplace(settings.movesRevision, settings.movesCount, settings.moves))
        {
            Log.Warning("BrenmarMoves: invalid override snapshot; keeping previous settings.");
        }
        Applied.Raise(settings);
        return true;
    }

    /// <summary>The player has the announcement before their eyes.</summary>
    public static void MarkAnnouncementShown(string announcement)
    {
        Store.Set(LastAnnouncementKey, announcement);
        Store.TrySave();
    }

    private void ApplyGeneral(GameSettingsResponse settings)
    {
        AnnounceOnce(settings.instaBtnStatus > 0, settings.instaDisc!);
        foreach (var (key, value) in ((string, int)[])
        [
            (LevelCountKey, settings.N_marhale_cup), (MinVersionKey, settings.vn_kamtarin), ("online_status", settings.online_status),
            (GroupBattleStatusKey, settings.GrpBattle_status), (NationalCupStatusKey, settings.iranCup_status), (TenStepChallengeStatusKey, settings.ch_big_status),
        ]) Store.Set(key, value);
        if (settings.iranCup_status != -1) return;
        Store.Set(NationalCupNumberKey, 0);
        Store.Set(NationalCupStarsKey, 0);
    }

    /// <summary>A text is shown once while the button stands on the page, and after each start while it doesn't.</summary>
    private void AnnounceOnce(bool hasButton, string announcement)
    {
        if (!hasButton) Store.Set(LastAnnouncementKey, NoAnnouncement);
        if (string.IsNullOrWhiteSpace(announcement) || announcement == NoAnnouncement || announcement == Store.GetText(LastAnnouncementKey) || announcement == lastAnnouncement.Value) return;
        lastAnnouncement.Value = announcement;
        AnnouncementReceived.Raise(announcement);
    }
}
