using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Fruits that must leave the board through its exits, as far as bringing them is concerned.</summary>
internal static class Ingredients
{
    public static string GetTemplateName(IngredientType type) => type == IngredientType.ingredient_01 ? "Ingredient1" : "Ingredient2";

    public static IngredientType GetIngredientType(TargetCounter goal) =>
        goal.targetTemplate == GetTemplateName(IngredientType.ingredient_02) ? IngredientType.ingredient_02 : IngredientType.ingredient_01;

    public static bool IsIngredientGoal(TargetCounter goal) => goal.collectingAction == CollectingTypes.ReachBottom;
    public static List<TargetCounter> GetIngredientGoals(LevelData level) => level.TargetCounters.FindAll(IsIngredientGoal);

    /// <summary>The goal's fruits on the board and on their way to its icon.</summary>
    public static int CountIngredientsOnBoardAndInFlight(TargetCounter goal, FieldBoard board) => goal.FruitsInFlight + CountIngredientsOnBoard(board, goal);

    /// <summary>The goal's fruits that wait on the boards after this one.</summary>
    public static int CountIngredientsOnLaterBoards(TargetCounter goal, FieldBoard board) =>
        LevelManager.THIS.fieldBoards.SkipWhile(candidate => candidate != board).Skip(1).Sum(later => CountIngredientsOnBoard(later, goal) + CountCoveredIngredients(later, goal));

    /// <summary>The goal needs more fruits than there are. Counted from the board that is played, also while a later one is filled.</summary>
    public static bool NeedsMoreIngredients(TargetCounter goal) =>
        LevelManager.THIS.field is { } currentBoard && goal.count > CountIngredientsOnBoardAndInFlight(goal, currentBoard) + CountCoveredIngredients(currentBoard, goal) + CountIngredientsOnLaterBoards(goal, currentBoard);

    private static int CountIngredientsOnBoard(FieldBoard board, TargetCounter goal)
    {
        var count = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.INGREDIENT } piece && BelongsToGoal(piece, goal)) count++;
        }
        return count;
    }

    /// <summary>Those that the level has laid under a cover: they come to light with their cells.</summary>
    public static int CountCoveredIngredients(FieldBoard board, TargetCounter goal)
    {
        var count = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Mechanic is { IsCover: true } && board.fieldData[cell.GridPosition].item?.Item == goal.targetTemplate) count++;
        }
        return count;
    }

    /// <summary>A new piece that a goal of the bottom waits for becomes one of its sources.</summary>
    public static void MarkIfNeededByGoal(Item piece, LevelData level)
    {
        if (piece.currentType == ItemsTypes.INGREDIENT && IsNeededByGoal(piece, level)) piece.Object.GetOrAdd<TargetComponent>().field = piece.field;
    }

    private static bool IsNeededByGoal(Item piece, LevelData level) => GetIngredientGoals(level).Exists(goal => BelongsToGoal(piece, goal));

    private static bool BelongsToGoal(Item piece, TargetCounter goal) => goal.extraObjects?.Contains(piece.GetSprite()) == true;
}
