using System.Globalization;

namespace Tarnvik.Net;

/// <summary>What requests say about the player, by the names that it has there.</summary>
public static class PlayerValues
{
    private static Store Store => World.Current.Store;

    /// <summary>The date of the device, such as 14030509.</summary>
    public static string Today => PersianDate.Of(World.Current.Clock.LocalNow, between: "");

    /// <exception cref="ArgumentException">It says nothing about the player: the request itself has to bring it.</exception>
    public static string Of(string name) => name switch
    {
        "code_user" => UserCtrlAccountIdentity.GetOrCreateCodeUser(),
        "name_user" => Player.Name,
        "access_token" => Store.Text("code_support"),
        "code_GRP" or "name_GRP" => Store.Text(name, Player.NoGroup),
        "role" => Number("role", -1),
        "cup" => Written(Player.CupStep),
        "level" => Written(Player.HighestLevel),
        "coin_new" => Written(Wallet.Coins.Amount),
        "gem_new" => Written(Wallet.Gems.Amount),
        "code_Chalesh" => Store.Text(name),
        "active" => Number("active_Battle"),
        "numberEftekhar" or "Avatar" or "code_Config" => Number(name),
        "this_vn" or "vn_game" => Written(group_mgr.ThisVersion),
        "timeSubmit" or "kharid_date" => Today,
        "ExtraMoves" or "Stripes" or "Bomb" or "ExplodeArea" or "FreeMove" or "MulticolorCandy" or "Marmalade" => Number(name),
        _ => throw new ArgumentException($"the request needs {name}"),
    };

    private static string Number(string key, int missing = 0) => Written(Store.Int(key, missing));

    private static string Written(int number) => number.ToString(CultureInfo.InvariantCulture);
}
