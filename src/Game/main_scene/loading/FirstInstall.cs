using System.Globalization;

namespace Tarnvik.MainPage;

/// <summary>What a new player begins with.</summary>
public static class FirstInstall
{
    /// <summary>A stored value of one of the two kinds.</summary>
    private readonly record struct Value(string Key, object Content);

    private const string PlayerKey = "currUser25", Free = "---";

    /// <summary>The same for all, until they register and get one of their own.</summary>
    internal const string FirstInvite = "314159";

    private static readonly Value[] defaults =
    [
        new("Last_akharinMarhale_save", 0), new("Last_akharinMarhaleCUP_save", 0),
        // Empty: there is no server, and the game plays on without one.
        new("MyDomain", ""),
        new("like_in_baaazar_show", "true"), new("ProductIndex", -1),
        new("timer_on", "false"), new("end_Time1", "0"),
        new("timer_on2", "false"), new("end_Time2", "0"),
        new("timer_on3", "false"), new("end_Time3", "0"),
        new("timer_on_turnoment_star", "false"), new("timer_on_heart", "false"),
        new("end_Time_turnoment_star", "0"), new("star_turnoment_user", 0),
        new("join_grp_avalinBar0", 0), new("eventEg_arr.done", 0),
        new("vn_kamtarin", 1000), new("N_marhale_cup", 600),
        new("myRankCup", 0), new("myRank_Tur", 30),
        new("last_Daily_Reward", 0), new("last_Daily_chalesh", 0),
        new("GrpBattle_status", 0), new("Battle_finish", "0"),
        new("akharinMarhale", 0), new("SandughSetare_Number", 0),
        new("numberEftekhar", 0), new("cupNmber1", 0),
        new("code_GRP", Player.NoGroup), new("my_code_invite", FirstInvite),
        .. Slots("heart"), .. Slots("heart_id"), .. Slots("chat"),
        new(GuestMark.Unnamed, GuestMark.Standing), new(GuestMark.UnknownByName, GuestMark.Standing), new(GuestMark.Unknown, GuestMark.Standing),
        new("myTeam", "1"), new("myAvator_current", "-1"),
        new("niaz_be_updateUser", "yes"),
        new("Ekhtelaf_tekrarAnjamSHode", 0), new("counter_daste", 0),
    ];

    private static Store Store => World.Current.Store;

    public static bool IsDue => Store.Text(PlayerKey).Length == 0;

    /// <summary>Makes a guest with all defaults. A game that ends before this is done begins anew the next time.</summary>
    public static void Run()
    {
        using var _ = Store.Batch();
        foreach (var (key, content) in defaults)
        {
            if (content is int number) Store.Set(key, number);
            else Store.Set(key, (string)content);
        }
        Hearts.Fill();
        MakeGuest();
        Store.Save();
    }

    private static void MakeGuest()
    {
        var name = string.Create(CultureInfo.InvariantCulture, $"Guest{World.Current.Rules.Range(10_000, 1_000_000)}");
        Player.Name = name;
        Store.Set(PlayerKey, name);
        Player.Code = World.Current.DeviceId;
        Wallet.Coins.Amount = Prices.Current.FirstGems;
    }

    private static IEnumerable<Value> Slots(string prefix) =>
        Enumerable.Range(1, HeartSlots.Count).Select(slot => new Value(string.Create(CultureInfo.InvariantCulture, $"{prefix}{slot}"), Free));
}
