using System.Text.RegularExpressions;

namespace Tarnvik.Net;

/// <summary>Who the player is to the server.</summary>
public static partial class UserCtrlAccountIdentity
{
    private const string AccessCodeStoreKey = "code_support";

    /// <summary>By which the player proves to the server who they are; empty until it has been told.</summary>
    public static string AccessCode
    {
        get => Store.GetText(AccessCodeStoreKey);
        set => Store.Set(AccessCodeStoreKey, value);
    }

    private static KeyValueStorage Store => World.Current.Store;

    /// <summary>The server doesn't know the player by it any more. The caller saves.</summary>
    public static void ForgetAccessCode() => Store.DeleteKey(AccessCodeStoreKey);

    /// <summary>A player without a code gets that of the device.</summary>
    public static string GetOrCreateCodeUser()
    {
        if (Player.Code.Length > 0) return Player.Code;
        Player.Code = World.Current.DeviceId;
        Store.TrySave();
        return Player.Code;
    }

    public static bool IsValidCode(string? code) => code != null && ValidPlayerCodePattern().IsMatch(code);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex ValidPlayerCodePattern();

    /// <summary>For words of the server that go to the log. Who knows a player's two codes can pass for that player.</summary>
    public static string HidePlayerCodes(string text) => ((string[])[AccessCode, Player.Code])
        .Where(static secret => secret.Length > 0)
        .Aggregate(text, static (rest, secret) => rest.Replace(secret, "***"));
}
