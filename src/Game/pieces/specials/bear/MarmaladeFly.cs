using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>
/// One little bear in the air: it hops off its piece, chooses a target, flies there and strikes it. It belongs to the
/// bear piece and is used again with it. Whatever changes meanwhile, it comes to an end.
/// </summary>
public sealed partial class MarmaladeFly : Component, ILateUpdate
{
    /// <summary>Among the effects; objects on the board may need it higher.</summary>
    private const int Order = 10;

    /// <summary>What the flight belongs to; when any of it changes, the flight ends quietly.</summary>
    private Func<bool>? context;

    private ItemMarmalade bear = null!;
    private RainbowBearVolley? bearGroup;
    private SpriteRenderer picture = null!;
    private Vector2 restingPlace, restingScale;

    /// <summary>It belongs to a combination of boosters and hurries.</summary>
    private bool comboFlight;

    private bool impactStarted;
    private Routine? search;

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
    public static SceneObject Make() => new("bear")
    {
        Active = false,
        Scale = new Vector2(0.6f / PieceTemplates.Scale),
        Components = [new SpriteRenderer { Layer = Layers.Effects, Order = Order }, new MarmaladeFly()],
    };

    /// <summary>What it takes along on the flight that is about to begin.</summary>
    public void Load(ItemsTypes payload, bool jelly, IReadOnlyList<GridPos> preferred)
    {
        nextItemType = payload;
        setJelly = jelly;
        targets = preferred;
    }

    public void PrepareComboFlight() => comboFlight = true;

    // ---- life

    protected override void OnCreated()
    {
        bear = Object.GetInParents<ItemMarmalade>()!;
        picture = Get<SpriteRenderer>()!;
        restingPlace = Object.Position;
        restingScale = Object.Scale;
    }

    protected override void OnEnabled()
    {
        revision++;
        context = null;
        reachedTarget = impactStarted = comboFlight = setJelly = false;
        nextItemType = ItemsTypes.NONE;
        bearGroup = null;
        Rest();
    }

    protected override void OnDisabled()
    {
        revision++;
        context = null;
        bearGroup = null;
        search = null;
        Object.StopMotion();
        ReleaseTarget77();
        Rest();
    }

    private void Rest()
    {
        Object.Position = restingPlace;
        Object.Scale = restingScale;
        Object.Rotation = 0;
        picture.Order = Order;
    }

    /// <summary>A started flight ends with the level, board and bear it belongs to.</summary>
    public void LateUpdate()
    {
        if (context != null && !FlightContext77) Object.Active = false;
    }

    private bool FlightContext77 => context?.Invoke() ?? false;
}
