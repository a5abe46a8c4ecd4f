namespace Tarnvik.Board;

/// <summary>The celebration before a win, and what a win leaves behind.</summary>
public sealed partial class LevelManager
{
    /// <summary>Under which new wins are counted that earn another escape.</summary>
    public const string WinsSinceEscapeKey = "show_iconFararZur_inMainScene";

    /// <summary>Under which a win stores the picture that it has drawn for the next level.</summary>
    public const string BackgroundKey = "number_bgGP";

    /// <summary>Under which the highest open level is stored.</summary>
    public const string HighestOpenLevelKey = "ReachedLevel";

    public const int BackgroundCount = 10;

    /// <summary>The player doesn't want to see the whole celebration.</summary>
    public bool skipWin;

    /// <summary>The stars of the win are shown: what still bursts after that changes neither them nor the score.</summary>
    public bool IsScoreFinal { get; private set; }

    private SceneObject? tapToSkip;

    /// <summary>The coins that each win pays.</summary>
    public int winRewardAmount { get; private set; }

    /// <summary>What the last win was: the first of its level, and more points than ever there.</summary>
    public bool IsNewWin { get; private set; }

    public bool IsHighScore { get; private set; }

    /// <summary>It has won a round of the cup.</summary>
    public bool IsNewCupRound { get; private set; }

    private IEnumerator PreWinAnimationsCor()
    {
        var stamp = BoardHandle;
        SaveWin();
        tapToSkip = Windows?.ShowTapToSkip();
        if (CompleteWord != null) CompleteWord.Active = true;

        var left = Math.Clamp(MovesOrSecondsLeft, 0, BoardWinCelebration.MaxTrails);
        if (!skipWin) yield return BoardWinCelebration.PreWinLoop(this, left);
        if (stamp.Level is not { } data || !stamp.IsCurrent) yield break;

        if (skipWin)
        {
            if (data.colorLimit > 0) Score += left * World.Current.GameRandom.Range(500, 3000) / data.colorLimit;
            CheckStars();
            skipWin = false;
        }
        SaveWinProgress();
        GameStatus = GameState.Win;
        yield return BoardWinCelebration.ExplodeRemainingPieces(this);
    }

    /// <summary>No celebration lasts longer than the player's patience.</summary>
    private IEnumerator skipWin_ON()
    {
        var stamp = BoardHandle;
        yield return Wait.Seconds(1.8f + 0.2f * World.Current.CosmeticRandom.Range(1, 4));
        if (GameStatus == GameState.PreWinAnimations && stamp.IsCurrent) skipWin = true;
    }

    private IEnumerator show_animWinLevel()
    {
        var revision = stateRevision67;
        yield return Wait.Seconds(0.7f);
        if (stateRevision67 != revision) yield break;
        SaveWinProgress();
        cashChallenge.Discard();
        IsScoreFinal = true;
        if (CompleteWord != null) CompleteWord.Active = false;
        if (Panel_win_levelCompelete != null) Panel_win_levelCompelete.Active = true;
        yield return Wait.Seconds(3);
        if (Panel_win_levelCompelete != null) Panel_win_levelCompelete.Active = false;
        if (stateRevision67 != revision) yield break;
        events.Value.MenuComplete.Raise();
        Windows?.ShowLevelWon();
        events.Value.Win.Raise();
    }

    // ---- what is stored

    /// <summary>The best score of the level before this win; null if there was none.</summary>
    private int? previousBestScore;

    /// <summary>The stars of this win that are stored already.</summary>
    private int savedStars;

    protected override void OnQuit() => LeaveLevel();

    private bool IsMapLevel => currentLevel < LoadingManager.FirstOffMapLevel;

    /// <summary>No level this high was won before.</summary>
    private bool IsNextMapLevel => IsMapLevel && Player.HighestLevel < currentLevel;

    private string ScoreKey => $"Score{currentLevel}";

    /// <summary>Whatever cuts the celebration short, the level is won. All that comes later only adds to it.</summary>
    private void SaveWin()
    {
        using var _ = Store.Batch();
        WinStarted.Raise(new LevelWin(currentLevel, IsNextMapLevel, IsCupRound, Player.CupStep + 1));
        isResultDecided = CrosssceneData.win = true;
        previousBestScore = Store.Has(ScoreKey) ? Store.Int(ScoreKey) : null;
        savedStars = 0;
        IsNewWin = IsNextMapLevel;
        IsNewCupRound = !IsNewWin && IsCupRound;
        if (IsNewWin) Player.HighestLevel = currentLevel;
        if (IsNewCupRound) Player.CupStep++;
        if (IsNewWin || IsNewCupRound) Store.Set(WinsSinceEscapeKey, Store.Int(WinsSinceEscapeKey) + 1);
        Store.Set(BackgroundKey, World.Current.CosmeticRandom.Range(0, BackgroundCount));
        if (IsMapLevel) StoreIfHigher(HighestOpenLevelKey, currentLevel + 1);
        SaveWinProgress();
    }

    /// <summary>Stores what has been added since the last call.</summary>
    private void SaveWinProgress()
    {
        // The way to the next level opens with a star.
        stars = Math.Max(stars, 1);
        IsHighScore = previousBestScore < Score;
        using var _ = Store.Batch();
        StoreIfHigher(Player.StarsKey(currentLevel), stars);
        StoreIfHigher(ScoreKey, Score);
        if (IsNewWin || IsNewCupRound) SavingNewWin.Raise(new WinProgress(savedStars, stars));
        Store.TrySave();
        savedStars = stars;
        ResetChallengeCounts();
    }

    private static void StoreIfHigher(string key, int value)
    {
        if (Store.Int(key) < value) Store.Set(key, value);
    }
}
