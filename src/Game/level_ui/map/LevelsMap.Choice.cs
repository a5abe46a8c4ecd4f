using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Which levels are open, and how one is chosen. Much of it is asked by those who have no map at hand.</summary>
public sealed partial class LevelsMap
{
    private sealed class MapEvents
    {
        public readonly Signal<int> LevelSelected = new(), LevelReached = new();
    }

    private static readonly PerWorldValue<MapEvents> events = new(() => new MapEvents());
    private static readonly PerWorldValue<IMapProgressManager> progress = new(() => new StoredMapProgressManager());
    private static readonly PerWorldValue<Coroutine?> pendingEntryMenuCoroutine = new();

    /// <summary>A level that may be played was chosen.</summary>
    public static event Action<int> LevelSelected { add => events.Value.LevelSelected.Add(value); remove => events.Value.LevelSelected.Remove(value); }

    /// <summary>The pin stands at a level.</summary>
    public static event Action<int> LevelReached { add => events.Value.LevelReached.Add(value); remove => events.Value.LevelReached.Remove(value); }

    private static IMapProgressManager Progress => progress.Value;

    public static bool GetIsClickEnabled() => ActiveMap is { IsClickEnabled: true };

    /// <summary>The panel of the next level is on its way. A press that is meant for its «بازی» must not choose the level that lies below.</summary>
    internal static bool IsEntryMenuPending => pendingEntryMenuCoroutine.Value is { IsDone: false };

    public static bool GetIsConfirmationEnabled() => ActiveMap is { IsConfirmationEnabled: true };

    public static void OverrideMapProgressManager(IMapProgressManager manager) => progress.Value = manager;

    public static bool IsLevelLocked(int levelNumber) => levelNumber >= 2 && Progress.LoadLevelStarsCount(levelNumber - 1) == 0;

    /// <summary>A medallion or the cup was tapped.</summary>
    public static void OnLevelSelected(int levelNumber)
    {
        if (IsLevelLocked(levelNumber))
        {
            Audio.Play("denied");
            ActiveMap?.GetLevel(levelNumber)?.PlayLockedAnimation();
            DeniedFeedback.ShowLevelLocked(Main_marhaleHA.WonLevelCount + 1);
        }
        else events.Value.LevelSelected.Raise(levelNumber);
        if (!GetIsConfirmationEnabled()) GoToLevel(levelNumber);
    }

    /// <summary>Moves the pin.</summary>
    public static void GoToLevel(int levelNumber)
    {
        if (ActiveMap is not { } map) return;
        if (map.TranslationType == TranslationType.Walk) map.WalkToLevelInternal(levelNumber);
        else map.TeleportToLevelInternal(levelNumber, isQuietly: false);
    }

    /// <summary>Stores a won level's stars, unless it had more.</summary>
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
        World.Current.Store.TrySave();
        map.Reset();
    }

    /// <summary>Opens the panel of the highest open level, or of the cup's next, unless the player is already busy with something else.</summary>
    /// <param name="delaySeconds">Seconds until then.</param>
    public static void ScheduleLevelEntryMenu(float delaySeconds = 0) => pendingEntryMenuCoroutine.Value = World.Current.Coroutines.Start(OpenEntryMenuWhenReady(delaySeconds));

    private static bool IsPointerHeld => World.Current.Input.IsPointerHeld(PointerButton.Primary);

    /// <summary>The same for any map. The rest of a double click is soon over, but whoever holds on or pulls the map is looking around.</summary>
    internal static IEnumerator OpenEntryMenuAfterRelease(Func<bool> isMapUncovered, Func<int> getReachedLevel)
    {
        var (clock, input) = (World.Current.Clock, World.Current.Input);
        var (end, pointerPosition) = (clock.RealTime + 0.3, input.PointerPosition);
        while (IsPointerHeld && clock.RealTime < end) yield return null;
        if (isMapUncovered() && Vector2.Distance(input.PointerPosition, pointerPosition) < 10) OpenLevelEntryMenu(getReachedLevel());
    }

    internal static void OpenLevelEntryMenu(int reachedLevel)
    {
        if (IsPointerHeld) return;
        InitScript.OpenMenuPlay(IsNextLevelCup(reachedLevel) ? cup_select_level.GetNormalStage(Player.CupRound) : reachedLevel);
    }

    /// <summary>Who plays the cup is led from round to round, and who goes on along the road from level to level.</summary>
    internal static bool IsNextLevelCup(int reachedLevel) =>
        LevelManager.THIS.cupStateLevel && !(total_script.IsGoingToRoadLevel && Player.HighestLevel < reachedLevel);

    private static IEnumerator OpenEntryMenuWhenReady(float delaySeconds)
    {
        if (delaySeconds > 0) yield return Wait.Seconds(delaySeconds);
        if (ActiveMap is not { } map || !map.IsMapUncovered()) yield break;
        while (map.Exists() && map.IsEntryMenuDelayed()) yield return null;
        if (map.Exists()) yield return OpenEntryMenuAfterRelease(map.IsMapUncovered, map.GetLastestReachedLevel);
    }

    private IEnumerator OpenEntryMenuAfterWalk(int levelNumber)
    {
        while (CharacterLevel?.Number != levelNumber) yield return null;
        yield return OpenEntryMenuWhenReady(delaySeconds: 0.6f);
    }
}
