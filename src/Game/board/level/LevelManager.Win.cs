namespace Tarnvik.Board;

/// <summary>The celebration before a win, and what a win leaves behind.</summary>
public sealed partial class LevelManager
{
    /// <summary>Under which new wins are counted that earn another escape.</summary>
    public const string WinsSinceEscapeKey = "show_iconFararZur_inMainScene";

    /// <summary>Under which a win stores the picture that it has drawn for the next level.</summary>
    public const string BackgroundKey = "number_bgGP";

    /// <summary>Under which the highest open level is stored.</summary>
    public const string ReachedKey = "ReachedLevel";

    public const int Backgrounds = 10;

    /// <summary>The player doesn't want to see the whole celebration.</summary>
    public bool skipWin;

    private SceneObject? tapToSkip;

    /// <summary>The coins that each win pays.</summary>
    public int winRewardAmount { get; private set; }

    /// <summary>What the last win was: the first of its level, and more points than ever there.</summary>
    public bool IsNewWin { get; private set; }

    public bool IsRecord { get; private set; }

    private IEnumerator PreWinAnimationsCor()
    {
        var stamp = Stamp;
        Winning.Raise(new LevelWin(currentLevel, IsStepOnMap, cupStateLevel, Player.CupStep + 1));
        tapToSkip = Windows?.ShowTapToSkip();
        if (CompleteWord != null) CompleteWord.Active = true;

        var left = Math.Clamp(Remaining, 0, WinFeast.MostTrails);
        if (!skipWin) yield return WinFeast.PreWinLoop(this, left);
        if (stamp.Level is not { } data || !stamp.IsCurrent) yield break;

        if (skipWin)
        {
            if (data.colorLimit > 0) Score += left * World.Current.Rules.Range(500, 3000) / data.colorLimit;
            CheckStars();
            skipWin = false;
            tapToSkip?.Destroy();
        }
        // The way to the next level opens with a star.
        stars = Math.Max(stars, 1);
        StoreWin();
        CrosssceneData.win = true;
        gameStatus = GameState.Win;
    }

    /// <summary>No celebration lasts longer than the player's patience.</summary>
    private IEnumerator skipWin_ON()
    {
        var stamp = Stamp;
        yield return Wait.Seconds(1.8f + 0.2f * World.Current.Decoration.Range(1, 4));
        if (GameStatus == GameState.PreWinAnimations && stamp.IsCurrent) skipWin = true;
    }

    private IEnumerator show_animWinLevel()
    {
        var revision = stateRevision67;
        yield return Wait.Seconds(0.7f);
        if (stateRevision67 != revision) yield break;
        if (CompleteWord != null) CompleteWord.Active = false;
        if (Panel_win_levelCompelete != null) Panel_win_levelCompelete.Active = true;
        yield return Wait.Seconds(3);
        if (Panel_win_levelCompelete != null) Panel_win_levelCompelete.Active = false;
        if (stateRevision67 != revision) yield break;
        events.Value.MenuComplete.Raise();
        Windows?.ShowComplete(winRewardAmount);
        events.Value.Win.Raise();
    }

    // ---- what is stored

    /// <summary>Who closes the game during the celebration has won all the same.</summary>
    protected override void OnQuit()
    {
        if (GameStatus != GameState.PreWinAnimations || levelData == null) return;
        stars = Math.Max(stars, 1);
        StoreWin();
    }

    private bool IsOnMap => currentLevel < LoadingManager.FirstBesideMap;

    /// <summary>No level this high was won before.</summary>
    private bool IsStepOnMap => IsOnMap && Player.HighestLevel < currentLevel;

    private void StoreWin()
    {
        using (Store.Batch())
        {
            var score = $"Score{currentLevel}";
            IsRecord = Store.Has(score) && Store.Int(score) < Score;
            IsNewWin = IsStepOnMap;
            Raise(Player.StarsKey(currentLevel), stars);
            Raise(score, Score);
            if (IsNewWin)
            {
                Player.HighestLevel = currentLevel;
                StoreNewWin();
            }
            else if (cupStateLevel && IsOnMap)
            {
                Player.CupStep++;
                StoreNewWin();
            }
            cashChallenge.Discard();
            Store.Set(BackgroundKey, World.Current.Decoration.Range(0, Backgrounds));
            if (IsOnMap) Raise(ReachedKey, currentLevel + 1);
            Store.TrySave();
        }
    }

    private static void Raise(string key, int value)
    {
        if (Store.Int(key) < value) Store.Set(key, value);
    }

    private void StoreNewWin()
    {
        StoringNewWin.Raise(stars);
        Store.Set(WinsSinceEscapeKey, Store.Int(WinsSinceEscapeKey) + 1);
    }
}
