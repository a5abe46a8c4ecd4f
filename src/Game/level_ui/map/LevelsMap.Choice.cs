using Tarnvik.Board;
using Tarnvik.MainPage;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>Which levels are open, and how one is chosen. Much of it is asked by those who have no map at hand.</summary>
public sealed partial class LevelsMap
{
    private sealed class Events
    {
        public readonly Signal<int> Selected = new(), Reached = new();
    }

    private static readonly WorldLocal<Events> events = new(() => new Events());
    private static readonly WorldLocal<IMapProgressManager> progress = new(() => new StoredMapProgressManager());
    private static readonly WorldLocal<Routine?> coming = new();

    /// <summary>A level that may be played was chosen.</summary>
    public static event Action<int> LevelSelected { add => events.Value.Selected.Add(value); remove => events.Value.Selected.Remove(value); }

    /// <summary>The pin stands at a level.</summary>
    public static event Action<int> LevelReached { add => events.Value.Reached.Add(value); remove => events.Value.Reached.Remove(value); }

    private static IMapProgressManager Progress => progress.Value;

    public static bool GetIsClickEnabled() => Live is { IsClickEnabled: true };

    /// <summary>The panel of the next level is on its way. A press that is meant for its «بازی» must not choose the level that lies below.</summary>
    internal static bool IsNextComing => coming.Value is { Done: false };

    public static bool GetIsConfirmationEnabled() => Live is { IsConfirmationEnabled: true };

    public static void OverrideMapProgressManager(IMapProgressManager manager) => progress.Value = manager;

    public static bool IsLevelLocked(int number) => number >= 2 && Progress.LoadLevelStarsCount(number - 1) == 0;

    /// <summary>A medallion or the cup was tapped.</summary>
    public static void OnLevelSelected(int number)
    {
        if (IsLevelLocked(number))
        {
            Audio.Play("denied");
            Live?.GetLevel(number)?.Refuse();
            Refusal.TellLocked(Main_marhaleHA.LevelsWon + 1);
        }
        else events.Value.Selected.Raise(number);
        if (!GetIsConfirmationEnabled()) GoToLevel(number);
    }

    /// <summary>Moves the pin.</summary>
    public static void GoToLevel(int number)
    {
        if (Live is not { } map) return;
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
        Live?.UpdateMapLevels();
    }

    public static void ClearAllProgress()
    {
        if (Live is not { } map) return;
        for (var number = 1; number <= map.Count; number++) Progress.ClearLevelProgress(number);
        World.Current.Store.TrySave();
        map.Reset();
    }

    /// <summary>Opens the panel of the highest open level, or of the cup's next, unless the player is already busy with something else.</summary>
    /// <param name="after">Seconds until then.</param>
    public static void OfferNext(float after = 0) => coming.Value = World.Current.Routines.Start(OfferWhenTold(after));

    private static bool IsHeld => World.Current.Input.Held(PointerButton.Primary);

    /// <summary>The same for any map. The rest of a double click is soon over, but whoever holds on or pulls the map is looking around.</summary>
    internal static IEnumerator OfferWhenLetGo(Func<bool> isFree, Func<int> reached)
    {
        var (clock, input) = (World.Current.Clock, World.Current.Input);
        var (end, place) = (clock.RealTime + 0.3, input.Pointer);
        while (IsHeld && clock.RealTime < end) yield return null;
        if (isFree() && Vector2.Distance(input.Pointer, place) < 10) Offer(reached());
    }

    internal static void Offer(int reached)
    {
        if (IsHeld) return;
        InitScript.OpenMenuPlay(IsCupNext(reached) ? cup_select_level.GetNormalStage(Player.CupStep) : reached);
    }

    /// <summary>Who plays the cup is led from round to round, and who goes on along the road from level to level.</summary>
    internal static bool IsCupNext(int reached) =>
        LevelManager.THIS.cupStateLevel && !(total_script.IsOnRoad && Player.HighestLevel < reached);

    private static IEnumerator OfferWhenTold(float after)
    {
        if (after > 0) yield return Wait.Seconds(after);
        if (Live is not { } map || !map.IsFree()) yield break;
        while (map.Exists() && map.IsTelling()) yield return null;
        if (map.Exists()) yield return OfferWhenLetGo(map.IsFree, map.GetLastestReachedLevel);
    }

    private IEnumerator OfferAfterWalk(int number)
    {
        while (CharacterLevel?.Number != number) yield return null;
        yield return OfferWhenTold(after: 0.6f);
    }
}
