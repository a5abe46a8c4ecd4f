using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>No move is left: the board gets new colours.</summary>
internal sealed class BoardShuffler(LevelManager manager)
{
    /// <summary>Shuffles without a move between them.</summary>
    public const int maxNoMatchRetries = 3;

    /// <summary>Colours drawn by chance soon suit every sensible board; after these rounds they are laid out by plan.</summary>
    private const int MaxRandomAttempts = 30, MaxPlannedAttempts = 500;

    private const float BannerSeconds = 1, GatherSeconds = 0.5f, PopInSeconds = 0.3f;

    /// <summary>Raised at every shuffle: an older one gives way.</summary>
    private uint latestShuffleId;

    private int shuffleCount;

    /// <summary>Nothing has helped: the board waits for a tool, or the level has ended.</summary>
    private bool hasGivenUp;

    public bool IsRunning { get; private set; }

    public bool CanShuffle => !hasGivenUp && !IsRunning && manager.GameStatus == GameState.Playing;

    /// <summary>A new pass allows new shuffles.</summary>
    public void ResetNoMatchLimiter()
    {
        shuffleCount = 0;
        manager.noTip = IsRunning = hasGivenUp = false;
    }

    /// <summary>Asks for a shuffle. A board that may not be shuffled ends the game or gives way to the next one.</summary>
    public void NoMatches()
    {
        if (!CanShuffle || manager.field is not { } board) return;
        if (board.fieldData.noRegenLevel)
        {
            manager.noTip = true;
            manager.CheckWinLose();
            return;
        }
        if (shuffleCount == maxNoMatchRetries)
        {
            hasGivenUp = manager.noTip = true;
            manager.CheckWinLose();
            return;
        }
        shuffleCount++;
        IsRunning = true;
        manager.RunCoroutine(NoMatchesCor());
    }

    private IEnumerator NoMatchesCor()
    {
        var stamp = manager.BoardHandle;
        var mine = ++latestShuffleId;
        manager.DragBlocked = true;
        Audio.Play("noMatch");
        if (manager.NoMoreMatches != null) manager.NoMoreMatches.Active = true;
        manager.GameStatus = GameState.RegenLevel;
        yield return Wait.Seconds(BannerSeconds);
        if (mine != latestShuffleId || !stamp.IsCurrent) yield break;
        if (manager.GameStatus == GameState.RegenLevel) StartShuffle(mine, stamp);
        else IsRunning = false;
    }

    /// <summary>Gives the current board new colours at once.</summary>
    public void ReGenLevel()
    {
        if (manager.field == null) return;
        manager.DragBlocked = true;
        StartShuffle(++latestShuffleId, manager.BoardHandle);
    }

    private void StartShuffle(uint mine, BoardHandle stamp)
    {
        manager.RunCoroutine(RegenMatches(mine, stamp));
        LevelManager.RaiseLevelLoaded();
    }

    /// <param name="mine">The number of this shuffle.</param>
    /// <param name="stamp">Of the moment when it began.</param>
    private IEnumerator RegenMatches(uint mine, BoardHandle stamp)
    {
        bool IsCurrent() => mine == latestShuffleId && stamp.IsCurrent;

        var board = stamp.Board!;
        if (manager.GameStatus == GameState.RegenLevel)
        {
            AnimateToCentre(board);
            yield return Wait.Seconds(GatherSeconds);
        }
        if (!IsCurrent()) yield break;
        board.RegenItems();
        var pieces = board.GetItems();
        foreach (var piece in pieces) piece.Hide(true);

        var moves = new MoveSearch();
        for (var round = 0; ; round++)
        {
            yield return Wait.EndOfFrame;
            if (!IsCurrent()) yield break;
            // Special pieces must be earned. Plain lines may stay: they burn as soon as the board has come to rest.
            var earned = manager.CombineManager.GetCombines(board).FindAll(static group => group.nextType != ItemsTypes.NONE);
            if (earned.Count == 0 && moves.Find(board) != null) break;
            if (round == MaxRandomAttempts)
            {
                RecolourUntilMoveExists(board, stamp.Level!.colorLimit, moves);
                break;
            }
            if (earned.Count == 0) board.RegenItems();
            foreach (var piece in earned.SelectMany(static group => group.items)) piece.GenColor(board.colorGenerator!);
        }

        foreach (var piece in pieces)
        {
            piece.Hide(false);
            PopIn(piece);
        }
        manager.SetPreBoosts();
        manager.DragBlocked = false;
        IsRunning = false;
        if (manager.GameStatus == GameState.RegenLevel) manager.GameStatus = GameState.Playing;
    }

    /// <summary>Reaches the pieces below obstacles too. Some boards are too cramped for any move: the search has an end.</summary>
    private static void RecolourUntilMoveExists(FieldBoard board, int colors, MoveSearch moves)
    {
        for (var plan = 0; plan < MaxPlannedAttempts; plan++)
        {
            MatchFreeColours.Recolour(board, colors);
            if (moves.Find(board) != null) return;
        }
    }

    /// <summary>The sweets whirl into the middle of the board. Only their pictures leave the cells.</summary>
    private static void AnimateToCentre(FieldBoard board)
    {
        const float turn = 2.2f, nearness = 0.92f;
        SoundBase.Instance.PlaySoundsRandom(SoundBase.Instance.swish);
        var middle = board.GetCenter();
        foreach (var piece in board.GetItems())
        {
            // What is shut in stays where it is.
            if (piece.square?.CanGoOut() != true) continue;
            var stamp = piece.Handle;
            var body = piece.itemAnimTransform;
            var way = piece.Object.WorldPosition - middle;
            var scale = piece.Object.WorldScale;
            World.Current.Tweens.Start(GatherSeconds, share =>
            {
                if (!stamp.IsValid) return;
                var (sin, cos) = MathF.SinCos(turn * share);
                var turned = new Vector2(way.X * cos - way.Y * sin, way.X * sin + way.Y * cos);
                body.Position = (turned * (1 - nearness * share) - way) / scale;
            }, body).WithEase(Eases.InCubic);
        }
    }

    private static void PopIn(Item piece)
    {
        piece.itemAnimTransform.Position = Vector2.Zero;
        var stamp = piece.Handle;
        var thing = piece.Object;
        var size = thing.Scale;
        thing.Scale = Vector2.Zero;
        World.Current.Tweens.Start(PopInSeconds, share =>
        {
            if (stamp.IsValid) thing.Scale = size * share;
        }, piece).WithEase(Eases.OutBack);
    }
}
