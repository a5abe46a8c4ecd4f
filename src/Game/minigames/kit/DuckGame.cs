using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>What the two games about the duck share: runs that open from the map, pause when the player looks away, and pay once.</summary>
/// <param name="wayToPlay">The name by which a script has it played.</param>
public abstract class DuckGame(string logPrefix, string wayToPlay) : Minigame(logPrefix)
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

    protected abstract IEnumerator PlayByHints();

    /// <summary>The icon says when all that can be won is paid. The game can be played on.</summary>
    protected void AddIcon(LevelSceneContext stage, MapIconSlot place, MapIcon icon, Func<bool> isPaid, Func<bool> isShown)
    {
        onClosed.Add(Tick);
        Tick();
        stage.AddIcon(place, icon, isShown);

        void Tick() => icon.CompletedMark.Active = isPaid();
    }

    protected void ResetRun(bool practice)
    {
        Practice = practice;
        RewardAdded = Finished = false;
    }

    protected void CommitReward(FirstWinJournal journal, string key, int coins) => RewardAdded = TryOrFail(() => journal.Grant(key, coins, Practice));

    protected void Finish(bool won, string milestone)
    {
        Finished = true;
        (won ? onWon : onLost).Raise();
        ReportMilestone(milestone);
        Audio.Play(won ? WinSound : LoseSound);
    }

    protected override void OnEnabled() => World.Current.AutoPlayModes[wayToPlay] = PlayByHints;

    protected override void OnDisabled()
    {
        World.Current.AutoPlayModes.Remove(wayToPlay);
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
