/*
 * Turns the name of a request parameter into the text to send for it. `ServerRequest.Value` calls
 * `GetParameterValue` only for names that the request doesn't supply itself, so a request's own
 * value wins. The values are looked up again on each call, from the player, wallet, boosters,
 * clock or key-value storage, and numbers become culture-independent text. An unknown name throws
 * instead of sending an incomplete request.
 */
using System.Globalization;

namespace Tarnvik.Net;

/// <summary>Provides the values of request parameters that describe the player, such as the player's ID and level.</summary>
public static class PlayerDataForRequests
{
    /// <summary>
    /// These storage keys equal the parameter names in the switch below, but the first is read as
    /// text and the second as an integer.
    /// </summary>
    public const string TenStepChallengeSeasonStoreKey = "code_Chalesh", TenStepChallengeSeasonNumberStoreKey = "code_Config";

    /// <summary>
    /// Looked up on each use, so it follows a change of `World.Current`.
    /// </summary>
    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>The current date of the device in the Persian calendar, such as 14030509.</summary>
    private static string PersianDateToday => PersianDate.Format(World.Current.Clock.LocalTime, separator: "");

    /// <summary>
    /// "Battle" gives "active_Battle", the key read for the parameter "active".
    /// </summary>
    public static string GetContestStatusStoreKey(string contestName) => $"active_{contestName}";

    /// <exception cref="ArgumentException">The parameter isn't part of the player's data. The request must provide its value.</exception>
    public static string GetParameterValue(string parameterName) => parameterName switch
    {
        "code_user" => UserCtrlAccountIdentity.GetOrCreateCodeUser(),
        "name_user" => Player.Name,
        "access_token" => UserCtrlAccountIdentity.AccessCode,
        "code_GRP" => Storage.GetText(Player.GroupCodeKey, Player.NoGroupPlaceholder),
        "name_GRP" => Storage.GetText(Player.GroupNameKey, Player.NoGroupPlaceholder),
        "role" => ReadStoredNumber(Player.RoleKey, (int)GroupRole.None),
        "cup" => FormatNumber(Player.CupRound),
        "level" => FormatNumber(Player.HighestLevel),
        "coin_new" => FormatNumber(Wallet.Coins.Amount),
        "gem_new" => FormatNumber(Wallet.Gems.Amount),
        "code_Chalesh" => Storage.GetText(TenStepChallengeSeasonStoreKey),
        "active" => ReadStoredNumber(GetContestStatusStoreKey("Battle")),
        "numberEftekhar" => FormatNumber(Player.FootballWinStreak),
        "Avatar" => FormatNumber(Player.AvatarNumber),
        "code_Config" => ReadStoredNumber(TenStepChallengeSeasonNumberStoreKey),
        "this_vn" or "vn_game" => FormatNumber(group_mgr.ThisVersion),
        "timeSubmit" or "kharid_date" => PersianDateToday,
        "ExtraMoves" or "Stripes" or "Bomb" or "ExplodeArea" or "FreeMove" or "MulticolorCandy" or "Marmalade" =>
            FormatNumber(Boosters.Count(Enum.Parse<BoostType>(parameterName))),
        _ => throw new ArgumentException($"the request needs the parameter {parameterName}"),
    };

    /// <summary>
    /// Without a stored value, "role" yields the number of `GroupRole.None`, while "active" and
    /// "code_Config" yield "0".
    /// </summary>
    private static string ReadStoredNumber(string storeKey, int defaultValue = 0) => FormatNumber(Storage.GetInt(storeKey, defaultValue));

    /// <summary>
    /// With the device's culture, the minus sign of a negative number could differ.
    /// </summary>
    private static string FormatNumber(int number) => number.ToString(CultureInfo.InvariantCulture);
}
