namespace Tarnvik.Account;

/// <summary>The pictures of a look's parts; null for a number that has none.</summary>
public static class IdentityArtCatalog
{
    public static Sprite? Avatar(int id) => Get($"avatar_{id:00}");
    public static Sprite? Frame(int id) => Get($"look_frame_{id}");
    public static Sprite? Cover(int id) => Get($"look_cover_{id}");

    /// <summary>How much of the frame's side the face takes, and how much the round opening that it is seen through.</summary>
    public static (float Portrait, float Mask) Bounds(int frame) => Frame(frame) == null ? (0.94f, 0.95f) : (0.72f, 0.7f);

    private static Sprite? Get(string name) => World.Current.Assets.FindSprite(name);
}
