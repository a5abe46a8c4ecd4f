namespace Tarnvik.MainPage;

/// <summary>A tab at the bottom of the main page.</summary>
/// <param name="BackgroundShiftName">The name of the position to which the garden in the background moves while the tab is open.
/// <see cref="motion_navarPaiin"/> defines these positions.</param>
public sealed record MainTab(string Name, string Text, string SpriteName, string BackgroundShiftName)
{
    public static readonly MainTab Shop = new("shop", "فروشگاه", "shop", "shop");
    public static readonly MainTab Settings = new("options", "تنظیمات", "options", "option");
    public static readonly MainTab Home = new("main", "خانه", "home", "mainPage");
    public static readonly MainTab Friends = new("dustan", "دوستان", "friends", "guruh");
    public static readonly MainTab Leaderboard = new("leaderbord", "برترینها", "leaderboard", "leadrBord");

    /// <summary>All tabs in their order from right to left.</summary>
    public static readonly MainTab[] AllTabs = [Shop, Settings, Home, Friends, Leaderboard];
}
