namespace Tarnvik.Net;

/// <summary>The game's way to its server. Without one everything here ends quietly and the game plays on.</summary>
public sealed partial class group_mgr : Component
{
    private const string SyncFlag = "niaz_be_updateUser";

    /// <summary>The player's own record has been read since the main page was last opened.</summary>
    public bool displayMyUser_done;

    private static Store Store => World.Current.Store;

    // ---- the player

    /// <summary>Sends the state of a registered player.</summary>
    public void startupdateUser()
    {
    }

    /// <summary>Registers a guest without a word.</summary>
    public void startCreateNewUser_in_Background()
    {
    }

    // ---- the clock and the tournament

    public void start_getCurrTime_just()
    {
    }

    public void start_getCurrTime_LoadOptionGen()
    {
    }

    public void start_getCurrTime_reloadTur()
    {
    }

    // ---- news

    public void insatiate_TV_Total_item()
    {
    }

    // ---- purchases

    /// <summary>A purchase brings tickets for the big challenge, and is told to the server.</summary>
    public void startCreateNewChalesh_kharid(int price, string product)
    {
        var tickets = product switch
        {
            "Epack1" or "Epack2" => 2,
            "Epack3" => 4,
            "Epack4" or "Epack5" or "Epack6" or "Ecoin6" => 10,
            _ => 0,
        };
        if (tickets > 0) Store.Set("ticket_offline", Store.Int("ticket_offline") + tickets);
    }

    /// <summary>Counts the player's purchases and reports this one.</summary>
    public void start_Post_CreateKharid(string kind, string product)
    {
        Store.Set(SyncFlag, "yes");
        Store.Set("kharid_chandom", Store.Int("kharid_chandom") + 1);
    }
}
