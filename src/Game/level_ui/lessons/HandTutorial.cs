/*
 * Picks the swap that teaches one match or combination in an early level. LevelLessons adds the
 * component when ShouldShowFor allows it; the Update of SwipeLesson then calls FindSwap and, at
 * the first showing, OnFirstShown. FindSwap leaves the affected pieces in shownPieces, and
 * OnFirstShown marks them and sets the Tutorial status, which lasts until play starts or the
 * lesson is disabled.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;
using Tarnvik.Progression;

namespace Tarnvik.LevelUi;

/// <summary>The lessons of the first levels, in which a hand demonstrates a swap.</summary>
public sealed class HandTutorial : SwipeLesson
{
    /// <param name="CreatedPiece">
    /// The special piece that the demonstrated swap creates. NONE if it creates no special piece. HORIZONTAL_STRIPED stands for both kinds of striped pieces.
    /// </param>
    private sealed record SpecialPieceLesson(string Text, ItemsTypes CreatedPiece, bool CombinesSpecialPieces = false);

    private static readonly Dictionary<int, SpecialPieceLesson> lessonsByLevel = new()
    {
        [1] = new("دو مهرهٔ کنار هم را جابهجا کن\nتا سه تا مثل هم جور شوند", ItemsTypes.NONE),
        [2] = new("چهار تا در یک خط،\nیک مهرهٔ راهراه میسازد", ItemsTypes.HORIZONTAL_STRIPED),
        [4] = new("پنج تا در دو خط که به هم میرسند،\nیک مهرهٔ بستهای میسازد", ItemsTypes.PACKAGE),
        [5] = new("پنج تا در یک خط،\nیک بمب رنگی میسازد", ItemsTypes.MULTICOLOR),
        [6] = new("چهار تا به شکل مربع،\nیک خرس پرنده میسازد", ItemsTypes.MARMALADE),
        [7] = new("دو مهرهٔ ویژه را با هم جابهجا کن!", ItemsTypes.NONE, CombinesSpecialPieces: true),
    };

    /// <summary>The pieces that are matched or combined by the demonstrated swap.</summary>
    private List<Item> shownPieces = [];

    /// <summary>
    /// The highest key decides, so this becomes true at 7 won levels, and a lesson for a later
    /// level would move that point. LevelAdviceBar then stops looking for new special pieces.
    /// </summary>
    public static bool AreLessonsCompleted => Main_marhaleHA.WonLevelCount >= lessonsByLevel.Keys.Max();

    private static SpecialPieceLesson? CurrentLesson => lessonsByLevel.GetValueOrDefault(LevelManager.THIS.currentLevel);

    private protected override string Caption => CurrentLesson?.Text ?? "";

    public static bool HasLesson(int level) => lessonsByLevel.ContainsKey(level);

    /// <summary>
    /// With 4 levels won, level 5 shows its lesson; with 5 won, a replay of it doesn't.
    /// </summary>
    public static bool ShouldShowFor(LevelManager manager) => HasLesson(manager.currentLevel) && Main_marhaleHA.WonLevelCount < manager.currentLevel;

    private protected override (Square, Square)? FindSwap(FieldBoard board)
    {
        if (CurrentLesson is not { } lesson) return null;
        var grid = CombineManager.ReadPieceColors(board);
        foreach (var from in board.squaresArray)
        {
            // Right and bottom neighbours are enough, because left and top would repeat the same
            // pairs in reverse. The hand therefore moves only right or down.
            foreach (var to in (Square?[])[from.GetNeighborRight(), from.GetNeighborBottom()])
            {
                if (to == null || !from.CanGoOut() || !to.CanGoOut()) continue;
                shownPieces = lesson.CombinesSpecialPieces
                    ? GetSpecialPiecePair(from, to)
                    : GetMatchedPieces(lesson, board, grid, from.GridPosition, to.GridPosition);
                // An empty list means that this swap doesn't teach the lesson, so the search goes
                // on.
                if (shownPieces.Count > 0) return (from, to);
            }
        }
        return null;
    }

    private static List<Item> GetSpecialPiecePair(Square from, Square to) =>
        from.Item is { } piece && to.Item is { } other && piece.currentType.IsBooster() && other.currentType.IsBooster() ? [piece, other] : [];

    /// <summary>
    /// In level 1 (NONE) the first match of any shape will do. In level 5 (MULTICOLOR) a match must
    /// also earn a special piece, or the list stays empty.
    /// </summary>
    private static List<Item> GetMatchedPieces(SpecialPieceLesson lesson, FieldBoard board, PieceColorGrid grid, GridPos from, GridPos to) =>
        grid.FindMatchesAfterSwap(from, to, lesson.CreatedPiece)
            .Find(shape => lesson.CreatedPiece == ItemsTypes.NONE || shape.EarnedSpecialType != ItemsTypes.NONE) is { } shape
            ? BonusItemPrediction.GetPiecesBeforeSwap(shape, board, from, to)
            : [];

    /// <summary>Locks all pieces except the two that the player should swap. Touching either of these two unlocks the whole board.</summary>
    private protected override void OnFirstShown(Square from, Square to)
    {
        from.Item!.tutorialUsableItem = to.Item!.tutorialUsableItem = true;
        foreach (var piece in shownPieces) piece.tutorialItem = true;
        LevelManager.THIS.GameStatus = GameState.Tutorial;
    }

    private static void EndTutorial()
    {
        // Replaces only the Tutorial status, so that a status set meanwhile, such as Win, isn't
        // overwritten.
        if (LevelManager.THIS.NullIfDestroyed() is { GameStatus: GameState.Tutorial } manager) manager.GameStatus = GameState.Playing;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LevelManager.OnStartPlay += EndTutorial;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnStartPlay -= EndTutorial;
        base.OnDisabled();
        // Without this, a lesson removed before play starts would leave the game in the Tutorial
        // status.
        EndTutorial();
    }
}
