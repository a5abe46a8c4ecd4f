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

    private static readonly WorldLocal<MapEvents> events = new(() => new MapEvents());
    private static readonly WorldLocal<IMapProgressManager> progress = new(() => new StoredMapProgressManager());
    private static readonly WorldLocal<Coroutine?> pendingEntryMenu = new();

    /// <summary>A level that may be played was chosen.</summary>
    public static event Action<int> LevelSelected { add => events.Value.LevelSelected.Add(value); remove => events.Value.LevelSelected.Remove(value); }

    /// <summary>The pin stands at a level.</summary>
    public static event Action<int> LevelReached { add => events.Value.LevelReached.Add(value); remove => events.Value.LevelReached.Remove(value); }

    private static IMapProgressManager Progress => progress.Value;

    public static bool GetIsClickEnabled() => LiveInstance is { IsClickEnabled: true };

    /// <summary>The panel of the next level is on its way. A press that is meant for its «بازی» must not choose the level that lies below.</summary>
    internal static bool IsEntryMenuPending => pendingEntryMenu.Value is { Done: false };

    public static bool GetIsConfirmationEnabled() => LiveInstance is { IsConfirmationEnabled: true };

    public static void OverrideMapProgressManager(IMapProgressManager manager) => progress.Value = manager;

    public static bool IsLevelLocked(int number) => number >= 2 && Progress.LoadLevelStarsCount(number - 1) == 0;

    /// <summary>A medallion or the cup was tapped.</summary>
    public static void OnLevelSelected(int number)
    {
        if (IsLevelLocked(number))
        {
            Audio.Play("denied");
            LiveInstance?.GetLevel(number)?.PlayDeniedFeedback();
            DeniedFeedback.ShowLevelLocked(Main_marhaleHA.LevelsWon + 1);
        }
        else events.Value.LevelSelected.Raise(number);
        if (!GetIsConfirmationEnabled()) GoToLevel(number);
    }

    /// <summary>Moves the pin.</summary>
    public static void GoToLevel(int number)
    {
        if (LiveInstance is not { } map) return;
        if (map.TranslationType == TranslationType.Walk) map.WalkToLevelInternal(number);
        else map.TeleportToLevelInternal(number, isQuietly: false);
    }

    /// <summary>Stores a won level's stars, unless it had more.</summary>
    public static void CompleteLevel(int number, int stars = 1)
    {
        if (IsLevelLocked(number))
        {
            Log.Info($"Can't complete locked level {number}.");
            return;
        }
        if (stars is < 1 or > 3)
        {
            Log.Info($"Can't complete level {number}. Invalid stars count {stars}.");
            return;
        }
        Progress.SaveLevelStarsCount(number, Math.Max(Progress.LoadLevelStarsCount(number), stars));
        LiveInstance?.UpdateMapLevels();
    }

    public static void ClearAllProgress()
    {
        if (LiveInstance is not { } map) return;
        for (var number = 1; number <= map.Count; number++) Progress.ClearLevelProgress(number);
        World.Current.Store.TrySave();
        map.Reset();
    }

    /// <summary>Opens the panel of the highest open level, or of the cup's next, unless the player is already busy with something else.</summary>
    /// <param name="after">Seconds until then.</param>
    public static void ScheduleLevelEntryMenu(float after = 0) => pendingEntryMenu.Value = World.Current.Coroutines.Start(OpenEntryMenuWhenReady(after));

    private static bool IsPointerHeld => World.Current.Input.PointerHeld(PointerButton.Primary);

    /// <summary>The same for any map. The rest of a double click is soon over, but whoever holds on or pulls the map is looking around.</summary>
    internal static IEnumerator OpenEntryMenuAfterRelease(Func<bool> isFree, Func<int> reached)
    {
        var (clock, input) = (World.Current.Clock, World.Current.Input);
        var (end, place) = (clock.RealTime + 0.3, input.Pointer);
        while (IsPointerHeld && clock.RealTime < end) yield return null;
        if (isFree() && Vector2.Distance(input.Pointer, place) < 10) OpenLevelEntryMenu(reached());
    }

    internal static void OpenLevelEntryMenu(int reached)
    {
        if (IsPointerHeld) return;
        InitScript.OpenMenuPlay(IsNextLevelCup(reached) ? cup_select_level.GetNormalStage(Player.CupStep) : reached);
    }

    /// <summary>Who plays the cup is led from round to round, and who goes on along the road from level to level.</summary>
    internal static bool IsNextLevelCup(int reached) =>
        LevelManager.THIS.cupStateLevel && !(total_script.IsRoadLevel && Player.HighestLevel < reached);

    private static IEnumerator OpenEntryMenuWhenReady(float after)
    {
        if (after > 0) yield return Wait.Seconds(after);
        if (LiveInstance is not { } map || !map.IsFree()) yield break;
        while (map.Exists() && map.IsEntryMenuDelayed()) yield return null;
        if (map.Exists()) yield return OpenEntryMenuAfterRelease(map.IsFree, map.GetLastestReachedLevel);
    }

    private IEnumerator OpenEntryMenuAfterWalk(int number)
    {
        while (CharacterLevel?.Number != number) yield return null;
        yield return OpenEntryMenuWhenReady(after: 0.6f);
    }
}
