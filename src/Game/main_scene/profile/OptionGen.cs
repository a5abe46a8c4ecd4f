using System.Globalization;
using Tarnvik.LevelUi;
using Tarnvik.Net;
using Tarnvik.Progression;

namespace Tarnvik.MainPage;

/// <summary>The player's profile on the main page, and the one way to bring the page up to date.</summary>
public sealed class OptionGen : Component
{
    /// <summary>The number of this build, and how far it may be behind the least one that the server accepts.</summary>
    public const int ThisVersion = group_mgr.ThisVersion, Grace = 200;

    private const int Options = 56, Pictures = 84;

    private sealed class Identity
    {
        public string Team = "", Invite = "";
    }

    private static readonly WorldLocal<Identity> identity = new(() => new Identity());

    /// <summary>Cards show a booster each; the seven take turns.</summary>
    private static readonly BoostType[] onCards =
    [
        BoostType.Bomb, BoostType.FreeMove, BoostType.Stripes, BoostType.ExplodeArea, BoostType.ExtraMoves, BoostType.MulticolorCandy, BoostType.ExtraTime,
    ];

    public static string myTeam { get => identity.Value.Team; set => identity.Value.Team = value; }

    /// <summary>What a friend enters to be led to this player.</summary>
    public static string my_code_invite { get => identity.Value.Invite; set => identity.Value.Invite = value; }

    // ---- what it works with

    public total_script total_in_optionGen = null!;
    public group_mgr group_mgr_in_optionGen = null!;

    /// <summary>The numbers at the top of the page.</summary>
    public ShownBalance? txt_coin, txt_gem;

    /// <summary>Asks for a newer game, and tells a player that the account is locked.</summary>
    public SceneObject? Panel_update_game, panel_qev;

    // ---- settings of the game

    public int this_vn = ThisVersion;
    public int vn_kamtarin;

    /// <summary>What the cards of the chests can hold, by their number less one: stored key, name and picture.</summary>
    public string[] Option_latin_Name_arr = [.. Cards(Options).Select(static booster => booster.Kind.ToString())];
    public string[] Option_Name_arr = [.. Cards(Options).Select(static booster => booster.Name)];
    public Sprite[] goal_imgs = [.. Cards(Pictures).Select(static booster => World.Current.Assets.Sprite(booster.Picture))];

    private static Store Store => World.Current.Store;

    private static IEnumerable<Booster> Cards(int count) =>
        Enumerable.Range(1, count).Select(static id => Boosters.Of(onCards[id < 2 ? 0 : (id - 2) % onCards.Length]));

    public void Read_Game_Properties()
    {
        total_in_optionGen.N_marhale_cup = Store.Int("N_marhale_cup", total_in_optionGen.N_marhale_cup);
        vn_kamtarin = Store.Int("vn_kamtarin");
        my_code_invite = Store.Text("my_code_invite");
    }

    /// <summary>Gives the player an invite code of their own.</summary>
    public static void write_code_invite_game_properties()
    {
        my_code_invite = World.Current.Rules.Range(1, 1_000_000).ToString(CultureInfo.InvariantCulture);
        Store.Set("my_code_invite", my_code_invite);
        Store.Save();
    }

    /// <summary>Brings the page up to date and sends the player's state when it has changed. False for a locked player, for whom everything stops.</summary>
    public bool Read_Option()
    {
        var level = total_in_optionGen.level = Player.HighestLevel;
        if (IsTooOld(level, vn_kamtarin, Store.Int("N_marhale_cup")) && Panel_update_game != null) Panel_update_game.Active = true;
        ReadClock(level);
        if (Store.Int("ghoflKarbar") != 0)
        {
            if (panel_qev != null) panel_qev.Active = true;
            return false;
        }
        TakeOldCoins();
        group_mgr_in_optionGen.insatiate_TV_Total_item();
        if (!Player.HasNews) return true;
        if (IsRegistered) group_mgr_in_optionGen.startupdateUser();
        else group_mgr_in_optionGen.startCreateNewUser_in_Background();
        return true;
    }

    /// <summary>Known to the server; everybody else is a guest.</summary>
    public static bool IsRegistered => Store.Text("Guest2") != "ha" || Store.Text("Guest3") != "ha";

    /// <summary>The server wants a newer game, or has levels that this one lacks.</summary>
    public static bool IsTooOld(int level, int leastVersion, int levels) =>
        ThisVersion + Grace < leastVersion || (level + 1 >= Main_marhaleHA.number_start_marhaleCup && levels > Main_marhaleHA.number_start_marhaleCup);

    /// <summary>From level 25 on there is a tournament, which looks at the clock as well.</summary>
    private void ReadClock(int level)
    {
        const int NoTournament = 24;
        var first = LoadingBarScript.login_shode;
        LoadingBarScript.login_shode = false;
        if (level <= NoTournament) group_mgr_in_optionGen.start_getCurrTime_just();
        else if (first) group_mgr_in_optionGen.start_getCurrTime_LoadOptionGen();
        else group_mgr_in_optionGen.start_getCurrTime_reloadTur();
    }

    /// <summary>Early players kept their coins under another key.</summary>
    private static void TakeOldCoins()
    {
        if (Store.Int("Gems") is not (> 0 and var coins)) return;
        using (Store.Batch())
        {
            Store.Set("Gems", 0);
            Wallet.Coins.Amount = coins;
        }
    }
}
