using Tarnvik.MainPage;

namespace Tarnvik.Net;

/// <summary>Puts the server's settings into the game, all of them or none.</summary>
public sealed class GameProperties_set : Component
{
    private const string AnnouncementKey = "instaDisc", NoAnnouncement = "-";

    public OptionGen OptionGen_in_GameProperties_set = null!;
    public total_script total_script_in_GameProperties_set = null!;

    /// <summary>Leads to the game's page among friends.</summary>
    public SceneObject? icon_instagram;

    /// <summary>Tells what is new, and its text.</summary>
    public SceneObject? Panel_dialog_instagram;
    public Label? txt_dialog;

    private static Store Store => World.Current.Store;

    /// <summary>False for an answer that can't be used: nothing has changed then.</summary>
    public bool TryApplyResponse(string answer)
    {
        if (SettingsAnswer.Read(answer) is not { } settings) return false;
        using (Store.Batch())
        {
            Store.Set(ServerAddress.NumberKey, settings.server_num);
            if (!settings.routingOnly) ApplyGeneral(settings);
            Store.Save();
        }
        if (!settings.routingOnly && settings.movesStatus == "ok" && !BrenmarRemoteMoves.TryReplace(settings.movesRevision, settings.movesCount, settings.moves))
        {
            Log.Warning("BrenmarMoves: invalid override snapshot; keeping previous settings.");
        }
        return true;
    }

    private void ApplyGeneral(SettingsAnswer settings)
    {
        OptionGen_in_GameProperties_set.vn_kamtarin = settings.vn_kamtarin;
        total_script_in_GameProperties_set.N_marhale_cup = settings.N_marhale_cup;
        Announce(settings.instaBtnStatus > 0, settings.instaDisc!);
        foreach (var (key, value) in ((string, int)[])
        [
            ("N_marhale_cup", settings.N_marhale_cup), ("vn_kamtarin", settings.vn_kamtarin), ("online_status", settings.online_status),
            ("GrpBattle_status", settings.GrpBattle_status), ("IranCup_status", settings.iranCup_status), ("ch_big_status", settings.ch_big_status),
        ]) Store.Set(key, value);
        if (settings.iranCup_status != -1) return;
        Store.Set("user_IranCup_id", 0);
        Store.Set("star_user_IranCup", 0);
    }

    /// <summary>A text is shown once while the button stands on the page, and after each start while it doesn't.</summary>
    private void Announce(bool button, string text)
    {
        if (!button) Store.Set(AnnouncementKey, NoAnnouncement);
        else if (icon_instagram != null) icon_instagram.Active = true;
        if (string.IsNullOrWhiteSpace(text) || text == NoAnnouncement || text == Store.Text(AnnouncementKey)) return;
        if (txt_dialog != null) txt_dialog.Text = text;
        if (Panel_dialog_instagram != null) Panel_dialog_instagram.Active = true;
        Store.Set(AnnouncementKey, text);
    }
}
