namespace Tarnvik.Net;

/// <summary>Puts the server's settings into the game, all of them or none.</summary>
public sealed class GameProperties_set
{
    /// <summary>Under which it is stored how many levels there are, and which version is the least that the server accepts.</summary>
    public const string LevelCountKey = "N_marhale_cup", MinVersionKey = "vn_kamtarin";

    /// <summary>The same for what the server switches on and off.</summary>
    public const string BattleStatusKey = "GrpBattle_status", NationalCupStatusKey = "IranCup_status", TenStepsStatusKey = "ch_big_status";

    /// <summary>The player's place in the national cup, which ends when that is switched off.</summary>
    public const string NationalCupNumberKey = "user_IranCup_id", NationalCupStarsKey = "star_user_IranCup";

    private const string AnnouncementKey = "instaDisc", NoAnnouncement = "-";

    /// <summary>New settings are in the store.</summary>
    public Signal<SettingsAnswer> Applied { get; } = new();

    /// <summary>What the player has been told, or will be, since the game began.</summary>
    private static readonly WorldLocal<string?> lastAnnouncement = new();

    /// <summary>The server has something to tell the player. It counts as told once it was <see cref="MarkAnnouncementShown"/>.</summary>
    public Signal<string> AnnouncementReceived { get; } = new();

    private static Store Store => World.Current.Store;

    /// <summary>False for an answer that can't be used: nothing has changed then.</summary>
    public bool TryApplyResponse(string answer)
    {
        if (SettingsAnswer.Parse(answer) is not { } settings) return false;
        using (Store.Batch())
        {
            Store.Set(ServerAddress.NumberKey, settings.server_num);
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
        Store.Set(AnnouncementKey, announcement);
        Store.TrySave();
    }

    private void ApplyGeneral(SettingsAnswer settings)
    {
        AnnounceOnce(settings.instaBtnStatus > 0, settings.instaDisc!);
        foreach (var (key, value) in ((string, int)[])
        [
            (LevelCountKey, settings.N_marhale_cup), (MinVersionKey, settings.vn_kamtarin), ("online_status", settings.online_status),
            (BattleStatusKey, settings.GrpBattle_status), (NationalCupStatusKey, settings.iranCup_status), (TenStepsStatusKey, settings.ch_big_status),
        ]) Store.Set(key, value);
        if (settings.iranCup_status != -1) return;
        Store.Set(NationalCupNumberKey, 0);
        Store.Set(NationalCupStarsKey, 0);
    }

    /// <summary>A text is shown once while the button stands on the page, and after each start while it doesn't.</summary>
    private void AnnounceOnce(bool button, string text)
    {
        if (!button) Store.Set(AnnouncementKey, NoAnnouncement);
        if (string.IsNullOrWhiteSpace(text) || text == NoAnnouncement || text == Store.Text(AnnouncementKey) || text == lastAnnouncement.Value) return;
        lastAnnouncement.Value = text;
        AnnouncementReceived.Raise(text);
    }
}
