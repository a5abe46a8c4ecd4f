using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Decides which levels are unlocked, and opens the start window of a level. Static members serve callers that have no reference to the map.</summary>
public sealed partial class LevelsMap
{
    private sealed class MapEvents
    {
        public readonly Signal<int> LevelSelected = new(), LevelReached = new();
    }

    private static readonly PerWorldValue<MapEvents> events = new(() => new MapEvents());
    private static readonly PerWorldValue<IMapProgressManager> progress = new(() => new StoredMapProgressManager());
    private static readonly PerWorldValue<Coroutine?> pendingLevelStartMenuCoroutine = new();

    /// <summary>Raised when the player has chosen an unlocked level.</summary>
    public static event Action<int> LevelSelected { add => events.Value.LevelSelected.Add(value); remove => events.Value.LevelSelected.Remove(value); }

    /// <summary>Raised when the player's pin has reached a level on the map.</summary>
    public static event Action<int> LevelReached { add => events.Value.LevelReached.Add(value); remove => events.Value.LevelReached.Remove(value); }

    private static IMapProgressManager Progress => progress.Value;

    public static bool GetIsClickEnabled() => ActiveMap is { IsClickEnabled: true };

    internal static bool IsLevelStartMenuPending => pendingLevelStartMenuCoroutine.Value is { IsDone: false };

    public static bool GetIsConfirmationEnabled() => ActiveMap is { IsConfirmationEnabled: true };

    public static void OverrideMapProgressManager(IMapProgressManager manager) => progress.Value = manager;

    public static bool IsLevelLocked(int levelNumber) => levelNumber >= 2 && Progress.LoadLevelStarsCount(levelNumber - 1) == 0;

    /// <summary>Called when the player taps a level or the cup on the map.</summary>
    public static void OnLevelSelected(int levelNumber)
    {
        if (IsLevelLocked(levelNumber))
        {
            Audio.Play("denied");
            ActiveMap?.GetLevel(levelNumber)?.PlayLockedAnimation();
            UnavailableActionFeedback.ShowRequiredLevel(Main_marhaleHA.WonLevelCount + 1);
        }
        else events.Value.LevelSelected.Raise(levelNumber);
        if (!GetIsConfirmationEnabled()) GoToLevel(levelNumber);
    }

    /// <summary>Moves the player's pin to a level on the map. Doesn't open the level.</summary>
    public static void GoToLevel(int levelNumber)
    {
        if (ActiveMap is not { } map) return;
        if (map.TranslationType == TranslationType.Walk) map.WalkToLevelInternal(levelNumber);
        else map.TeleportToLevelInternal(levelNumber, isQuietly: false);
    }

    /// <summary>Stores the stars of a won level, unless the level already has more.</summary>
    public static void CompleteLevel(int levelNumber, int stars = 1)
    {
        if (IsLevelLocked(levelNumber))
        {
            Log.Info($"Can't complete locked level {levelNumber}.");
            return;
        }
        if (stars is < 1 or > 3)
        {
            Log.Info($"Can't complete level {levelNumber}. Invalid stars count {stars}.");
            return;
        }
        Progress.SaveLevelStarsCount(levelNumber, Math.Max(Progress.LoadLevelStarsCount(levelNumber), stars));
        ActiveMap?.UpdateMapLevels();
    }

    public static void ClearAllProgress()
    {
        if (ActiveMap is not { } map) return;
        for (var levelNumber = 1; levelNumber <= map.Count; levelNumber++) Progress.ClearLevelProgress(levelNumber);
        World.Current.Storage.TrySave();
        map.Reset();
    }

    /// <summary>Opens the start window of the next level or of the next round of the cup, unless the player is already doing something else.</summary>
    /// <param name="delaySeconds">The shortest time until the window opens.</param>
    public static void ScheduleLevelStartMenu(float delaySeconds = 0) =>
        pendingLevelStartMenuCoroutine.Value = World.Current.Coroutines.Start(OpenLevelStartMenuWhenReady(delaySeconds));

    private static bool IsPointerHeld => World.Current.Input.IsPointerHeld(PointerButton.Primary);

    /// <summary>
    /// Waits up to 0.3 seconds until the player stops touching the screen, then opens the next level's start window. The window stays closed if the player
    /// drags the map or keeps touching the screen.
    /// </summary>
    internal static IEnumerator OpenLevelStartMenuAfterRelease(Func<bool> isMapUncovered, Func<int> getReachedLevel)
    {
        var (clock, input) = (World.Current.Clock, World.Current.Input);
        var (end, pointerPosition) = (clock.RealTime + 0.3, input.PointerPosition);
        while (IsPointerHeld && clock.RealTime < end) yield return null;
        if (isMapUncovered() && Vector2.Distance(input.PointerPosition, pointerPosition) < 10) OpenLevelStartMenu(getReachedLevel());
    }

    internal static void OpenLevelStartMenu(int reachedLevel)
    {
        if (IsPointerHeld) return;
        InitScript.OpenMenuPlay(IsNextLevelCup(reachedLevel) ? cup_select_level.GetNormalStage(Player.CupRound) : reachedLevel);
    }

    /// <summary>True if the player's next level is a round of the cup, in which old levels are played again. False if it is a new level on the map.</summary>
    internal static bool IsNextLevelCup(int reachedLevel) =>
        LevelManager.THIS.cupStateLevel && !(total_script.PrefersNewLevelToCup && Player.HighestLevel < reachedLevel);

    private static IEnumerator OpenLevelStartMenuWhenReady(float delaySeconds)
    {
        if (delaySeconds > 0) yield return Wait.Seconds(delaySeconds);
        if (ActiveMap is not { } map || !map.IsMapUncovered()) yield break;
        while (map.Exists() && map.IsLevelStartMenuDelayed()) yield return null;
        if (map.Exists()) yield return OpenLevelStartMenuAfterRelease(map.IsMapUncovered, map.GetLastestReachedLevel);
    }

    private IEnumerator OpenLevelStartMenuAfterWalk(int levelNumber)
    {
        while (CharacterLevel?.Number != levelNumber) yield return null;
        yield return OpenLevelStartMenuWhenReady(delaySeconds: 0.6f);
    }
}
