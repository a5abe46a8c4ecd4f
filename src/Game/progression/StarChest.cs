namespace Tarnvik.Progression;

/// <summary>The chest of the main page that won stars fill: what it holds, and what it opens at.</summary>
public static class StarChest
{
    /// <summary>Stars for each opening, one after the other; the last stays.</summary>
    public static readonly int[] openStar = [5, 10, 15, 15, 20, 20, 25, 25, 30, 30];

    private static Store Store => World.Current.Store;

    public static int Stars => Store.Int("SandughSetare_Number");

    public static int Needed => openStar[Math.Clamp(Store.Int("numberMatris_openStar"), 0, openStar.Length - 1)];
}
