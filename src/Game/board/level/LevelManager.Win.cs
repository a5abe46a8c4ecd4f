namespace Tarnvik.Board;

/// <summary>The celebration before a win, and what a win leaves behind.</summary>
public sealed partial class LevelManager
{
    /// <summary>Under which new wins are counted that earn another escape.</summary>
    public const string WinsSinceLastEscapeKey = "show_iconFararZur_inMainScene";

    /// <summary>Under which a win stores the picture that it has drawn for the next level.</summary>
    public const string LevelBackgroundIndexKey = "number_bgGP";

    /// <summary>Under which the highest open level is stored.</summary>
    public const string HighestOpenLevelKey = "ReachedLevel";

    public const int LevelBackgroundCount = 10;

    /// <summary>The player doesn't want to see the whole celebration.</summary>
    public bool skipWin;

    /// <summary>The stars of the win are shown: what still bursts after that changes neither them nor the score.</summary>
    public bool IsScoreFinal { get; private set; }

    private SceneObject? tapToSkip;

    /// <summary>The coins that each win pays.</summary>
    public int winRewardAmount { get; private set; }

    /// <summary>What the last win was: the first of its level, and more points than ever there.</summary>
    public bool IsFirstWinOfLevel { get; private set; }

    public bool IsNewHighScore { get; private set; }

    /// <summary>It has won a round of the cup.</summary>
    public bool IsNewCupRound { get; private set; }

    private IEnumerator PreWinAnimationsCor()
    {
        var boardHandle = BoardHandle;
        SaveWin();
        tapToSkip = LevelWindows?.ShowTapToSkip();
        if (CompleteWord != null) CompleteWord.Active = true;

        var celebratedMoves = Math.Clamp(MovesOrSecondsLeft, 0, BoardWinCelebration.MaxLightTrails);
        if (!skipWin) yield return BoardWinCelebration.PreWinLoop(this, celebratedMoves);
        if (boardHandle.Level is not { } data || !boardHandle.IsCurrent) yield break;

        if (skipWin)
        {
            if (data.colorLimit > 0) Score += celebratedMoves * World.Current.GameplayRandom.NextInRange(500, 3000) / data.colorLimit;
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
        var boardHandle = BoardHandle;
        yield return Wait.Seconds(1.8f + 0.2f * World.Current.EffectsRandom.NextInRange(1, 4));
        if (GameStatus == GameState.PreWinAnimations && boardHandle.IsCurrent) skipWin = true;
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
        LevelWindows?.ShowLevelWon();
        events.Value.Win.Raise();
    }

    // ---- what is stored

    /// <summary>The best score of the level before this win; null if there was none.</summary>
    private int? previousBestScore;

    /// <summary>The stars of this win that are stored already.</summary>
    private int savedStarCount;

    protected override void OnQuit() => LeaveLevel();

    private bool IsMapLevel => currentLevel < LoadingManager.FirstOffMapLevel;

    /// <summary>No level this high was won before.</summary>
    private bool IsNewHighestMapLevel => IsMapLevel && Player.HighestLevel < currentLevel;

    private string BestScoreKey => $"Score{currentLevel}";

    /// <summary>Whatever cuts the celebration short, the level is won. All that comes later only adds to it.</summary>
    private void SaveWin()
    {
        using var _ = Store.BeginBatch();
        WinStarted.Raise(new LevelWin(currentLevel, IsNewHighestMapLevel, IsCupRound, Player.CupRound + 1));
        isLevelResultDecided = CrosssceneData.win = true;
        previousBestScore = Store.HasKey(BestScoreKey) ? Store.GetInt(BestScoreKey) : null;
        savedStarCount = 0;
        IsFirstWinOfLevel = IsNewHighestMapLevel;
        IsNewCupRound = !IsFirstWinOfLevel && IsCupRound;
        if (IsFirstWinOfLevel) Player.HighestLevel = currentLevel;
        if (IsNewCupRound) Player.CupRound++;
        if (IsFirstWinOfLevel || IsNewCupRound) Store.Set(WinsSinceLastEscapeKey, Store.GetInt(WinsSinceLastEscapeKey) + 1);
        Store.Set(LevelBackgroundIndexKey, World.Current.EffectsRandom.NextInRange(0, LevelBackgroundCount));
        if (IsMapLevel) StoreIfHigher(HighestOpenLevelKey, currentLevel + 1);
        SaveWinProgress();
    }

    /// <summary>Stores what has been added since the last call.</summary>
    private void SaveWinProgress()
    {
        // The way to the next level opens with a star.
        stars = Math.Max(stars, 1);
        IsNewHighScore = previousBestScore < Score;
        using var _ = Store.BeginBatch();
        StoreIfHigher(Player.GetLevelStarsKey(currentLevel), stars);
        StoreIfHigher(BestScoreKey, Score);
        if (IsFirstWinOfLevel || IsNewCupRound) SavingNewWin.Raise(new SavedWinProgress(savedStarCount, stars));
        Store.TrySave();
        savedStarCount = stars;
        ResetChallengeCounts();
    }

    private static void StoreIfHigher(string key, int value)
    {
        if (Store.GetInt(key) < value) Store.Set(key, value);
    }
}
