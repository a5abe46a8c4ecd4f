namespace Tarnvik.Account;

/// <summary>A player's appearance: the face, the frame around it, and the background (cover).</summary>
/// <param name="frame">0 for no frame.</param>
public readonly record struct IdentityLook(int avatar, int frame, int cover)
{
    public int key => IdentityKey.KeyFor(avatar, frame, cover);
}

[Flags]
public enum IdentitySlots { None = 0, Avatar = 1, Frame = 2, Cover = 4 }

/// <summary>
/// Converts a player's appearance to a single number and back. The server stores this number. For example, 106010 means face 6, frame 1 and background 0.
/// </summary>
public static class IdentityKey
{
    public const int CatalogVersion = 1, DefaultKey = KeyOffset + 1000 * Player.DefaultAvatarNumber + 10, AvatarCount = 12, FrameCount = 6, CoverCount = 4;

    private const int KeyOffset = 100_000;

    public static bool TryResolve(int key, out IdentityLook appearance)
    {
        var partNumbers = Math.Max(key, KeyOffset) - KeyOffset;
        appearance = new(partNumbers / 1000, partNumbers % 1000 / 10, partNumbers % 10);
        if (ArePartsInCatalog(appearance)) return true;
        appearance = default;
        return false;
    }

    public static bool IsValid(int key) => TryResolve(key, out _);

    public static int KeyFor(int avatar, int frame, int cover) => ArePartsInCatalog(new(avatar, frame, cover))
        ? KeyOffset + avatar * 1000 + frame * 10 + cover
        : throw new ArgumentOutOfRangeException(null, "Unknown v1 appearance component");

    /// <summary>
    /// Returns the appearance that a key stands for. If the key is unknown, for example from a newer version of the game, returns the default appearance.
    /// </summary>
    public static IdentityLook DisplayOrDefault(int key) => TryResolve(key, out var appearance) ? appearance : DisplayOrDefault(DefaultKey);

    public static IdentitySlots Changed(IdentityLook a, IdentityLook b) =>
        (a.avatar != b.avatar ? IdentitySlots.Avatar : 0)
        | (a.frame != b.frame ? IdentitySlots.Frame : 0)
        | (a.cover != b.cover ? IdentitySlots.Cover : 0);

    private static bool ArePartsInCatalog(IdentityLook appearance) =>
        appearance is { avatar: >= 1 and <= AvatarCount, frame: >= 0 and <= FrameCount, cover: >= 0 and < CoverCount };
}
