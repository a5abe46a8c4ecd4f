using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// Keeps the player's place on the road sound, and leads from the main page to the levels and back. One stands on the main
/// page and one in the level scene.
/// </summary>
public sealed class Main_marhaleHA : Component
{
    /// <summary>Levels won from which on the cup is played.</summary>
    public const int number_start_marhaleCup = 760;

    /// <summary>1 until the player has been told what the cup is.</summary>
    internal const string CupIsNewKey = "ejazeShowInterCUP";

    /// <summary>No game has more levels: a higher number is a mistake.</summary>
    public const int MaxLevel = 1000;

    private const string FirstHeartsKey = "5ghalbAvalDadeSHod";

    /// <summary>Lies over everything while a scene comes and goes.</summary>
    public Canvas Panel_relodScene { get; } = SceneTransition.Build();

    /// <summary>A new player counts as one who has won the first level; this tells the truth.</summary>
    public static int LevelsWon => Player.HighestLevel > 1 ? Player.HighestLevel : Store.Int(Player.StarsKey(1)) > 0 ? 1 : 0;

    public static bool HasCupBegun => Player.HighestLevel >= number_start_marhaleCup;

    private static Store Store => World.Current.Store;

    protected override void OnStart()
    {
        RepairProgress();
        if (Store.Int(FirstHeartsKey) == 0)
        {
            Store.Set(FirstHeartsKey, 1);
            Hearts.Fill();
        }
        if (LevelManager.THIS.Live() is not { } level)
        {
            // Whatever the levels have brought or cost: the refresh of the page sends it.
            Player.HasUnsentChanges = true;
            Store.TrySave();
            return;
        }
        if (HasCupBegun) level.cupStateLevel = true;
        // The button on the page has named the level: nobody should have to look for it on the map.
        if (total_script.HalateMarhaleii_overScene) LevelsMap.ScheduleLevelEntryMenu(after: 0.7f);
    }

    /// <summary>Brings the highest level and the step of the cup into their ranges.</summary>
    internal static void RepairProgress()
    {
        Player.HighestLevel = Player.HighestLevel switch { > MaxLevel => number_start_marhaleCup, 0 => 1, var usual => usual };
        Player.CupStep = HasCupBegun ? Math.Max(1, Player.CupStep) : 0;
        if (!HasCupBegun) Store.Set(CupIsNewKey, 1);
    }

    public void LoadScene_game() => LoadScene(SceneIndex.Level);

    public void Reload_scene() => LoadScene(SceneIndex.Main);

    public void LoadScene(int scene) => SceneTransition.RunWhenCovered(() => World.Current.Scenes.Load(scene), after: 0.2f);
}
