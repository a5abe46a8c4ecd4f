using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// One little bear in the air: it hops off its piece, chooses a target, flies there and strikes it. It belongs to the
/// bear piece and is used again with it. Whatever changes meanwhile, it comes to an end.
/// </summary>
public sealed partial class MarmaladeFly : Component, ILateUpdate
{
    /// <summary>Among the effects; objects on the board may need it higher.</summary>
    private const int SortingOrder = 10;

    /// <summary>What the flight belongs to; when any of it changes, the flight ends quietly.</summary>
    private Func<bool>? isContextValid;

    private ItemMarmalade sourceBear = null!;
    private RainbowBearVolley? bearGroup;
    private SpriteRenderer spriteRenderer = null!;
    private Vector2 restingPosition, restingScale;

    /// <summary>It belongs to a combination of boosters and hurries.</summary>
    private bool comboFlight;

    private bool impactStarted;
    private Coroutine? searchCoroutine;

    /// <summary>Raised whenever the flight begins or ends: steps that come later compare it.</summary>
    private uint revision;

    /// <summary>The kind that the target will be struck with.</summary>
    private ItemsTypes nextItemType;

    /// <summary>It brings jelly along.</summary>
    private bool setJelly;

    /// <summary>Cells to prefer, from the level.</summary>
    private IReadOnlyList<GridPos> targets = [];

    private static LevelManager Manager => LevelManager.THIS;
    private static double Now => World.Current.Clock.Time;

    /// <summary>As a child of a bear piece, and smaller than it.</summary>
    public static SceneObject Create() => new("bear")
    {
        Active = false,
        Scale = new Vector2(0.6f / PieceTemplates.PieceScale),
        Components = [new SpriteRenderer { Layer = Layers.Effects, Order = SortingOrder }, new MarmaladeFly()],
    };

    /// <summary>What it takes along on the flight that is about to begin.</summary>
    public void SetPayload(ItemsTypes payload, bool jelly, IReadOnlyList<GridPos> preferred)
    {
        nextItemType = payload;
        setJelly = jelly;
        targets = preferred;
    }

    public void PrepareComboFlight() => comboFlight = true;

    // ---- life

    protected override void OnCreated()
    {
        sourceBear = Object.GetInParents<ItemMarmalade>()!;
        spriteRenderer = Get<SpriteRenderer>()!;
        restingPosition = Object.Position;
        restingScale = Object.Scale;
    }

    protected override void OnEnabled()
    {
        revision++;
        isContextValid = null;
        reachedTarget = impactStarted = comboFlight = setJelly = false;
        nextItemType = ItemsTypes.NONE;
        bearGroup = null;
        ResetTransform();
    }

    protected override void OnDisabled()
    {
        revision++;
        isContextValid = null;
        bearGroup = null;
        searchCoroutine = null;
        Object.StopMotion();
        ReleaseTarget77();
        ResetTransform();
    }

    private void ResetTransform()
    {
        Object.Position = restingPosition;
        Object.Scale = restingScale;
        Object.Rotation = 0;
        spriteRenderer.Order = SortingOrder;
    }

    /// <summary>A started flight ends with the level, board and bear it belongs to.</summary>
    public void LateUpdate()
    {
        if (isContextValid != null && !FlightContext77) Object.Active = false;
    }

    private bool FlightContext77 => isContextValid?.Invoke() ?? false;
}
