using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>No move is left: the board gets new colours.</summary>
public sealed partial class LevelManager
{
    /// <summary>Shuffles without a move between them.</summary>
    public const int maxNoMatchRetries = 3;

    /// <summary>Colours drawn by chance soon suit every sensible board; after these rounds they are laid out by plan.</summary>
    private const int MostRecolourings = 30, MostPlans = 500;

    private const float BannerTime = 1, RegenPause = 0.5f, PopTime = 0.3f;

    /// <summary>Says that there are no more moves.</summary>
    public SceneObject? NoMoreMatches { get; init; }

    public bool CanRunNoMatches => !noMatchSuppressed && !noMatchRunning && GameStatus == GameState.Playing;

    /// <summary>A new pass allows new reshuffles.</summary>
    public void ResetNoMatchLimiter()
    {
        noMatchRetryCount = 0;
        noTip = noMatchRunning = noMatchSuppressed = false;
    }

    /// <summary>Asks for a shuffle. A board that may not be shuffled ends the game or gives way to the next one.</summary>
    public void NoMatches()
    {
        if (!CanRunNoMatches || this.field is not { } board) return;
        if (board.fieldData.noRegenLevel)
        {
            noTip = true;
            CheckWinLose();
            return;
        }
        if (noMatchRetryCount == maxNoMatchRetries)
        {
            noMatchSuppressed = noTip = true;
            CheckWinLose();
            return;
        }
        noMatchRetryCount++;
        noMatchRunning = true;
        Run(NoMatchesCor());
    }

    private IEnumerator NoMatchesCor()
    {
        var stamp = Stamp;
        var operation = ++regenOperation77;
        DragBlocked = true;
        SoundBase.Instance.PlayOneShot(SoundBase.Instance.noMatch);
        if (NoMoreMatches != null) NoMoreMatches.Active = true;
        gameStatus = GameState.RegenLevel;
        yield return Wait.Seconds(BannerTime);
        if (operation != regenOperation77 || !stamp.IsCurrent) yield break;
        if (GameStatus == GameState.RegenLevel)
        {
            Run(RegenMatches(operation, stamp, onlyFalling: false));
            RaiseLevelLoaded();
        }
        else noMatchRunning = false;
    }

    /// <summary>Gives the current board new colours at once.</summary>
    public void ReGenLevel()
    {
        if (this.field == null) return;
        DragBlocked = true;
        Run(RegenMatches(++regenOperation77, Stamp, onlyFalling: false));
        RaiseLevelLoaded();
    }

    /// <param name="operation">Gives way to a newer one.</param>
    /// <param name="stamp">Of the moment when the shuffle began.</param>
    /// <param name="onlyFalling">The pieces keep their colours; only new ones are looked at.</param>
    public IEnumerator RegenMatches(uint operation, BoardStamp stamp, bool onlyFalling)
    {
        bool IsCurrent() => operation == regenOperation77 && stamp.IsCurrent;

        if (GameStatus == GameState.RegenLevel) yield return Wait.Seconds(RegenPause);
        if (!IsCurrent()) yield break;
        var board = stamp.Board!;
        this.onlyFalling = onlyFalling;
        if (!onlyFalling) board.RegenItems(falling: false);
        var pieces = board.GetItems();
        foreach (var piece in pieces) piece.Hide(true);

        var moves = new MoveSearch();
        for (var round = 0; ; round++)
        {
            yield return Wait.EndOfFrame;
            if (!IsCurrent()) yield break;
            // Special pieces must be earned. Plain lines may stay: they burn as soon as the board has come to rest.
            var earned = CombineManager.GetCombines(board).FindAll(static group => group.nextType != ItemsTypes.NONE);
            if (earned.Count == 0 && moves.Find(board) != null) break;
            if (round == MostRecolourings)
            {
                LayOutWithMove(board, stamp.Level!.colorLimit, moves);
                break;
            }
            if (earned.Count == 0) board.RegenItems(falling: false);
            foreach (var piece in earned.SelectMany(static group => group.items)) piece.GenColor(board.colorGenerator!);
        }

        foreach (var piece in pieces)
        {
            piece.Hide(false);
            PopIn(piece);
        }
        SetPreBoosts();
        if (!onlyFalling) DragBlocked = false;
        this.onlyFalling = false;
        noMatchRunning = false;
        if (GameStatus == GameState.RegenLevel) gameStatus = GameState.Playing;
    }

    /// <summary>Reaches the pieces below obstacles too. Some boards are too cramped for any move: the search has an end.</summary>
    private static void LayOutWithMove(FieldBoard board, int colors, MoveSearch moves)
    {
        for (var plan = 0; plan < MostPlans; plan++)
        {
            MatchFree.Recolour(board, colors);
            if (moves.Find(board) != null) return;
        }
    }

    private static void PopIn(Item piece)
    {
        var thing = piece.Object;
        var size = thing.Scale;
        thing.Scale = Vector2.Zero;
        World.Current.Tweens.To(PopTime, share => thing.Scale = size * share, piece).With(Eases.OutBack);
    }
}
