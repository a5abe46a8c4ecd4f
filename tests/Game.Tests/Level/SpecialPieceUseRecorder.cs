namespace Tarnvik.Game.Tests.Level;

/// <summary>Records each time that a special piece, or a swap of two special pieces, has no effect. Tests then report this as an error.</summary>
internal sealed class SpecialPieceUseRecorder : Component, ILateUpdate
{
    /// <param name="SharedTarget">The object that the bear hits. Several bears can have the same target.</param>
    /// <param name="CountHitsLeft">Returns the number of hits until the target is destroyed.</param>
    private readonly record struct FlyingBearTarget(string Name, object SharedTarget, Func<int> CountHitsLeft, int HitsLeftBeforeLanding);

    /// <summary>
    /// A flying bear that disappears within this distance of its target (in world units) has landed. If it disappears farther away, its flight was cancelled.
    /// </summary>
    private const float MaxLandingDistanceFromTarget = 0.5f;

    private readonly Dictionary<MarmaladeFly, FlyingBearTarget> targetsOfFlyingBears = [];
    private readonly Dictionary<object, int> hitCountPerTarget = [];
    private readonly HashSet<PieceHandle> unusedSpecialPieces = [];
    private FieldBoard? board;
    private PieceHandle draggedPieceHandle, swapPartnerHandle;
    private bool hasSwapAnimationStarted;

    public int HitsByFlyingBears { get; private set; }
    public int HitsWithoutEffectByFlyingBears { get; private set; }
    public List<string> ActionsWithoutEffect { get; } = [];

    // ---- pairs of special pieces that the player swaps

    public void RecordSwapStart(Item draggedPiece, Item swapPartner)
    {
        (this.draggedPieceHandle, this.swapPartnerHandle, hasSwapAnimationStarted) = (draggedPiece.CurrentHandle, swapPartner.CurrentHandle, false);
        unusedSpecialPieces.Remove(this.draggedPieceHandle);
        unusedSpecialPieces.Remove(this.swapPartnerHandle);
    }

    /// <summary>
    /// Records a swap of two special pieces if it had no effect. Any effect would have started with an animation. Call this when the board is at rest again.
    /// </summary>
    public void RecordSwapIfWithoutEffect()
    {
        if (!hasSwapAnimationStarted)
            RecordActionWithoutEffect($"{draggedPieceHandle.Item!.currentType} and {swapPartnerHandle.Item!.currentType} had no effect when they were swapped");
    }

    public void LateUpdate()
    {
        hasSwapAnimationStarted |= JuiceCombo24.IsPairHeld(draggedPieceHandle.Item);
        TrackFlyingBears();
        RecordVanishedSpecialPieces();
    }

    private void RecordActionWithoutEffect(string description) => ActionsWithoutEffect.Add($"move {LevelManager.THIS.moveID}: {description}");

    // ---- special pieces on the board

    private void RecordVanishedSpecialPieces()
    {
        if (board != LevelManager.THIS.field) unusedSpecialPieces.Clear();
        board = LevelManager.THIS.field!;
        foreach (var piece in unusedSpecialPieces.Where(static handle => !handle.IsStillValid).ToArray())
        {
            unusedSpecialPieces.Remove(piece);
            RecordActionWithoutEffect($"{piece.Item!.currentType} was removed without being activated");
        }
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || !piece.currentType.IsBooster() || piece == draggedPieceHandle.Item || piece == swapPartnerHandle.Item) continue;
            if (piece.destroying) unusedSpecialPieces.Remove(piece.CurrentHandle);
            else unusedSpecialPieces.Add(piece.CurrentHandle);
        }
    }

    // ---- bears that fly to a target

    private void TrackFlyingBears()
    {
        hitCountPerTarget.Clear();
        foreach (var flight in World.Current.Scenes.GetAllComponents<MarmaladeFly>())
        {
            if (!flight.Object.IsActiveInHierarchy)
            {
                if (targetsOfFlyingBears.Remove(flight, out var bearTarget)) RecordHitByFlyingBear(bearTarget);
            }
            else if (flight.TargetItem is { } target
                && Vector2.Distance(flight.Object.WorldPosition, target.Object.WorldPosition) < MaxLandingDistanceFromTarget)
            {
                targetsOfFlyingBears[flight] = CreateFlyingBearTarget(target);
            }
            else targetsOfFlyingBears.Remove(flight);
        }
    }

    private void RecordHitByFlyingBear(FlyingBearTarget bearTarget)
    {
        HitsByFlyingBears++;
        var earlierHits = hitCountPerTarget.GetValueOrDefault(bearTarget.SharedTarget);
        hitCountPerTarget[bearTarget.SharedTarget] = earlierHits + 1;
        if (bearTarget.HitsLeftBeforeLanding - bearTarget.CountHitsLeft() > earlierHits) return;
        HitsWithoutEffectByFlyingBears++;
        RecordActionWithoutEffect($"a bear hit {bearTarget.Name} without effect");
    }

    private static FlyingBearTarget CreateFlyingBearTarget(IMarmaladeTargetable target)
    {
        var cell = MarmaladeUtils.GetTargetCell(target)!;
        var layers = cell.subSquares;
        if (cell.Mechanic is { } mechanic)
        {
            var (state, placement) = (mechanic.State, mechanic.Placement);
            var index = (cell.row - placement.row) * placement.Size.X + cell.col - placement.column;
            return state.UsesCells
                ? CreateTarget(placement.definition!.name, cell, () => state.CellRemaining(index))
                : CreateTarget(placement.definition!.name, mechanic, () => state.Remaining);
        }
        if (target is not Item piece) return CreateTarget(cell.IsNone() ? "the hole" : $"{cell.type}", cell.GetSubSquare(), () => layers.Count);
        var handle = piece.CurrentHandle;
        // Jelly isn't counted, because the bear may add jelly to the cell that it hits.
        return CreateTarget($"{piece.currentType}", piece, () =>
            layers.Count(static layer => layer.type != SquareTypes.JellyBlock) + (handle.IsStillValid && !piece.destroying ? 1 : 0));

        FlyingBearTarget CreateTarget(string name, object sharedTarget, Func<int> countHitsLeft) =>
            new($"{name} at {cell.GridPosition}", sharedTarget, countHitsLeft, countHitsLeft());
    }
}
