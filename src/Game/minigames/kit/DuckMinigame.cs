using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>What the two games about the duck share: runs that open from the map, pause when the player looks away, and pay once.</summary>
/// <param name="autoPlayMode">The name by which a script has it played.</param>
public abstract class DuckMinigame(string logPrefix, string autoPlayMode) : Minigame(logPrefix)
{
    public const string WinSound = "BrenmarRescue/Win", MoveSound = "BrenmarRescue/Match";

    private const string LoseSound = "BrenmarRescue/Lose";

    public Signal onOpened { get; } = new();
    public Signal onWon { get; } = new();
    public Signal onLost { get; } = new();
    public Signal onClosed { get; } = new();

    /// <summary>The coins of this run go to a balance of their own.</summary>
    public bool Practice { get; private set; }

    /// <summary>The win of this run has paid coins.</summary>
    public bool RewardAdded { get; private set; }

    /// <summary>The result of this run has been told.</summary>
    protected bool Finished { get; private set; }

    public abstract void CloseMiniGame();

    /// <summary>The player goes back to the map.</summary>
    public void ReturnToMap() => SceneTransition.RunWhenCovered(CloseMiniGame);

    /// <summary>Harmless unless a run is being played.</summary>
    protected abstract void Pause();

    protected abstract IEnumerator PlayAutomatically();

    /// <summary>The icon says when all that can be won is paid. The game can be played on.</summary>
    protected void AddMapIcon(LevelSceneContext levelScene, MapIconSlot slot, MapFeatureIcon icon, Func<bool> isCompleted, Func<bool> isVisible)
    {
        onClosed.Add(UpdateCompletedMark);
        UpdateCompletedMark();
        levelScene.AddIcon(slot, icon, isVisible);

        void UpdateCompletedMark() => icon.CompletedMark.Active = isCompleted();
    }

    protected void ResetRunState(bool isPractice)
    {
        Practice = isPractice;
        RewardAdded = Finished = false;
    }

    protected void CommitReward(FirstWinRewards journal, string key, int coins) => RewardAdded = RunOrFail(() => journal.Grant(key, coins, Practice));

    protected void Finish(bool hasWon, string milestone)
    {
        Finished = true;
        (hasWon ? onWon : onLost).Raise();
        ReportMilestone(milestone);
        Audio.Play(hasWon ? WinSound : LoseSound);
    }

    protected override void OnEnabled() => World.Current.AutoPlayersByScriptWord[autoPlayMode] = PlayAutomatically;

    protected override void OnDisabled()
    {
        World.Current.AutoPlayersByScriptWord.Remove(autoPlayMode);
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
