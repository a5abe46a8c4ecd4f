using System.Text.RegularExpressions;

namespace Tarnvik.Net;

/// <summary>Who the player is to the server.</summary>
public static partial class UserCtrlAccountIdentity
{
    /// <summary>A player without a code gets that of the device.</summary>
    public static string GetOrCreateCodeUser()
    {
        if (Player.Code.Length > 0) return Player.Code;
        Player.Code = World.Current.DeviceId;
        World.Current.Store.TrySave();
        return Player.Code;
    }

    public static bool IsValidCode(string? code) => code != null && Valid().IsMatch(code);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex Valid();
}
