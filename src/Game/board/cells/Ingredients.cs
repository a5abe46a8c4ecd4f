using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Counts ingredients on the boards and finds the goals that need them. Ingredients are fruits that must leave the board through an exit.</summary>
internal static class Ingredients
{
    public static string GetTemplateName(IngredientType type) => type == IngredientType.ingredient_01 ? "Ingredient1" : "Ingredient2";

    public static IngredientType GetIngredientType(TargetCounter goal) =>
        goal.targetTemplate == GetTemplateName(IngredientType.ingredient_02) ? IngredientType.ingredient_02 : IngredientType.ingredient_01;

    public static bool IsIngredientGoal(TargetCounter goal) => goal.collectingAction == CollectingTypes.ReachBottom;
    public static List<TargetCounter> GetIngredientGoals(LevelData level) => level.TargetCounters.FindAll(IsIngredientGoal);

    public static int CountIngredientsOnBoardAndInFlight(TargetCounter goal, FieldBoard board) => goal.FruitsInFlight + CountIngredientsOnBoard(board, goal);

    public static int CountIngredientsOnLaterBoards(TargetCounter goal, FieldBoard board) =>
        LevelManager.THIS.fieldBoards.SkipWhile(candidate => candidate != board).Skip(1)
            .Sum(later => CountIngredientsOnBoard(later, goal) + CountCoveredIngredients(later, goal));

    /// <summary>True if the goal needs more fruits than the boards contain.</summary>
    public static bool NeedsMoreIngredients(TargetCounter goal) =>
        // Use the board that the player sees, even while the pieces of a later board are being created.
        LevelManager.THIS.field is { } currentBoard
            && goal.count > CountIngredientsOnBoardAndInFlight(goal, currentBoard) + CountCoveredIngredients(currentBoard, goal)
                + CountIngredientsOnLaterBoards(goal, currentBoard);

    private static int CountIngredientsOnBoard(FieldBoard board, TargetCounter goal)
    {
        var count = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.INGREDIENT } piece && BelongsToGoal(piece, goal)) count++;
        }
        return count;
    }

    /// <summary>Counts the fruits for this goal that are still under a cover. Their pieces don't exist yet, so this method searches the level data.</summary>
    public static int CountCoveredIngredients(FieldBoard board, TargetCounter goal)
    {
        var count = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Mechanic is { IsCover: true } && board.fieldData[cell.GridPosition].item?.Item == goal.targetTemplate) count++;
        }
        return count;
    }

    public static void MarkIfNeededByGoal(Item piece, LevelData level)
    {
        if (piece.currentType == ItemsTypes.INGREDIENT && IsNeededByGoal(piece, level)) piece.Object.GetOrAddComponent<TargetComponent>().field = piece.field;
    }

    private static bool IsNeededByGoal(Item piece, LevelData level) => GetIngredientGoals(level).Exists(goal => BelongsToGoal(piece, goal));

    private static bool BelongsToGoal(Item piece, TargetCounter goal) => goal.extraObjects?.Contains(piece.GetSprite()) == true;
}
