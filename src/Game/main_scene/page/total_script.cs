namespace Tarnvik.MainPage;

/// <summary>
/// Refreshes the main page when it opens. The static properties store what the player has chosen to play. They keep their values when another scene is loaded,
/// so that the level scene can read them.
/// </summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private static readonly PerWorldValue<bool> isGoingToLevel = new(), prefersNewLevelToCup = new();

    /// <summary>True if the player has pressed a start button to play a level. The next scene then opens the window of that level by itself.</summary>
    public static bool HalateMarhaleii_overScene { get => isGoingToLevel.Value; set => isGoingToLevel.Value = value; }

    /// <summary>
    /// True if the player has chosen a new level instead of a round of the cup, which is played on old levels. Only used when the player has reached the cup.
    /// </summary>
    public static bool PrefersNewLevelToCup { get => prefersNewLevelToCup.Value; set => prefersNewLevelToCup.Value = value; }

    protected override void OnStart()
    {
        // The player has returned to the main page, so the last choice no longer counts.
        HalateMarhaleii_overScene = PrefersNewLevelToCup = false;
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
