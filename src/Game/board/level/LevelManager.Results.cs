using Tarnvik.Pieces;

namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>The maximum height above a cell at which an ingredient (a fruit to collect) counts as landed in the cell. In world units.</summary>
    private const float MaxLandedHeight = 0.1f;

    /// <summary>The time between two checks for ingredients (fruits to collect) that have landed. In seconds.</summary>
    private const float ingredientCheckDelay = 1;

    private static readonly BoostType[] boostersForStuckBoards = [BoostType.Bomb, BoostType.ExplodeArea, BoostType.FreeMove];

    private bool finalLoseCheckRunning;

    private bool CanDecideLevelResult => GameStatus == GameState.Playing && levelData != null && this.field.Exists();

    /// <summary>True if no move is possible and the board can't be shuffled, but the level continues. Only a booster can help the player then.</summary>
    public bool IsBoardStuck => noTip && GameStatus == GameState.Playing;

    /// <summary>Checks whether the level is won or lost, or continues on its next board. Decides nothing while anything on the board is still moving.</summary>
    public void CheckWinLose()
    {
        if (!CanDecideLevelResult || isTurnEndPending || waitForIngredients || HasPendingBoardWork67() || CollectBottomTargets69() || HasPendingBoardWork67())
            return;
        var level = levelData!;
        var board = this.field!;
        if (board.HasPieceWhere(IsFallingIngredient))
        {
            RunCoroutine(WaitForIngredientsToSettle());
            return;
        }

        var areGoalsMet = level.IsTotalTargetReached();
        if (level.limit <= 0)
        {
            SetMovesOrSecondsLeft(0);
            if (areGoalsMet) Win();
            else if (!finalLoseCheckRunning) RunCoroutine(FinalLoseCheckDelay());
            return;
        }
        if (areGoalsMet && !level.WaitForMoveOut())
        {
            Win();
            return;
        }
        if (HasNextBoard && (level.IsTargetReachedSublevel() || (noTip && board.fieldData.switchSublevelNoMatch)))
        {
            noTip = false;
            GameStatus = GameState.ChangeSubLevel;
            return;
        }
        if (board.HasPieceWhere(static piece => piece is itemTimeBomb { timer: <= 0 })) GameStatus = GameState.BombFailed;
        else if (noTip) DecideStuckBoard(level, areGoalsMet);
    }

    /// <summary>Decides whether the level goes on if no move is possible and the board can't be shuffled.</summary>
    private void DecideStuckBoard(LevelData level, bool areGoalsMet)
    {
        if (areGoalsMet) Win();
        else if (level.limitType == LIMIT.MOVES && !Array.Exists(boostersForStuckBoards, static booster => Boosters.Count(booster) > 0))
        {
            GameStatus = GameState.GameOver;
        }
    }

    private void Win()
    {
        GameStatus = GameState.PreWinAnimations;
        if (!DebugSettings.AI) return;
        Log.Info($"win  score {Score} stars {stars} moves/time rest {levelData?.limit}");
        RestartLevel();
    }

    public bool ExitCollectionAllowed69() =>
        GameStatus == GameState.Playing && levelData != null && field is { IsActive: true } && World.Current.Clock.TimeScale > 0;

    /// <summary>Collects the fruits that have reached an exit. Returns true if any fruit was collected.</summary>
    public bool CollectBottomTargets69()
    {
        if (levelData is not { } level || !ExitCollectionAllowed69()) return false;
        var collected = false;
        foreach (var goal in level.TargetCounters) collected |= goal.CheckBottom69();
        if (collected) FindMatches();
        return collected;
    }

    private static bool IsFallingIngredient(Item piece) => piece is { currentType: ItemsTypes.INGREDIENT, square: { } cell }
        && (piece.falling || piece.Object.WorldPosition.Y > cell.Object.WorldPosition.Y + MaxLandedHeight);

    private IEnumerator WaitForIngredientsToSettle()
    {
        waitForIngredients = true;
        var boardHandle = BoardHandle;
        do yield return Wait.Seconds(ingredientCheckDelay);
        while (boardHandle.IsCurrentBoard && boardHandle.Board!.HasPieceWhere(IsFallingIngredient));
        if (!boardHandle.IsCurrentLevelAttempt) yield break;
        waitForIngredients = false;
        if (boardHandle.IsCurrentBoard) CheckWinLose();
    }

    /// <summary>Decides the result when the player has no moves or time left. First waits for falling pieces, because they can still complete a goal.</summary>
    private IEnumerator FinalLoseCheckDelay()
    {
        finalLoseCheckRunning = true;
        var boardHandle = BoardHandle;
        try
        {
            yield return Wait.Seconds(1);
            while (boardHandle.IsCurrentBoard)
            {
                if (GameStatus == GameState.Pause)
                {
                    yield return null;
                    continue;
                }
                if (GameStatus != GameState.Playing) yield break;
                if (HasPendingBoardWork67())
                {
                    yield return Wait.Seconds(0.1f);
                    continue;
                }
                if (CollectBottomTargets69()) continue;

                var data = boardHandle.Level!;
                foreach (var goal in data.TargetCounters) goal.UpdateRemainingCount();
                if (data.IsCompleted()) Win();
                else if (data.limit < 1) GameStatus = GameState.PreFailed;
                yield break;
            }
        }
        finally
        {
            if (boardHandle.IsCurrentLevelAttempt) finalLoseCheckRunning = false;
        }
    }

    public bool TryAddScore(int points)
    {
        if (IsScoreFinal || GameStatus == GameState.Map) return false;
        Score += points;
        CheckStars();
        return true;
    }

    public void CheckStars()
    {
        if (levelData is not { } level) return;
        if (stars <= 0 && Score >= level.star1) stars = 1;
        if (stars == 1 && Score >= level.star2) stars = 2;
        if (stars == 2 && Score >= level.star3) stars = 3;
    }
}
