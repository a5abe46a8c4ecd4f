/*
 * Creates the bursts of coins, gems and hearts, stores them in hub for later activation, and
 * returns one element that holds them all.
 */
namespace Tarnvik.MainPage;

/// <summary>The bursts of the main page.</summary>
internal static class Bursts
{
    public static Element Build(btn_Handeler hub)
    {
        // A higher index means more coins: index 0 has 6 and index 6 has 36. Keep the counts
        // ascending, and mind that their order sets the index.
        hub.animateCoin = [.. new[] { 6, 9, 13, 18, 24, 30, 36 }.Select(static (count, i) => Coins($"animateCoin_{i}", count))];
        hub.animateGem = [.. new[] { 3, 4, 5, 7 }.Select(static (count, i) => new CurrencyBurst($"animateGem_{i}", "gem", count, "iconAlmas_mainPage", "gem"))];
        hub.animateHeart = [.. new[] { 1, 2, 3, 4, 5 }.Select(static (count, i) => new CurrencyBurst($"animateHeart_{i}", "heart_life", count, "iconGhalb_mainPage", "heart"))];
        hub.animateCoins_zur = Coins("animateCoins_zur", 30);
        return new Element("Bursts") { Anchor = Anchor.Stretch, Touchable = false, Children = [.. hub.animateCoin, .. hub.animateGem, .. hub.animateHeart, hub.animateCoins_zur] };
    }

    private static CurrencyBurst Coins(string name, int count) => new(name, "coin", count, "iconSekke_mainPage", "coins");
}
