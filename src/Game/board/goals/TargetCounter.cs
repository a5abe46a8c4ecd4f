using Tarnvik.Mechanics;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>One goal of the running level. Stores how much the goal still requires.</summary>
public sealed partial class TargetCounter
{
    /// <summary>Identifies a piece or layer that the goal has already counted. A new piece that reuses the same object gets a different value.</summary>
    private readonly record struct ConsumedSource(Sprite? Sprite, TargetComponent? GoalComponent, uint ActivationVersion, PieceHandle? Owner)
    {
        public static ConsumedSource Of(SceneObject sceneObject, SpriteRenderer renderer)
        {
            var lifecycle = sceneObject.Get<TargetComponent>();
            return new ConsumedSource(renderer.Sprite, lifecycle, lifecycle?.ActivationVersion ?? 0, sceneObject.Get<Item>()?.CurrentHandle);
        }

        public bool IsSameSource(SpriteRenderer renderer) =>
            renderer.Exists() && renderer.Sprite == Sprite && (GoalComponent?.ActivationVersion ?? 0) == ActivationVersion
            && Owner is not { IsStillValid: false };
    }

    private const int MaxMissingSpriteWarnings = 32;

    private readonly Dictionary<SpriteRenderer, ConsumedSource> consumedSources = new(FieldBoard.TypicalCellCount);
    private readonly HashSet<string> missingBottomSprites51 = [];
    private long spreadReadFrame75 = -1;
    private int spreadRemaining75;

    private TargetCounter()
    {
    }

    public TargetCounter(TargetContainer kind, TargetObject goal, LevelData level)
    {
        var assets = World.Current.Assets;
        targetLevel = kind;
        targetTemplate = kind.templates.FirstOrDefault() ?? "";
        collectingAction = kind.collectAction;
        extraObjects = [.. (goal.sprites.Length > 0 ? goal.sprites : kind.defaultSprites).Select(assets.GetSprite)];
        extraObject = goal.uiSprite.Length > 0 ? assets.GetSprite(goal.uiSprite) : extraObjects.FirstOrDefault();
        NotFinishUntilMoveOut = goal.NotFinishUntilMoveOut;
        count = goal.count;
        if (IsTargetStars() && goal.ShowTheScoreForStar)
        {
            showScores = true;
            count = goal.count switch { 1 => level.star1, 2 => level.star2, 3 => level.star3, _ => goal.count };
        }
        Savecount = count;
    }

    /// <summary>The progress of a goal that counts objects on the board, such as vases. Null for other goals.</summary>
    public MechanicGoalProgress? MechanicGoal { get; private init; }

    /// <summary>How much the goal still requires. For <see cref="CollectingTypes.Spread"/>, the number of cells that are already covered.</summary>
    public int count { get; set; }

    /// <summary>The initial value of <see cref="count"/>. Used to calculate how many stars or points are still missing.</summary>
    public int Savecount { get; private set; }

    /// <summary>The icon of the goal.</summary>
    public Sprite? extraObject { get; private set; }

    /// <summary>The sprites that count for the goal. A destroyed piece is counted if it shows one of these sprites.</summary>
    public Sprite[] extraObjects { get; private set; } = [];

    public TargetContainer targetLevel { get; private init; } = new();

    /// <summary>The name of the fruit or layer that the goal requires. Empty for other goals.</summary>
    public string targetTemplate { get; private init; } = "";

    public CollectingTypes collectingAction { get; private init; }

    /// <summary>True if the level continues until the last move, even if this goal is met.</summary>
    public bool NotFinishUntilMoveOut { get; set; }

    /// <summary>Used if the goal is to earn stars. If true, the player sees how many points are missing, not how many stars.</summary>
    public bool showScores { get; private init; }

    /// <summary>The marshmallows that are flying to the goal's icon. They don't count until they arrive.</summary>
    public MechanicPendingTargets pendingTargets { get; } = new();

