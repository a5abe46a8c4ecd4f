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
    internal const string IsCupIntroductionDueKey = "ejazeShowInterCUP";

    /// <summary>No game has more levels: a higher number is a mistake.</summary>
    public const int MaxValidLevel = 1000;

    private const string FirstHeartsGivenKey = "5ghalbAvalDadeSHod";

    /// <summary>Lies over everything while a scene comes and goes.</summary>
    public Canvas Panel_relodScene { get; } = SceneTransition.Build();

    /// <summary>A new player counts as one who has won the first level; this tells the truth.</summary>
    public static int WonLevelCount => Player.HighestLevel > 1 ? Player.HighestLevel : Store.GetInt(Player.GetLevelStarsKey(1)) > 0 ? 1 : 0;

    public static bool HasCupBegun => Player.HighestLevel >= number_start_marhaleCup;

    private static KeyValueStorage Store => World.Current.Store;

    protected override void OnStart()
    {
        RepairProgress();
        if (Store.GetInt(FirstHeartsGivenKey) == 0)
        {
            Store.Set(FirstHeartsGivenKey, 1);
            Hearts.Fill();
        }
        if (LevelManager.THIS.NullIfDestroyed() is not { } level)
        {
            // Whatever the levels have brought or cost: the refresh of the page sends it.
            Player.HasUnsentChanges = true;
            Store.TrySave();
            return;
        }
        if (HasCupBegun) level.cupStateLevel = true;
        // The button on the page has named the level: nobody should have to look for it on the map.
        if (total_script.HalateMarhaleii_overScene) LevelsMap.ScheduleLevelEntryMenu(delaySeconds: 0.7f);
    }

    /// <summary>Brings the highest level and the step of the cup into their ranges.</summary>
    internal static void RepairProgress()
    {
        Player.HighestLevel = Player.HighestLevel switch { > MaxValidLevel => number_start_marhaleCup, 0 => 1, var usual => usual };
        Player.CupRound = HasCupBegun ? Math.Max(1, Player.CupRound) : 0;
        if (!HasCupBegun) Store.Set(IsCupIntroductionDueKey, 1);
    }

    public void LoadScene_game() => LoadScene(SceneIndex.Level);

    public void Reload_scene() => LoadScene(SceneIndex.Main);

    public void LoadScene(int sceneIndex) => SceneTransition.RunWhenCovered(() => World.Current.Scenes.LoadScene(sceneIndex), delaySeconds: 0.2f);
}
