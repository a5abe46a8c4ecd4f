using Tarnvik.Board;

namespace Tarnvik.LevelUi;

public enum TranslationType
{
    Teleportation,
    Walk,
}

/// <summary>The level map: a road with a button for each level. Handles drags, so that dragging the map never chooses a level.</summary>
public sealed partial class LevelsMap : Component, ILateUpdate, IDragHandler
{
    private static readonly PerWorldValue<LevelsMap?> instance = new();

    /// <summary>How far the camera is above the player's pin, so that no icons cover the pin. In world units.</summary>
    public const float CameraOffsetY = 1;

    private readonly Dictionary<int, MapLevel> levels = [];
    private MapLandscape landscape = null!;
    private MapCamera? mapCamera;
    private Coroutine? cameraMoveCoroutine;

    private static LevelsMap? ActiveMap => instance.Value.NullIfDestroyed();

    /// <summary>The number of levels on the map.</summary>
    public int Count { get; init; } = 10;

    public required Func<bool> IsMapUncovered { get; init; }

    public Func<bool> IsLevelStartMenuDelayed { get; init; } = static () => false;

    public bool IsClickEnabled { get; init; } = true;

    /// <summary>If true, the player's pin doesn't move to a tapped level, because the player must first confirm the level in a window.</summary>
    public bool IsConfirmationEnabled { get; init; } = true;

    public TranslationType TranslationType { get; init; } = TranslationType.Walk;

    public WaypointsMover WaypointsMover { get; private set; } = null!;

    private Vector2 CameraTargetPosition => WaypointsMover.Object.WorldPosition + new Vector2(0, CameraOffsetY);

    /// <summary>The area that the camera may show: the lower left and upper right corners, in world units.</summary>
    public (Vector2 Low, Vector2 High) Bounds => landscape.Bounds;

    /// <summary>The level at which the player's pin stands. While the pin is moving, this is the level from which the pin started.</summary>
    public MapLevel? CharacterLevel { get; private set; }

    // ---- creating, showing and hiding the map

    protected override void OnCreated()
    {
        instance.Value = this;
        landscape = new MapLandscape(Object, Count);
        Object.Add(MapCup.Create(Count));
        WaypointsMover = Object.Add(PlayerMapPin.Create()).Get<WaypointsMover>()!;
    }

    protected override void OnDestroyed()
    {
        if (instance.Value == this) instance.Value = null;
    }

    protected override void OnEnabled()
    {
        MapLandscape.PreloadSpriteSheets();
        // The map is shown by the same camera as the board. This camera belongs to the level manager's object.
        mapCamera = LevelManager.THIS.NullIfDestroyed()?.Object.GetOrAddComponent<MapCamera>();
        if (mapCamera != null)
        {
            mapCamera.Bounds = Bounds;
            mapCamera.Enabled = true;
        }
        Reset();
    }

    protected override void OnDisabled()
    {
        // The board needs the camera now, so stop moving the camera to the player's pin.
        World.Current.Tweens.CancelAll(this);
        if (mapCamera.Exists()) mapCamera.Enabled = false;
        MapLandscape.UnloadSpriteSheets();
    }

    public void LateUpdate()
    {
        if (mapCamera.NullIfDestroyed()?.Get<Camera>() is not { } camera) return;
        var (low, high) = camera.VisibleWorldArea;
        landscape.UpdateVisibleTiles(low, high);
        foreach (var level in levels.Values)
        {
            var height = level.Object.Position.Y;
            level.Object.Active = height > low.Y - 1 && height < high.Y + 1;
        }
    }

    // ---- levels

    /// <summary>
    /// Updates all levels on the map, and places the player's pin at the last unlocked level. After a win, an animation moves the pin from the previous level
    /// to this one.
    /// </summary>
    public void Reset()
    {
        UpdateMapLevels();
        var reachedLevel = GetLastestReachedLevel();
        TeleportToLevelInternal(Math.Max(1, reachedLevel - 1), isQuietly: true);
        SetCameraToCharacter();
        if (reachedLevel >= 2 && CrosssceneData.win)
        {
            CrosssceneData.win = false;
            WalkToLevelInternal(reachedLevel);
            pendingLevelStartMenuCoroutine.Value = RunCoroutine(OpenLevelStartMenuAfterWalk(reachedLevel));
        }
        else if (reachedLevel != CharacterLevel?.Number)
        {
            TeleportToLevelInternal(reachedLevel, isQuietly: true);
            SetCameraToCharacter();
        }
    }

    public void UpdateMapLevels()
    {
        for (var levelNumber = 1; levelNumber <= Count; levelNumber++)
        {
            if (!levels.TryGetValue(levelNumber, out var level))
            {
                levels[levelNumber] = level = new MapLevel { Number = levelNumber };
                Object.Add(new SceneObject($"Level_{levelNumber}") { Position = MapLandscape.GetLevelPosition(levelNumber), Components = [level] });
            }
            level.UpdateState(Progress.LoadLevelStarsCount(levelNumber), IsLevelLocked(levelNumber));
        }
    }

    public IEnumerable<MapLevel> GetMapLevels() => levels.Values.OrderBy(static level => level.Number);

    public MapLevel? GetLevel(int levelNumber) => levels.GetValueOrDefault(levelNumber);

    public int GetLastestReachedLevel() => GetMapLevels().LastOrDefault(static level => !level.IsLocked)?.Number ?? 1;

    // ---- the player's pin

    public void TeleportToLevelInternal(int levelNumber, bool isQuietly)
    {
        if (GetLevel(levelNumber) is not { } level) return;
        if (level.IsLocked)
        {
            Log.Info($"Can't jump to locked level number {levelNumber}.");
            return;
        }
        WaypointsMover.PlaceAt(level);
        SetCharacterLevel(level);
        if (!isQuietly) events.Value.LevelReached.Raise(levelNumber);
    }

    public void WalkToLevelInternal(int levelNumber)
    {
        if (GetLevel(levelNumber) is not { } level) return;
        if (level.IsLocked)
        {
            Log.Info($"Can't go to locked level number {levelNumber}.");
            return;
        }
        if (GetLevel(levelNumber - 1) is not { } start)
        {
            TeleportToLevelInternal(levelNumber, isQuietly: true);
            return;
        }
        CharacterLevel = start;
        WaypointsMover.Move(start, level, () =>
        {
            SetCharacterLevel(level);
            level.PlayUnlockAnimation();
            events.Value.LevelReached.Raise(levelNumber);
            cameraMoveCoroutine?.Stop();
            cameraMoveCoroutine = RunCoroutine(SmoothSetCameraToCharacter());
        });
    }

    private void SetCharacterLevel(MapLevel level)
    {
        CharacterLevel = level;
        foreach (var other in levels.Values) other.IsCurrent = other == level;
    }

    public void SetCameraToCharacter() => mapCamera.NullIfDestroyed()?.SetPosition(CameraTargetPosition);

    private IEnumerator SmoothSetCameraToCharacter()
    {
        const float Length = 0.6f;
        yield return Wait.Seconds(0.1f);
        if (!mapCamera.Exists()) yield break;
        var (from, to) = (mapCamera.Object.WorldPosition, CameraTargetPosition);
        Tween? animation = null;
        yield return animation = World.Current.Tweens.Start(Length, progress =>
        {
            // If the player drags the map, the animation must not pull it away from the pointer.
            if (IsPointerHeld) animation!.Cancel();
            else mapCamera.NullIfDestroyed()?.SetPosition(Vector2.Lerp(from, to, progress));
        }, this).WithEase(Easings.SmoothStartAndEnd);
    }
}
