using Tarnvik.Board;
using Tarnvik.LevelUi;
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>
/// Switches between the main page and the levels, and repairs invalid progress. The main page and the level scene each have an object of this class.
/// </summary>
public sealed class Main_marhaleHA : Component
{
    /// <summary>The number of won levels after which the cup begins. In the cup, the player plays old levels again.</summary>
    public const int number_start_marhaleCup = 760;

    /// <summary>The storage key of a flag that is 1 until the player has seen the explanation of the cup.</summary>
    internal const string IsCupIntroductionDueKey = "ejazeShowInterCUP";

    /// <summary>Stored levels above this number are treated as errors, because the game has fewer levels.</summary>
    public const int MaxValidLevel = 1000;

    private const string FirstHeartsGivenKey = "5ghalbAvalDadeSHod";

    /// <summary>Covers the screen while another scene is loaded.</summary>
    public Canvas Panel_relodScene { get; } = SceneTransition.Build();

    /// <summary>The number of levels that the player has won. Unlike <see cref="Player.HighestLevel"/>, it is 0 before the first win.</summary>
    public static int WonLevelCount => Player.HighestLevel > 1 ? Player.HighestLevel : Storage.GetInt(Player.GetLevelStarsKey(1)) > 0 ? 1 : 0;

    public static bool HasCupBegun => Player.HighestLevel >= number_start_marhaleCup;

    private static KeyValueStorage Storage => World.Current.Storage;

    protected override void OnStart()
    {
        RepairProgress();
        if (Storage.GetInt(FirstHeartsGivenKey) == 0)
        {
            Storage.Set(FirstHeartsGivenKey, 1);
            Hearts.Fill();
        }
        if (LevelManager.THIS.NullIfDestroyed() is not { } level)
        {
            // Without a level manager, this is the main page. Mark the progress as changed, so that new results are sent to the server.
            Player.HasUnsentChanges = true;
            Storage.TrySave();
            return;
        }
        if (HasCupBegun) level.cupStateLevel = true;
        // If the start button led here, open the level's start menu automatically, so that the player needn't find the level on the map.
        if (total_script.HalateMarhaleii_overScene) LevelsMap.ScheduleLevelStartMenu(delaySeconds: 0.7f);
    }

    internal static void RepairProgress()
    {
        Player.HighestLevel = Player.HighestLevel switch { > MaxValidLevel => number_start_marhaleCup, 0 => 1, var usual => usual };
        Player.CupRound = HasCupBegun ? Math.Max(1, Player.CupRound) : 0;
        if (!HasCupBegun) Storage.Set(IsCupIntroductionDueKey, 1);
    }

    public void LoadScene_game() => LoadScene(SceneIndex.Level);

    public void Reload_scene() => LoadScene(SceneIndex.Main);

    public void LoadScene(int sceneIndex) => SceneTransition.ChangeSceneWhileCovered(() => World.Current.Scenes.LoadScene(sceneIndex), delaySeconds: 0.2f);
}
