using System.Globalization;

namespace Tarnvik.Net;

/// <summary>What requests say about the player, by the names that it has there.</summary>
public static class PlayerRequestValues
{
    /// <summary>Under which the running season of the ten steps is stored.</summary>
    public const string SeasonKey = "code_Chalesh", SeasonNumberKey = "code_Config";

    private static Store Store => World.Current.Store;

    /// <summary>The date of the device, such as 14030509.</summary>
    private static string PersianToday => PersianDate.Format(World.Current.Clock.LocalNow, between: "");

    /// <summary>Under which it is stored whether a race of groups runs.</summary>
    public static string RaceStatusKey(string race) => $"active_{race}";

    /// <exception cref="ArgumentException">It says nothing about the player: the request itself has to bring it.</exception>
    public static string ValueOf(string name) => name switch
    {
        "code_user" => UserCtrlAccountIdentity.GetOrCreateCodeUser(),
        "name_user" => Player.Name,
        "access_token" => UserCtrlAccountIdentity.AccessCode,
        "code_GRP" => Store.Text(Player.GroupKey, Player.NoGroup),
        "name_GRP" => Store.Text(Player.GroupNameKey, Player.NoGroup),
        "role" => StoredNumber(Player.RoleKey, (int)GroupRole.None),
        "cup" => ToText(Player.CupStep),
        "level" => ToText(Player.HighestLevel),
        "coin_new" => ToText(Wallet.Coins.Amount),
        "gem_new" => ToText(Wallet.Gems.Amount),
        "code_Chalesh" => Store.Text(SeasonKey),
        "active" => StoredNumber(RaceStatusKey("Battle")),
        "numberEftekhar" => ToText(Player.FootballWinStreak),
        "Avatar" => ToText(Player.AvatarNumber),
        "code_Config" => StoredNumber(SeasonNumberKey),
        "this_vn" or "vn_game" => ToText(group_mgr.ThisVersion),
        "timeSubmit" or "kharid_date" => PersianToday,
        "ExtraMoves" or "Stripes" or "Bomb" or "ExplodeArea" or "FreeMove" or "MulticolorCandy" or "Marmalade" =>
            ToText(Boosters.Count(Enum.Parse<BoostType>(name))),
        _ => throw new ArgumentException($"the request needs {name}"),
    };

    private static string StoredNumber(string key, int missing = 0) => ToText(Store.Int(key, missing));

    private static string ToText(int number) => number.ToString(CultureInfo.InvariantCulture);
}
