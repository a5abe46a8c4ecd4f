namespace Tarnvik.Game.Tests.Level;

/// <summary>Checks in every frame whether a special piece, or a pair of them, was used up without any effect.</summary>
internal sealed class UselessSpecialPieceDetector : Component, ILateUpdate
{
    /// <param name="SharedTarget">The object that the bear hits. Several bears can have the same target.</param>
    /// <param name="CountHitsLeft">Returns the number of hits until the target is destroyed.</param>
    private readonly record struct BearTarget(string Name, object SharedTarget, Func<int> CountHitsLeft, int HitsLeftBeforeLanding);

    /// <summary>
    /// A flying bear that disappears within this distance of its target (in world units) has landed. If it disappears farther away, its flight was cancelled.
    /// </summary>
    private const float MaxBearLandingDistance = 0.5f;

    private readonly Dictionary<MarmaladeFly, BearTarget> targetsOfLandingBears = [];
    private readonly Dictionary<object, int> bearHitsByTarget = [];
    private readonly HashSet<PieceHandle> unusedSpecialPieces = [];
    private FieldBoard? board;
    private PieceHandle draggedPieceHandle, swapPartnerHandle;
    private bool hasShownSwapAnimation;

    public int BearHitCount { get; private set; }
    public int UselessBearHitCount { get; private set; }
    public List<string> UselessActionDescriptions { get; } = [];

    // ---- pairs of special pieces that the player swaps

    public void BeginSpecialSwap(Item draggedPiece, Item swapPartner)
    {
        (this.draggedPieceHandle, this.swapPartnerHandle, hasShownSwapAnimation) = (draggedPiece.CurrentHandle, swapPartner.CurrentHandle, false);
        unusedSpecialPieces.Remove(this.draggedPieceHandle);
        unusedSpecialPieces.Remove(this.swapPartnerHandle);
    }

    /// <summary>
    /// Reports a swap of two special pieces if it had no effect. Any effect would have started with an animation. Call this when the board is at rest again.
    /// </summary>
    public void ReportSpecialSwapIfUseless()
    {
        if (!hasShownSwapAnimation)
            ReportUselessAction($"{draggedPieceHandle.Item!.currentType} and {swapPartnerHandle.Item!.currentType} had no effect when they were swapped");
    }

    public void LateUpdate()
    {
        hasShownSwapAnimation |= JuiceCombo24.IsPairHeld(draggedPieceHandle.Item);
        TrackFlyingBears();
        ReportVanishedSpecialPieces();
    }

    private void ReportUselessAction(string description) => UselessActionDescriptions.Add($"move {LevelManager.THIS.moveID}: {description}");

    // ---- special pieces on the board

    private void ReportVanishedSpecialPieces()
    {
        if (board != LevelManager.THIS.field) unusedSpecialPieces.Clear();
        board = LevelManager.THIS.field!;
        foreach (var piece in unusedSpecialPieces.Where(static handle => !handle.IsStillValid).ToArray())
        {
            unusedSpecialPieces.Remove(piece);
            ReportUselessAction($"{piece.Item!.currentType} was removed without being activated");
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
        bearHitsByTarget.Clear();
        foreach (var flight in World.Current.Scenes.GetAllComponents<MarmaladeFly>())
        {
            if (!flight.Object.IsActiveInHierarchy)
            {
                if (targetsOfLandingBears.Remove(flight, out var bearTarget)) ReportBearHitIfUseless(bearTarget);
            }
            else if (flight.TargetItem is { } target && Vector2.Distance(flight.Object.WorldPosition, target.Object.WorldPosition) < MaxBearLandingDistance)
            {
                targetsOfLandingBears[flight] = CreateBearTarget(target);
            }
            else targetsOfLandingBears.Remove(flight);
        }
    }

    private void ReportBearHitIfUseless(BearTarget bearTarget)
    {
        BearHitCount++;
        var earlierHits = bearHitsByTarget.GetValueOrDefault(bearTarget.SharedTarget);
        bearHitsByTarget[bearTarget.SharedTarget] = earlierHits + 1;
        if (bearTarget.HitsLeftBeforeLanding - bearTarget.CountHitsLeft() > earlierHits) return;
        UselessBearHitCount++;
        ReportUselessAction($"a bear hit {bearTarget.Name} without effect");
    }

    private static BearTarget CreateBearTarget(IMarmaladeTargetable target)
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

        BearTarget CreateTarget(string name, object sharedTarget, Func<int> countHitsLeft) =>
            new($"{name} at {cell.GridPosition}", sharedTarget, countHitsLeft, countHitsLeft());
    }
}
