using System.Globalization;

namespace Tarnvik.Net;

/// <summary>What requests say about the player, by the names that it has there.</summary>
public static class PlayerValues
{
    /// <summary>Under which the running season of the ten steps is stored.</summary>
    public const string SeasonKey = "code_Chalesh", SeasonNumberKey = "code_Config";

    private static Store Store => World.Current.Store;

    /// <summary>The date of the device, such as 14030509.</summary>
    private static string Today => PersianDate.Of(World.Current.Clock.LocalNow, between: "");

    /// <summary>Under which it is stored whether a race of groups runs.</summary>
    public static string RaceKey(string race) => $"active_{race}";

    /// <exception cref="ArgumentException">It says nothing about the player: the request itself has to bring it.</exception>
    public static string Of(string name) => name switch
    {
        "code_user" => UserCtrlAccountIdentity.GetOrCreateCodeUser(),
        "name_user" => Player.Name,
        "access_token" => UserCtrlAccountIdentity.AccessCode,
        "code_GRP" => Store.Text(Player.GroupKey, Player.NoGroup),
        "name_GRP" => Store.Text(Player.GroupNameKey, Player.NoGroup),
        "role" => Number(Player.RoleKey, (int)Role.None),
        "cup" => Written(Player.CupStep),
        "level" => Written(Player.HighestLevel),
        "coin_new" => Written(Wallet.Coins.Amount),
        "gem_new" => Written(Wallet.Gems.Amount),
        "code_Chalesh" => Store.Text(SeasonKey),
        "active" => Number(RaceKey("Battle")),
        "numberEftekhar" => Written(Player.Honours),
        "Avatar" => Written(Player.Face),
        "code_Config" => Number(SeasonNumberKey),
        "this_vn" or "vn_game" => Written(group_mgr.ThisVersion),
        "timeSubmit" or "kharid_date" => Today,
        "ExtraMoves" or "Stripes" or "Bomb" or "ExplodeArea" or "FreeMove" or "MulticolorCandy" or "Marmalade" =>
            Written(Boosters.Count(Enum.Parse<BoostType>(name))),
        _ => throw new ArgumentException($"the request needs {name}"),
    };

    private static string Number(string key, int missing = 0) => Written(Store.Int(key, missing));

    private static string Written(int number) => number.ToString(CultureInfo.InvariantCulture);
}
