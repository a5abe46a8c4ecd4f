using System.Text.RegularExpressions;

namespace Tarnvik.Net;

/// <summary>Who the player is to the server.</summary>
public static partial class UserCtrlAccountIdentity
{
    private const string Key = "code_user";

    /// <summary>A player without a code gets that of the device.</summary>
    public static string GetOrCreateCodeUser()
    {
        var store = World.Current.Store;
        if (store.Text(Key) is { Length: > 0 } known) return known;
        store.Set(Key, World.Current.DeviceId);
        store.Save();
        return store.Text(Key);
    }

    public static bool IsValidCode(string? code) => code != null && Valid().IsMatch(code);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex Valid();
}
