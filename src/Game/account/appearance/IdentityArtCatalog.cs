namespace Tarnvik.Account;

/// <summary>Finds the images for a player's face, frame and background by their numbers. Returns null for unknown numbers.</summary>
public static class IdentityArtCatalog
{
    public static Sprite? Avatar(int id) => Get($"avatar_{id:00}");
    public static Sprite? Frame(int id) => Get($"look_frame_{id}");
    public static Sprite? Cover(int id) => Get($"look_cover_{id}");

    /// <summary>Returns the size of the face, and of the round opening through which it is seen. Both are fractions of the frame's width.</summary>
    public static (float Portrait, float Mask) Bounds(int frame) => Frame(frame) == null ? (0.94f, 0.95f) : (0.72f, 0.7f);

    private static Sprite? Get(string name) => World.Current.Assets.FindSprite(name);
}
