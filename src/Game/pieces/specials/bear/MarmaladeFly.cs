using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// One little bear in the air: it hops off its piece, chooses a target, flies there and strikes it. It belongs to the
/// bear piece and is used again with it. Whatever changes meanwhile, it comes to an end.
/// </summary>
public sealed partial class MarmaladeFly : Component, ILateUpdate
{
    /// <summary>Among the effects; objects on the board may need it higher.</summary>
    private const int FlightSortingOrder = 10;

    /// <summary>What the flight belongs to; when any of it changes, the flight ends quietly.</summary>
    private Func<bool>? isFlightStillValid;

    private ItemMarmalade bearPiece = null!;
    private RainbowBearVolley? bearGroup;
    private SpriteRenderer spriteRenderer = null!;
    private Vector2 restingPosition, restingScale;

    /// <summary>It belongs to a combination of boosters and hurries.</summary>
    private bool comboFlight;

    private bool hasImpactStarted;
    private Coroutine? targetSearchCoroutine;

    /// <summary>Raised whenever the flight begins or ends: steps that come later compare it.</summary>
    private uint revision;

    /// <summary>The kind that the target will be struck with.</summary>
    private ItemsTypes nextItemType;

    /// <summary>It brings jelly along.</summary>
    private bool setJelly;

    /// <summary>Cells to prefer, from the level.</summary>
    private IReadOnlyList<GridPos> targets = [];

    private static LevelManager Manager => LevelManager.THIS;
    private static double Now => World.Current.Clock.GameTime;

    /// <summary>As a child of a bear piece, and smaller than it.</summary>
    public static SceneObject Create() => new("bear")
    {
        Active = false,
        Scale = new Vector2(0.6f / PieceTemplates.PieceObjectScale),
        Components = [new SpriteRenderer { Layer = Layers.Effects, OrderInLayer = FlightSortingOrder }, new MarmaladeFly()],
    };

    /// <summary>What it takes along on the flight that is about to begin.</summary>
    public void SetCarriedEffects(ItemsTypes carriedType, bool carriesJelly, IReadOnlyList<GridPos> preferredCells)
    {
        nextItemType = carriedType;
        setJelly = carriesJelly;
        targets = preferredCells;
    }

    public void PrepareComboFlight() => comboFlight = true;

    // ---- life

    protected override void OnCreated()
    {
        bearPiece = Object.GetInParents<ItemMarmalade>()!;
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

    /// <summary>A started flight ends with the level, board and bear it belongs to.</summary>
    public void LateUpdate()
    {
        if (isFlightStillValid != null && !FlightContext77) Object.Active = false;
    }

    private bool FlightContext77 => isFlightStillValid?.Invoke() ?? false;
}
