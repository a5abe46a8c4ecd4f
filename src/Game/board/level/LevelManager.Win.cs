namespace Tarnvik.Board;

/// <summary>Handles a won level: shows the celebration and saves the win.</summary>
public sealed partial class LevelManager
{
    public const string WinsSinceLastEscapeKey = "show_iconFararZur_inMainScene";

    /// <summary>The key under which the number of the background image is stored. After each win, a random image is chosen for the next level.</summary>
    public const string LevelBackgroundIndexKey = "number_bgGP";

    public const string HighestOpenLevelKey = "ReachedLevel";

    public const int LevelBackgroundCount = 10;

    /// <summary>True if the rest of the celebration is skipped, because the player has tapped or because the celebration takes too long.</summary>
    public bool skipWin;

    /// <summary>True as soon as the stars of the win are shown. Pieces that explode later don't change the score any more.</summary>
    public bool IsScoreFinal { get; private set; }

    private SceneObject? tapToSkip;

    public int winRewardAmount { get; private set; }

    public bool IsFirstWinOfLevel { get; private set; }

    public bool IsNewHighScore { get; private set; }

    /// <summary>True if the last win completed a round of the cup, in which old levels are played again.</summary>
    public bool IsNewCupRound { get; private set; }

    private IEnumerator PreWinAnimationsCor()
    {
        var boardHandle = BoardHandle;
        SaveWin();
        tapToSkip = LevelWindows?.ShowTapToSkipText();
        if (CompleteWord != null) CompleteWord.Active = true;

        var celebratedMoves = Math.Clamp(MovesOrSecondsLeft, 0, BoardWinCelebration.MaxLightTrails);
        if (!skipWin) yield return BoardWinCelebration.PreWinLoop(this, celebratedMoves);
        if (boardHandle.Level is not { } data || !boardHandle.IsCurrentBoard) yield break;

        if (skipWin)
        {
            if (data.colorLimit > 0) Score += celebratedMoves * World.Current.GameplayRandom.NextInRange(500, 3000) / data.colorLimit;
            CheckStars();
            skipWin = false;
        }
        SaveWinProgress();
        GameStatus = GameState.Win;
        yield return BoardWinCelebration.ExplodeRemainingSpecialPieces(this);
    }

    /// <summary>Skips the rest of the celebration after about two seconds, so that the player doesn't have to wait for its end.</summary>
    private IEnumerator skipWin_ON()
    {
        var boardHandle = BoardHandle;
        yield return Wait.Seconds(1.8f + 0.2f * World.Current.EffectsRandom.NextInRange(1, 4));
        if (GameStatus == GameState.PreWinAnimations && boardHandle.IsCurrentBoard) skipWin = true;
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

    // ---- saving the win

    /// <summary>The best score of the level before this win. Null if there was none.</summary>
    private int? previousBestScore;

    private int savedStarCount;

    protected override void OnQuit() => LeaveLevel();

    private bool IsMapLevel => currentLevel < LoadingManager.FirstOffMapLevel;

    private bool IsNewHighestMapLevel => IsMapLevel && Player.HighestLevel < currentLevel;

    private string BestScoreKey => $"Score{currentLevel}";

    /// <summary>
    /// Saves the win before the celebration, so that the win isn't lost if the player closes the game. Later saves add what the celebration earns.
    /// </summary>
    private void SaveWin()
    {
        using var _ = Storage.BeginBatch();
        WinStarted.Raise(new LevelWin(currentLevel, IsNewHighestMapLevel, IsCupRound, Player.CupRound + 1));
        isLevelResultDecided = CrosssceneData.win = true;
        previousBestScore = Storage.HasKey(BestScoreKey) ? Storage.GetInt(BestScoreKey) : null;
        savedStarCount = 0;
        IsFirstWinOfLevel = IsNewHighestMapLevel;
        IsNewCupRound = !IsFirstWinOfLevel && IsCupRound;
        if (IsFirstWinOfLevel) Player.HighestLevel = currentLevel;
        if (IsNewCupRound) Player.CupRound++;
        if (IsFirstWinOfLevel || IsNewCupRound) Storage.Set(WinsSinceLastEscapeKey, Storage.GetInt(WinsSinceLastEscapeKey) + 1);
        Storage.Set(LevelBackgroundIndexKey, World.Current.EffectsRandom.NextInRange(0, LevelBackgroundCount));
        if (IsMapLevel) StoreIfHigher(HighestOpenLevelKey, currentLevel + 1);
        SaveWinProgress();
    }

    /// <summary>
    /// Saves the stars and score of this win if they are higher than the saved ones. Called again after the celebration, which can add stars and points.
    /// </summary>
    private void SaveWinProgress()
    {
        // Each win needs at least one star. Otherwise, the next level would stay locked.
        stars = Math.Max(stars, 1);
        IsNewHighScore = previousBestScore < Score;
        using var _ = Storage.BeginBatch();
        StoreIfHigher(Player.GetLevelStarsKey(currentLevel), stars);
        StoreIfHigher(BestScoreKey, Score);
        if (IsFirstWinOfLevel || IsNewCupRound) SavingNewWin.Raise(new StarGain(savedStarCount, stars));
        Storage.TrySave();
        savedStarCount = stars;
        // The event handlers of SavingNewWin have already used the challenge counts. Reset these counts, so that the next save doesn't add them again.
        ResetChallengeCounts();
    }

    private static void StoreIfHigher(string key, int value)
    {
        if (Storage.GetInt(key) < value) Storage.Set(key, value);
    }
}
