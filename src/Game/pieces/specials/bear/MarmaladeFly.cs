using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>A little bear that flies from a destroyed bear piece to a target, and hits it.</summary>
public sealed partial class MarmaladeFly : Component, ILateUpdate
{
    /// <summary>The default sorting order of a flying bear. On boards with large objects, <see cref="StartFly"/> raises it.</summary>
    private const int FlightSortingOrder = 10;

    /// <summary>Returns false if the flight must end, because the level, the board or the bear piece has changed. Null before takeoff.</summary>
    private Func<bool>? isFlightStillValid;

    private ItemMarmalade bearPiece = null!;
    private RainbowBearVolley? bearGroup;
    private SpriteRenderer spriteRenderer = null!;
    private Vector2 restingPosition, restingScale;

    /// <summary>True if the bear flies as part of a combined effect of special pieces. The bear then flies faster.</summary>
    private bool comboFlight;

    private bool hasImpactStarted;
    private Coroutine? targetSearchCoroutine;

    /// <summary>Changes whenever a flight begins or ends. Callbacks compare this number to find out whether their flight is over.</summary>
    private uint revision;

    /// <summary>The special piece whose effect the bear carries to its target. NONE for a simple hit.</summary>
    private ItemsTypes nextItemType;

    /// <summary>True if the bear brings jelly to the cell of its target.</summary>
    private bool setJelly;

    /// <summary>The cells that the level's file gives as preferred targets for this bear.</summary>
    private IReadOnlyList<GridPos> targets = [];

    private static LevelManager Manager => LevelManager.THIS;
    private static double Now => World.Current.Clock.GameTime;

    /// <summary>Creates one of the little bears that fly to a target when a bear piece is destroyed. Add it to the bear piece as a child.</summary>
    public static SceneObject Create() => new("bear")
    {
        Active = false,
        Scale = new Vector2(0.6f / PieceCatalog.PieceObjectScale),
        Components = [new SpriteRenderer { Layer = Layers.Effects, OrderInLayer = FlightSortingOrder }, new MarmaladeFly()],
    };

    /// <summary>Sets what the bear does to its target. Call this after activating the bear's object, because the activation resets these values.</summary>
    public void SetCarriedEffects(ItemsTypes carriedType, bool carriesJelly, IReadOnlyList<GridPos> preferredCells)
    {
        nextItemType = carriedType;
        setJelly = carriesJelly;
        targets = preferredCells;
    }

    public void PrepareComboFlight() => comboFlight = true;

    // ---- start and end of a flight

    protected override void OnCreated()
    {
        bearPiece = Object.FindComponentInSelfOrAncestors<ItemMarmalade>()!;
        spriteRenderer = Get<SpriteRenderer>()!;
        restingPosition = Object.Position;
        restingScale = Object.Scale;
    }

    protected override void OnEnabled()
    {
        revision++;
        isFlightStillValid = null;
        reachedTarget = hasImpactStarted = comboFlight = setJelly = false;
        nextItemType = ItemsTypes.NONE;
        bearGroup = null;
        ResetPositionAndScale();
    }

    protected override void OnDisabled()
    {
        revision++;
        isFlightStillValid = null;
        bearGroup = null;
        targetSearchCoroutine = null;
        Object.CancelTweens();
        ReleaseTarget77();
        ResetPositionAndScale();
    }

    private void ResetPositionAndScale()
    {
        Object.Position = restingPosition;
        Object.Scale = restingScale;
        Object.Rotation = 0;
        spriteRenderer.OrderInLayer = FlightSortingOrder;
    }

    /// <summary>Removes this flying bear if the level or the board has changed, or if the piece that launched the bear was removed.</summary>
    public void LateUpdate()
    {
        if (isFlightStillValid != null && !FlightContext77) Object.Active = false;
    }

    private bool FlightContext77 => isFlightStillValid?.Invoke() ?? false;
}
