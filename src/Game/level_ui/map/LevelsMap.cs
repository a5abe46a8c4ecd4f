using Tarnvik.Board;

namespace Tarnvik.LevelUi;

public enum TranslationType
{
    Teleportation,
    Walk,
}

/// <summary>
/// The road through the lands, with a medallion for each level and a pin where the player stands.
/// Only what the camera sees of it is drawn. It takes drags, so that one that begins on a medallion chooses nothing.
/// </summary>
public sealed partial class LevelsMap : Component, ILateUpdate, IDragHandler
{
    private static readonly WorldLocal<LevelsMap?> instance = new();

    /// <summary>The player stands so far below the middle of the picture: there the column of icons leaves the pin free.</summary>
    public const float CameraOffsetY = 1;

    private readonly Dictionary<int, MapLevel> levels = [];
    private MapLands lands = null!;
    private MapCamera? mapCamera;
    private Coroutine? cameraCoroutine;

    private static LevelsMap? LiveInstance => instance.Value.Live();

    /// <summary>Levels on the road.</summary>
    public int Count { get; init; } = 10;

    /// <summary>Nothing lies over the map.</summary>
    public required Func<bool> IsFree { get; init; }

    /// <summary>A panel that comes by itself waits.</summary>
    public Func<bool> IsEntryMenuDelayed { get; init; } = static () => false;

    public bool IsClickEnabled { get; init; } = true;

    /// <summary>The pin waits until the panel before the level is confirmed.</summary>
    public bool IsConfirmationEnabled { get; init; } = true;

    public TranslationType TranslationType { get; init; } = TranslationType.Walk;

    public WaypointsMover WaypointsMover { get; private set; } = null!;

    private Vector2 CameraTarget => WaypointsMover.Object.WorldPosition + new Vector2(0, CameraOffsetY);

    /// <summary>What can be seen of the map: its lower left and upper right corners.</summary>
    public (Vector2 Low, Vector2 High) Bounds => lands.Bounds;

    /// <summary>Where the pin stands.</summary>
    public MapLevel? CharacterLevel { get; private set; }

    // ---- life

    protected override void OnCreated()
    {
        instance.Value = this;
        lands = new MapLands(Object, Count);
        Object.Add(MapCup.Create(Count));
        WaypointsMover = Object.Add(MapPin.Create()).Get<WaypointsMover>()!;
    }

    protected override void OnDestroyed()
    {
        if (instance.Value == this) instance.Value = null;
    }

    protected override void OnEnabled()
    {
        MapLands.PreloadSheets();
        // The board's camera shows the map, too.
        mapCamera = LevelManager.THIS.Live()?.Object.GetOrAdd<MapCamera>();
        if (mapCamera != null)
        {
            mapCamera.Bounds = Bounds;
            mapCamera.Enabled = true;
        }
        Reset();
    }

    protected override void OnDisabled()
    {
        // The camera belongs to the board now, and would have to come all the way back.
        World.Current.Tweens.CancelAll(this);
        if (mapCamera.Exists()) mapCamera.Enabled = false;
        MapLands.DropSheets();
    }

    public void LateUpdate()
    {
        if (mapCamera.Live()?.Get<Camera>() is not { } camera) return;
        var (low, high) = camera.View;
        lands.ShowVisibleTiles(low, high);
        foreach (var level in levels.Values)
        {
            var height = level.Object.Position.Y;
            level.Object.Active = height > low.Y - 1 && height < high.Y + 1;
        }
    }

    // ---- medallions

    /// <summary>Brings medallions and pin up to date. After a win the pin comes from the level before.</summary>
    public void Reset()
    {
        UpdateMapLevels();
        var reached = GetLastestReachedLevel();
        TeleportToLevelInternal(Math.Max(1, reached - 1), isQuietly: true);
        SetCameraToCharacter();
        if (reached >= 2 && CrosssceneData.win)
        {
            CrosssceneData.win = false;
            WalkToLevelInternal(reached);
            pendingEntryMenu.Value = RunCoroutine(OpenEntryMenuAfterWalk(reached));
        }
        else if (reached != CharacterLevel?.Number)
        {
            TeleportToLevelInternal(reached, isQuietly: true);
            SetCameraToCharacter();
        }
    }

    public void UpdateMapLevels()
    {
        for (var number = 1; number <= Count; number++)
        {
            if (!levels.TryGetValue(number, out var level))
            {
                levels[number] = level = new MapLevel { Number = number };
                Object.Add(new SceneObject($"Level_{number}") { Position = MapLands.LevelPosition(number), Components = [level] });
            }
            level.UpdateState(Progress.LoadLevelStarsCount(number), IsLevelLocked(number));
        }
    }

    public IEnumerable<MapLevel> GetMapLevels() => levels.Values.OrderBy(static level => level.Number);

    public MapLevel? GetLevel(int number) => levels.GetValueOrDefault(number);

    /// <summary>The highest level that is open.</summary>
    public int GetLastestReachedLevel() => GetMapLevels().LastOrDefault(static level => !level.IsLocked)?.Number ?? 1;

    // ---- the pin

    public void TeleportToLevelInternal(int number, bool isQuietly)
    {
        if (GetLevel(number) is not { } level) return;
        if (level.IsLocked)
        {
            Log.Info($"Can't jump to locked level number {number}.");
            return;
        }
        WaypointsMover.PlaceAt(level);
        SetCharacterLevel(level);
        if (!isQuietly) events.Value.LevelReached.Raise(number);
    }

    public void WalkToLevelInternal(int number)
    {
        if (GetLevel(number) is not { } level) return;
        if (level.IsLocked)
        {
            Log.Info($"Can't go to locked level number {number}.");
            return;
        }
        if (GetLevel(number - 1) is not { } start)
        {
            TeleportToLevelInternal(number, isQuietly: true);
            return;
        }
        CharacterLevel = start;
        WaypointsMover.Move(start, level, () =>
        {
            SetCharacterLevel(level);
            level.PlayUnlockEffect();
            events.Value.LevelReached.Raise(number);
            cameraCoroutine?.Stop();
            cameraCoroutine = RunCoroutine(SmoothSetCameraToCharacter());
        });
    }

    private void SetCharacterLevel(MapLevel level)
    {
        CharacterLevel = level;
        foreach (var other in levels.Values) other.IsCurrent = other == level;
    }

    public void SetCameraToCharacter() => mapCamera.Live()?.SetPosition(CameraTarget);

    private IEnumerator SmoothSetCameraToCharacter()
    {
        const float Length = 0.6f;
        yield return Wait.Seconds(0.1f);
        if (!mapCamera.Exists()) yield break;
        var (from, to) = (mapCamera.Object.WorldPosition, CameraTarget);
        yield return World.Current.Tweens.Start(Length, share => mapCamera.Live()?.SetPosition(Vector2.Lerp(from, to, share)), this).WithEase(Eases.Smooth);
    }
}