    /// <summary>The number of fruits that have left the board at an exit and are flying to the goal's icon. They count when they arrive.</summary>
    public int FruitsInFlight { get; private set; }

    public static TargetCounter ForMechanic(MechanicGoalProgress progress, Sprite? icon, string description) => new()
    {
        MechanicGoal = progress,
        count = progress.Remaining,
        Savecount = progress.Remaining,
        extraObject = icon,
        extraObjects = icon == null ? [] : [icon],
        collectingAction = CollectingTypes.Destroy,
        targetLevel = new TargetContainer { name = progress.Id, runtimeDescription = description },
    };

    public bool IsTargetStars() => targetLevel.name == "Stars";
    public string GetTargetName() => targetLevel.name;

    public void AdvanceMechanic(int fieldIndex, int amount)
    {
        if (MechanicGoal is not { } progress) return;
        progress.Advance(fieldIndex, amount);
        count = progress.Remaining;
    }

    // ---- checking whether the goal is met

    public bool IsTotalTargetReached() => GetCountForSquares(false) <= 0;

    /// <summary>Returns whether the goal is met, or will be as soon as the pieces and objects that are flying to its icon have arrived.</summary>
    public bool IsReachedAfterFlights() =>
        GetCountForSquares(false) <= LevelManager.THIS.animateItems.Count(flight => flight.Goal == this) + CountMarshmallowsAboutToFly();

    /// <summary>Counts the marshmallows that the player has uncovered. They fly to the goal's icon a moment later.</summary>
    private int CountMarshmallowsAboutToFly()
    {
        if (collectingAction != CollectingTypes.Clear || LevelManager.THIS is not { checkTarget: true, field: { } board }) return 0;
        return TargetComponent.EnabledComponents.Count(goalComponent => goalComponent.field == board && goalComponent.Get<Square>() is { } layer
            && HasGoalSprite(layer.mainRenderer) && !WasConsumed(layer.mainRenderer!) && layer.IsCleared());
    }

    public bool IsTargetReachedSublevel()
    {
        if (targetLevel.CanSwithSublevel) return true;
        if (LevelManager.THIS.field is not { } board) return GetCountForSquares(true) <= 0;
        if (collectingAction != CollectingTypes.ReachBottom) return GetCountForSquares(true) <= 0 || CanNoLongerProgressOn(board);
        if (board.IngredientsByEditor && !board.HasPieceWhere(static item => item.currentType == ItemsTypes.INGREDIENT)
            && Ingredients.CountCoveredIngredients(board, this) == 0) return true;
        return GetCountForSquares(true) <= Ingredients.CountIngredientsOnLaterBoards(this, board);
    }

    /// <summary>True if the current board has too few of the goal's pieces left for another match.</summary>
    private bool CanNoLongerProgressOn(FieldBoard board)
    {
        // The code below counts pieces on the board. This number says nothing about goals for layers, objects or pieces that the player must create.
        if (!board.fieldData.switchSublevelNoMatch || MechanicGoal != null || targetLevel is { setCount: SetCount.FromLevel } or { isMade: true }) return false;
        var goalPieces = board.GetItems().FindAll(piece => HasGoalSprite(piece.mainRenderer));
        return goalPieces.Count == 0 || (goalPieces.Count < MatchFinder.MinLineLength
            && goalPieces.TrueForAll(static piece => piece.currentType == ItemsTypes.NONE) && board.GetAllExtaItems().Count == 0);
    }

    public bool HasNothingToCollectOnBoards()
    {
        UpdateRemainingCount();
        return collectingAction != CollectingTypes.ReachBottom && count == 0;
    }

    // ---- counting what is missing

    /// <summary>Brings <see cref="count"/> up to date, for example by counting the layers that are left on the boards.</summary>
    public void UpdateRemainingCount() => GetCountForSquares(false);

