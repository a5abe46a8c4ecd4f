namespace Tarnvik.MainPage;

/// <summary>Begins the main page with its one refresh, and remembers from scene to scene where the player is going.</summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private static readonly PerWorldValue<bool> isGoingToLevel = new(), isGoingToRoadLevel = new();

    /// <summary>The player has set out for a level: the scene that comes next offers it.</summary>
    public static bool HalateMarhaleii_overScene { get => isGoingToLevel.Value; set => isGoingToLevel.Value = value; }

    /// <summary>Who has come far enough for the cup was last on the way to a new level of the road, not to a round.</summary>
    public static bool IsGoingToRoadLevel { get => isGoingToRoadLevel.Value; set => isGoingToRoadLevel.Value = value; }

    protected override void OnStart()
    {
        // Who is back on the page is on no way any more.
        HalateMarhaleii_overScene = IsGoingToRoadLevel = false;
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
