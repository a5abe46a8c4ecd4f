using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>Base class of the duck rescue and the pin minigame. Both pay coins for the first win of each of their levels.</summary>
/// <param name="autoPlayMode">The word that starts this minigame's automatic play in a test script, such as "pins" in "play pins".</param>
public abstract class DuckMinigame(string logPrefix, string autoPlayMode) : Minigame(logPrefix)
{
    public const string WinSoundName = "BrenmarRescue/Win", MoveSoundName = "BrenmarRescue/Match";

    private const string LoseSoundName = "BrenmarRescue/Lose";

    public Signal onOpened { get; } = new();
    public Signal onWon { get; } = new();
    public Signal onLost { get; } = new();
    public Signal onClosed { get; } = new();

    /// <summary>True in a practice game, whose coins are counted separately and can't be spent.</summary>
    public bool Practice { get; private set; }

    /// <summary>True if the player has received coins for winning the current game.</summary>
    public bool RewardAdded { get; private set; }

    /// <summary>True once <see cref="Finish"/> was called for the current game. Prevents the result from being counted twice.</summary>
    protected bool Finished { get; private set; }

    public abstract void CloseMiniGame();

    public void ReturnToMap() => SceneTransition.ChangeSceneWhileCovered(CloseMiniGame);

    protected abstract void Pause();

    protected abstract IEnumerator PlayAutomatically();

    protected void AddMapIcon(LevelMapUi levelMapUi, MapIconSlot slot, MapFeatureIcon icon, Func<bool> isCompleted, Func<bool> isVisible)
    {
        onClosed.Add(UpdateCompletedMark);
        UpdateCompletedMark();
        levelMapUi.AddMapIcon(slot, icon, isVisible);

        void UpdateCompletedMark() => icon.CompletedMark.Active = isCompleted();
    }

    protected void PrepareNewGame(bool isPractice)
    {
        Practice = isPractice;
        RewardAdded = Finished = false;
    }

    protected void CommitReward(FirstWinRewards journal, string key, int coins) => RewardAdded = RunAndRecordError(() => journal.Grant(key, coins, Practice));

    protected void Finish(bool hasWon, string milestone)
    {
        Finished = true;
        (hasWon ? onWon : onLost).Raise();
        ReportUsageEvent(milestone);
        Audio.Play(hasWon ? WinSoundName : LoseSoundName);
    }

    protected override void OnEnabled() => World.Current.AutoPlayModesByName[autoPlayMode] = PlayAutomatically;

    protected override void OnDisabled()
    {
        World.Current.AutoPlayModesByName.Remove(autoPlayMode);
        CloseMiniGame();
    }

    protected override void OnPause(bool paused)
    {
        if (paused) Pause();
    }

    protected override void OnFocus(bool focused)
    {
        if (!focused) Pause();
    }
}
