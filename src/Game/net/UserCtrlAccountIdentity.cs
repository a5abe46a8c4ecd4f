using System.Text.RegularExpressions;

namespace Tarnvik.Net;

/// <summary>The player's ID, and the access code with which they prove to the server that the ID belongs to them.</summary>
public static partial class UserCtrlAccountIdentity
{
    private const string AccessCodeStoreKey = "code_support";

    /// <summary>A secret from the server, needed to send the player's progress and appearance. Empty until the server has sent it.</summary>
    public static string AccessCode
    {
        get => Storage.GetText(AccessCodeStoreKey);
        set => Storage.Set(AccessCodeStoreKey, value);
    }

    private static KeyValueStorage Storage => World.Current.Storage;

    /// <summary>Deletes the stored access code, so that the game requests a new one. The caller must save the storage afterwards.</summary>
    public static void ForgetAccessCode() => Storage.DeleteKey(AccessCodeStoreKey);

    public static string GetOrCreateCodeUser()
    {
        if (Player.Id.Length > 0) return Player.Id;
        Player.Id = World.Current.DeviceId;
        Storage.TrySave();
        return Player.Id;
    }

    public static bool IsValidCode(string? code) => code != null && ValidPlayerCodePattern().IsMatch(code);

    [GeneratedRegex(@"\A[A-Za-z0-9_-]{1,64}\z")]
    private static partial Regex ValidPlayerCodePattern();

    /// <summary>Removes the player's ID and access code from a log text, because they give access to the player's account.</summary>
    public static string HidePlayerCodes(string text) => ((string[])[AccessCode, Player.Id])
        .Where(static secret => secret.Length > 0)
        .Aggregate(text, static (rest, secret) => rest.Replace(secret, "***"));
}
