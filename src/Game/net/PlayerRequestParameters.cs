using System.Globalization;

namespace Tarnvik.Net;

/// <summary>What requests say about the player, by the names that it has there.</summary>
public static class PlayerRequestParameters
{
    /// <summary>Under which the running season of the ten steps is stored.</summary>
    public const string TenStepChallengeSeasonKey = "code_Chalesh", TenStepChallengeSeasonNumberKey = "code_Config";

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The date of the device, such as 14030509.</summary>
    private static string PersianDateToday => PersianDate.Format(World.Current.Clock.LocalTime, separator: "");

    /// <summary>Under which it is stored whether a race of groups runs.</summary>
    public static string GetContestStatusKey(string contestName) => $"active_{contestName}";

    /// <exception cref="ArgumentException">It says nothing about the player: the request itself has to bring it.</exception>
    public static string GetParameterValue(string parameterName) => parameterName switch
    {
        "code_user" => UserCtrlAccountIdentity.GetOrCreateCodeUser(),
        "name_user" => Player.Name,
        "access_token" => UserCtrlAccountIdentity.AccessCode,
        "code_GRP" => Store.GetText(Player.GroupCodeKey, Player.NoGroupCode),
        "name_GRP" => Store.GetText(Player.GroupNameKey, Player.NoGroupCode),
        "role" => ReadStoredNumber(Player.RoleKey, (int)GroupRole.None),
        "cup" => FormatNumber(Player.CupRound),
        "level" => FormatNumber(Player.HighestLevel),
        "coin_new" => FormatNumber(Wallet.Coins.Amount),
        "gem_new" => FormatNumber(Wallet.Gems.Amount),
        "code_Chalesh" => Store.GetText(TenStepChallengeSeasonKey),
        "active" => ReadStoredNumber(GetContestStatusKey("Battle")),
        "numberEftekhar" => FormatNumber(Player.FootballWinStreak),
        "Avatar" => FormatNumber(Player.AvatarNumber),
        "code_Config" => ReadStoredNumber(TenStepChallengeSeasonNumberKey),
        "this_vn" or "vn_game" => FormatNumber(group_mgr.ThisVersion),
        "timeSubmit" or "kharid_date" => PersianDateToday,
        "ExtraMoves" or "Stripes" or "Bomb" or "ExplodeArea" or "FreeMove" or "MulticolorCandy" or "Marmalade" =>
            FormatNumber(Boosters.Count(Enum.Parse<BoostType>(parameterName))),
        _ => throw new ArgumentException($"the request needs {parameterName}"),
    };

    private static string ReadStoredNumber(string storeKey, int defaultValue = 0) => FormatNumber(Store.GetInt(storeKey, defaultValue));

    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
