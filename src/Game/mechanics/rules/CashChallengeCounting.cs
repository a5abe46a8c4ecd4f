namespace Tarnvik.Mechanics;

/// <summary>What special pieces add to the running challenge. Without one, nothing counts.</summary>
public static class CashChallengeCounting
{
    /// <summary>A colour bomb was used.</summary>
    public static void Rainbow(Item? bomb)
    {
    }

    /// <summary>A colour bomb went off.</summary>
    public static void ActivatedRainbow78(Item? bomb)
    {
    }

    public static void StripeBomb(Item? striped, Item? wrapped)
    {
    }
}
