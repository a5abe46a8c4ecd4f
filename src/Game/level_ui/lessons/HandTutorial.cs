using Tarnvik.Board;
using Tarnvik.Pieces;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>The first levels each teach one thing: the hand shows the swap that does it. Who has won the level knows.</summary>
public sealed class HandTutorial : SwipeLesson
{
    /// <param name="Makes">The special piece that the shown swap earns; NONE for a plain match.</param>
    private sealed record Lesson(string Words, ItemsTypes Makes, bool OfPairs = false);

    private static readonly Dictionary<int, Lesson> lessons = new()
    {
        [1] = new("دو مهرهٔ کنار هم را جابهجا کن\nتا سه تا مثل هم جور شوند", ItemsTypes.NONE),
        [2] = new("چهار تا در یک خط،\nیک مهرهٔ راهراه میسازد", ItemsTypes.HORIZONTAL_STRIPED),
        [4] = new("پنج تا به شکل گوشه،\nیک مهرهٔ بستهای میسازد", ItemsTypes.PACKAGE),
        [5] = new("پنج تا در یک خط،\nیک بمب رنگی میسازد", ItemsTypes.MULTICOLOR),
        [6] = new("چهار تا به شکل مربع،\nیک خرس پرنده میسازد", ItemsTypes.MARMALADE),
        [7] = new("دو مهرهٔ ویژه را با هم جابهجا کن!", ItemsTypes.NONE, OfPairs: true),
    };

    /// <summary>Whoever has won the last of these levels knows every special piece.</summary>
    public static bool AreOver => Main_marhaleHA.LevelsWon >= lessons.Keys.Max();

    private static Lesson? Current => lessons.GetValueOrDefault(LevelManager.THIS.currentLevel);

    private protected override string Caption => Current?.Words ?? "";

    public static bool IsIn(int level) => lessons.ContainsKey(level);

    public static bool Fits(LevelManager manager) => IsIn(manager.currentLevel) && Main_marhaleHA.LevelsWon < manager.currentLevel;

    private protected override (Square, Square)? Find(FieldBoard board)
    {
        if (Current is not { } lesson) return null;
        var grid = CombineManager.Read(board);
        foreach (var from in board.squaresArray)
        {
            foreach (var to in (Square?[])[from.GetNeighborRight(), from.GetNeighborBottom()])
            {
                if (to == null || !from.CanGoOut() || !to.CanGoOut()) continue;
                var fits = lesson.OfPairs
                    ? from.Item is { } one && to.Item is { } other && one.currentType.IsBooster() && other.currentType.IsBooster()
                    : grid.MatchesOfSwap((from.col, from.row), (to.col, to.row), lesson.Makes)
                        .Exists(shape => lesson.Makes == ItemsTypes.NONE || shape.Kind != ItemsTypes.NONE);
                if (fits) return (from, to);
            }
        }
        return null;
    }
}
