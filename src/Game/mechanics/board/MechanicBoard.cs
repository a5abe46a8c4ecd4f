using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>
/// Drives what stands on one board besides its pieces: the end of each turn, the animations, and all that concerns more than one
/// object. Only the board that is played is driven.
/// </summary>
public sealed partial class MechanicBoard : Component, IUpdate, ILateUpdate
{
    /// <summary>So many objects, and so many birds, may breathe in one frame.</summary>
    private const int MaxIdleAnimationsPerFrame = 4;

    private readonly List<MechanicInstance> instances = [];
    private readonly List<MechanicBird> birds = [];
    private bool reservingFalls;

    public FieldBoard field { get; private set; } = null!;

    /// <summary>Everything placed but the birds.</summary>
    public IReadOnlyList<MechanicInstance> Instances => instances;

    public IReadOnlyList<MechanicBird> Birds => birds;

    /// <summary>The pieces of the level by colour.</summary>
    public IReadOnlyList<Sprite> ColorSprites { get; private set; } = [];

    /// <summary>Tells each change of an object, once it counts.</summary>
    public event Action<MechanicProgress>? Progressed;

    public void Publish(MechanicProgress progress) => Progressed?.Invoke(progress);

    private static float Now => (float)World.Current.Clock.GameTime;

    private bool IsBoardBeingPlayed => LevelManager.THIS.NullIfDestroyed() is { } manager && this.field.Exists() && manager.field == this.field;

    // ---- building

    public static MechanicBoard Ensure(FieldBoard board)
    {
        var mechanics = board.Object.GetOrAdd<MechanicBoard>();
        mechanics.field = board;
        return mechanics;
    }

    /// <summary>Places the objects of the level's file, before the pieces.</summary>
    /// <exception cref="InvalidLevelException">They can't stand as they do.</exception>
    public static void Build(FieldBoard board)
    {
        var placements = board.fieldData.mechanics;
        if (placements.Count == 0) return;
        var level = LevelManager.THIS.levelData!;
        MechanicValidation.ThrowIfInvalid(MechanicValidation.ValidateField(board.fieldData, level.colorLimit));
        var index = level.fields.IndexOf(board.fieldData);
        if (index < 0) throw new InvalidLevelException("Mechanic board has no level field index.");

        var mechanics = Ensure(board);
        mechanics.ColorSprites = PieceTemplates.GetSprites("Item");
        foreach (var placement in placements.OrderBy(GetCoverLayer)) mechanics.Place(placement, index);
        mechanics.RefreshAllConnectedCovers();
        mechanics.InitializeRelays();
        foreach (var instance in mechanics.instances) instance.DrawInitialState();
    }

    /// <summary>Covers come last, from the lowest to the highest.</summary>
    private static int GetCoverLayer(MechanicPlacement placement) =>
        placement.definition!.mode == MechanicMode.CoverGrid ? Math.Clamp(placement.coverLayer, 1, 5) : 0;

    private void Place(MechanicPlacement placement, int fieldIndex)
    {
        if (placement.definition!.mode == MechanicMode.FallingBird) birds.Add(MechanicBird.Spawn(this, field, fieldIndex, placement));
        else instances.Add(new MechanicInstance(this, field, fieldIndex, placement));
    }

    /// <summary>The animal of an opened cage stands on the board now.</summary>
    public void SpawnReleased(int fieldIndex, MechanicPlacement placement)
    {
        var bird = MechanicBird.Spawn(this, field, fieldIndex, placement);
        birds.Add(bird);
        bird.TryCollect();
    }

    // ---- time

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

    // ---- giants on their way down

    /// <summary>A cell has lost its piece: what waits above it may come down.</summary>
    public static void CellVacated(Square cell)
    {
        if (cell.field is { fieldData.mechanics.Count: > 0 } board && board.Exists()) board.Object.Get<MechanicBoard>()?.TryReserveFalls();
    }

    /// <summary>Lets every giant take the row below it that has become free.</summary>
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
