namespace Tarnvik.MainPage;

/// <summary>A tab of the main page's bar: its icon, and what shows that it is chosen.</summary>
public sealed record MainTab(string Name, string Text, string SpriteName, string GardenPoseName)
{
    public static readonly MainTab Shop = new("shop", "فروشگاه", "shop", "shop");
    public static readonly MainTab Settings = new("options", "تنظیمات", "options", "option");
    public static readonly MainTab Home = new("main", "خانه", "home", "mainPage");
    public static readonly MainTab Friends = new("dustan", "دوستان", "friends", "guruh");
    public static readonly MainTab Leaderboard = new("leaderbord", "برترینها", "leaderboard", "leadrBord");

    /// <summary>From the right.</summary>
    public static readonly MainTab[] All = [Shop, Settings, Home, Friends, Leaderboard];
}
