using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Manages the objects on one board, such as vases and birds: creates, updates and animates them.</summary>
public sealed partial class MechanicBoard : Component, IUpdate, ILateUpdate
{
    /// <summary>At most this many objects play an idle animation at the same time. The same limit applies separately to birds.</summary>
    private const int MaxIdleAnimationsPerFrame = 4;

    private readonly List<MechanicInstance> instances = [];
    private readonly List<MechanicBird> birds = [];
    private bool reservingFalls;

    public FieldBoard field { get; private set; } = null!;

    /// <summary>The objects of this board, such as vases, including those that have been cleared. Birds are listed separately.</summary>
    public IReadOnlyList<MechanicInstance> Instances => instances;

    public IReadOnlyList<MechanicBird> Birds => birds;

    /// <summary>The sprites of the plain pieces, one for each colour.</summary>
    public IReadOnlyList<Sprite> ColorSprites { get; private set; } = [];

    /// <summary>Raised after a successful hit on an object. If an item or animal flies to its goal's icon, the event is raised on arrival.</summary>
    public event Action<MechanicProgress>? Progressed;

    public void Publish(MechanicProgress progress) => Progressed?.Invoke(progress);

    private static float Now => (float)World.Current.Clock.GameTime;

    private bool IsBoardBeingPlayed => LevelManager.THIS.NullIfDestroyed() is { } manager && this.field.Exists() && manager.field == this.field;

    // ---- creation

    public static MechanicBoard Ensure(FieldBoard board)
    {
        var mechanics = board.Object.GetOrAddComponent<MechanicBoard>();
        mechanics.field = board;
        return mechanics;
    }

    /// <summary>Creates the objects that the level defines for this board. Must be called before the pieces are created.</summary>
    /// <exception cref="InvalidLevelException">The level contains an object with invalid settings or in an invalid position.</exception>
    public static void Build(FieldBoard board)
    {
        var placements = board.fieldData.mechanics;
        if (placements.Count == 0) return;
        var level = LevelManager.THIS.levelData!;
        MechanicValidation.ThrowIfInvalid(MechanicValidation.ValidateField(board.fieldData, level.colorLimit));
        var index = level.fields.IndexOf(board.fieldData);
        if (index < 0) throw new InvalidLevelException("Mechanic board has no level field index.");

        var mechanics = Ensure(board);
        mechanics.ColorSprites = PieceCatalog.GetSprites("Item");
        // Place covers last, from the lowest layer to the highest.
        foreach (var placement in placements.OrderBy(GetCoverLayer)) mechanics.Place(placement, index);
        mechanics.RefreshAllConnectedCovers();
        mechanics.InitializeRelays();
        foreach (var instance in mechanics.instances) instance.DrawInitialState();
    }

    /// <summary>Returns the layer of a cover (a cloth over other objects), or 0 for any other object.</summary>
    private static int GetCoverLayer(MechanicPlacement placement) =>
        placement.definition!.mode == MechanicMode.CoverGrid ? Math.Clamp(placement.coverLayer, 1, 5) : 0;

    private void Place(MechanicPlacement placement, int fieldIndex)
    {
        if (placement.definition!.mode == MechanicMode.FallingBird) birds.Add(MechanicBird.Spawn(this, field, fieldIndex, placement));
        else instances.Add(new MechanicInstance(this, field, fieldIndex, placement));
    }

    /// <summary>Places a bird on the board after the player has opened its cage.</summary>
    public void SpawnReleased(int fieldIndex, MechanicPlacement placement)
    {
        var bird = MechanicBird.Spawn(this, field, fieldIndex, placement);
        birds.Add(bird);
        bird.TryCollect();
    }

    // ---- updates

    protected override void OnEnabled() => LevelManager.OnTurnEnd += EndTurn;

    protected override void OnDisabled()
    {
        LevelManager.OnTurnEnd -= EndTurn;
        foreach (var bird in birds) bird.NullIfDestroyed()?.CancelPendingFlight();
        foreach (var instance in instances) instance.CancelFall();
        CancelGoalFlights();
        ClearRelayTransfers();
        RemoveDebris();
    }

    private void EndTurn()
    {
        if (!IsBoardBeingPlayed) return;
        foreach (var bird in birds.ToArray()) bird.NullIfDestroyed()?.TryCollect();
        var move = LevelManager.THIS.moveID;
        foreach (var instance in instances) instance.EndTurn(move);
    }

    public void Update()
    {
        if (instances.Count == 0 || !IsBoardBeingPlayed) return;
        var now = Now;
        var idleAnimations = 0;
        foreach (var instance in instances)
        {
            if (instance.Animate(now, idleAnimations < MaxIdleAnimationsPerFrame)) idleAnimations++;
        }
    }

    public void LateUpdate()
    {
        var now = Now;
        TickRelayTransfers(now);
        UpdateDebris(now);
        collectionFx?.Tick(now);
        TryReserveFalls();
        UpdateGoalFlights(now);
        UpdateBirds(now);
    }

    private void UpdateBirds(float now)
    {
        var updatedBirds = 0;
        for (var i = birds.Count - 1; i >= 0; i--)
        {
            if (birds[i].Exists()) birds[i].Tick(now, updatedBirds++ < MaxIdleAnimationsPerFrame);
            else birds.RemoveAt(i);
        }
    }

    // ---- falling giants (large animals)

    /// <summary>Must be called when a cell has lost its piece, so that giants (large animals) above the cell can fall.</summary>
    public static void CellVacated(Square cell)
    {
        if (cell.field is { fieldData.mechanics.Count: > 0 } board && board.Exists()) board.Object.Get<MechanicBoard>()?.TryReserveFalls();
    }

    /// <summary>Lets giants fall by one row if the cells below them are empty. A giant is a large animal that must reach the bottom of the board.</summary>
    public void TryReserveFalls()
    {
        if (reservingFalls || !instances.Exists(static owner => owner.IsGiantWaitingToFall)) return;
        if (!IsActive || !IsBoardBeingPlayed || !field.Object.IsActiveInHierarchy) return;
        if (LevelManager.THIS is not { GameStatus: GameState.Playing, StopFall: false }) return;
        reservingFalls = true;
        try
        {
            foreach (var instance in instances) instance.TryReserveFall();
        }
        finally
        {
            reservingFalls = false;
        }
    }
}
