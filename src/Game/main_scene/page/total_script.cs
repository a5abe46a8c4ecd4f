namespace Tarnvik.MainPage;

/// <summary>
/// Refreshes the main page when it opens. The static properties store where the player is going, and keep their values when the scene changes.
/// </summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private static readonly PerWorldValue<bool> isGoingToLevel = new(), isGoingToRoadLevel = new();

    /// <summary>True if the player has pressed a start button to play a level. The next scene then opens the window of that level by itself.</summary>
    public static bool HalateMarhaleii_overScene { get => isGoingToLevel.Value; set => isGoingToLevel.Value = value; }

    /// <summary>
    /// Only matters for players who have reached the cup, which consists of rounds on old levels. True if the player last went to a new level instead of a cup
    /// round.
    /// </summary>
    public static bool IsGoingToRoadLevel { get => isGoingToRoadLevel.Value; set => isGoingToRoadLevel.Value = value; }

    protected override void OnStart()
    {
        // The player has returned to the main page, so reset where they were going.
        HalateMarhaleii_overScene = IsGoingToRoadLevel = false;
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