    /// <summary>Returns how much the goal still requires.</summary>
    /// <param name="isForDisplay">If true, the last counted number can be used. If false, everything is counted again.</param>
    public int GetCount(bool isForDisplay)
    {
        if (MechanicGoal is { } progress) return progress.Remaining;
        if (IsTargetStars()) return UpdateRemainingStars();
        if (!isForDisplay) return Math.Max(0, GetCountForSquares(false));
        if (collectingAction != CollectingTypes.Spread) return count;
        if (spreadReadFrame75 != World.Current.Clock.FrameNumber) GetSquareSpreadCount(false);
        return spreadRemaining75;
    }

    /// <summary>Returns how much the goal still requires.</summary>
    /// <param name="subLevel">If true, counts only the current board. Has no effect on goals that require pieces, fruits, stars or points.</param>
    public int GetCountForSquares(bool subLevel)
    {
        if (MechanicGoal is { } progress)
        {
            count = progress.Remaining;
            return subLevel ? progress.ForField(LevelManager.THIS.CurrentSubLevel - 1) : count;
        }
        if (IsTargetStars()) return UpdateRemainingStars();
        if (targetLevel.setCount == SetCount.Manually || collectingAction == CollectingTypes.ReachBottom) return count;
        if (collectingAction == CollectingTypes.Spread) return GetSquareSpreadCount(subLevel);
        count = GetSquareTargetCount(false);
        return subLevel ? GetSquareTargetCount(true) : count;
    }

    private int UpdateRemainingStars() => count = Math.Max(0, Savecount - (showScores ? LevelManager.Score : LevelManager.THIS.stars));

    private int GetSquareTargetCount(bool subLevel)
    {
        var board = LevelManager.THIS.field;
        var remaining = pendingTargets.Count(board, subLevel);
        foreach (var goalComponent in TargetComponent.EnabledComponents)
        {
            if (subLevel && goalComponent.field != board) continue;
            if (goalComponent.Get<ISquareItemCommon>() is not { } squareOrItem) continue;
            foreach (var renderer in squareOrItem.GetSpriteRenderers())
            {
                if (!HasGoalSprite(renderer) || pendingTargets.Contains(renderer) || WasConsumed(renderer)) continue;
                remaining++;
            }
        }
        return remaining;
    }

    private int GetSquareSpreadCount(bool subLevel)
    {
        var manager = LevelManager.THIS;
        int cellCount = 0, coveredCount = 0, uncoveredOnCurrentBoard = 0;
        foreach (var board in manager.fieldBoards)
        {
            foreach (var cell in board.squaresArray)
            {
                if (!cell.IsAvailable()) continue;
                cellCount++;
                if (HasSpreadSprite75(cell)) coveredCount++;
                else if (board == manager.field) uncoveredOnCurrentBoard++;
            }
        }
        count = coveredCount;
        spreadRemaining75 = cellCount - coveredCount;
        spreadReadFrame75 = World.Current.Clock.FrameNumber;
        return subLevel ? uncoveredOnCurrentBoard : spreadRemaining75;
    }

    private bool HasSpreadSprite75(Square cell)
    {
        if (cell.Mechanic != null) return false;
        if (cell.subSquares.Count == 0) return HasGoalSprite(cell.mainRenderer);
        foreach (var layer in cell.subSquares)
        {
            if (HasGoalSprite(layer.mainRenderer)) return true;
        }
        return false;
    }

    private bool HasGoalSprite(SpriteRenderer? renderer) => renderer.Exists() && renderer.Sprite != null && Array.IndexOf(extraObjects, renderer.Sprite) >= 0;

    private bool WasConsumed(SpriteRenderer renderer) => consumedSources.TryGetValue(renderer, out var source) && source.IsSameSource(renderer);

    private void RememberConsumed(SceneObject sceneObject, SpriteRenderer renderer) => consumedSources[renderer] = ConsumedSource.Of(sceneObject, renderer);
}
