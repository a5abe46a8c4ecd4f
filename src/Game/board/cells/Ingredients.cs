using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>Fruits that must leave the board through its exits, as far as bringing them is concerned.</summary>
internal static class Ingredients
{
    public static string Template(IngredientType type) => type == IngredientType.ingredient_01 ? "Ingredient1" : "Ingredient2";

    public static IngredientType TypeOf(TargetCounter goal) =>
        goal.targetTemplate == Template(IngredientType.ingredient_02) ? IngredientType.ingredient_02 : IngredientType.ingredient_01;

    public static bool IsGoal(TargetCounter goal) => goal.collectingAction == CollectingTypes.ReachBottom;
    public static List<TargetCounter> Goals(LevelData level) => level.TargetCounters.FindAll(IsGoal);

    /// <summary>The goal's fruits on the board and on their way to its icon.</summary>
    public static int Underway(TargetCounter goal, FieldBoard board) => goal.FruitsInFlight + LyingOn(board, goal);

    /// <summary>The goal's fruits that wait on the boards after this one.</summary>
    public static int ToCome(TargetCounter goal, FieldBoard board) =>
        LevelManager.THIS.fieldBoards.SkipWhile(one => one != board).Skip(1).Sum(later => LyingOn(later, goal) + HiddenOn(later, goal));

    /// <summary>The goal needs more fruits than there are. Counted from the board that is played, also while a later one is filled.</summary>
    public static bool IsShort(TargetCounter goal) =>
        LevelManager.THIS.field is { } played && goal.count > Underway(goal, played) + HiddenOn(played, goal) + ToCome(goal, played);

    private static int LyingOn(FieldBoard board, TargetCounter goal)
    {
        var number = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is { currentType: ItemsTypes.INGREDIENT } piece && Shows(piece, goal)) number++;
        }
        return number;
    }

    /// <summary>Those that the level has laid under a cover: they come to light with their cells.</summary>
    public static int HiddenOn(FieldBoard board, TargetCounter goal)
    {
        var number = 0;
        foreach (var cell in board.squaresArray)
        {
            if (cell.Mechanic is { IsCover: true } && board.fieldData[cell.Place].item?.Item == goal.targetTemplate) number++;
        }
        return number;
    }

    /// <summary>A new piece that a goal of the bottom waits for becomes one of its sources.</summary>
    public static void Mark(Item piece, LevelData level)
    {
        if (piece.currentType == ItemsTypes.INGREDIENT && IsWanted(piece, level)) piece.Object.GetOrAdd<TargetComponent>().field = piece.field;
    }

    private static bool IsWanted(Item piece, LevelData level) => Goals(level).Exists(goal => Shows(piece, goal));

    private static bool Shows(Item piece, TargetCounter goal) => goal.extraObjects?.Contains(piece.GetSprite()) == true;
}
