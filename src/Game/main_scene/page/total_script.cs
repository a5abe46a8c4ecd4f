namespace Tarnvik.MainPage;

/// <summary>Refreshes the main page when it opens, and tells the next scene what the player has chosen to play.</summary>
public sealed class total_script(OptionGen OptionGen_in_total) : Component
{
    private static readonly PerWorldValue<bool> isGoingToLevel = new(), prefersNewLevelToCup = new();

    /// <summary>If true, the next scene opens the next level's start window by itself. Set, for example, when the player presses the start button.</summary>
    public static bool HalateMarhaleii_overScene { get => isGoingToLevel.Value; set => isGoingToLevel.Value = value; }

    /// <summary>True if the player has chosen a new level instead of the cup, a competition that is played on old levels.</summary>
    public static bool PrefersNewLevelToCup { get => prefersNewLevelToCup.Value; set => prefersNewLevelToCup.Value = value; }

    protected override void OnStart()
    {
        // The player is back on the main page and hasn't chosen a level yet.
        HalateMarhaleii_overScene = PrefersNewLevelToCup = false;
        OptionGen_in_total.Read_Game_Properties();
        OptionGen_in_total.Read_Option();
    }
}
