namespace Tarnvik.Minigames;

/// <summary>A game on the map. A failure shuts it until the scene is loaded again; the rest of the game goes on.</summary>
/// <param name="logPrefix">Stands before its failures in the log.</param>
public abstract class Minigame(string logPrefix) : Component
{
    /// <summary>Why it is shut; null while all is well.</summary>
    public string? LastError { get; protected set; }

    /// <summary>What its icon on the map does. The icon stays when the game is shut, and then says so.</summary>
    public void OpenUnlessGameFailed(Action openGame)
    {
        if (LastError == null) openGame();
        else Toast.ShowShort("anim_text_game_shut", "این بازی فعلاً باز نمیشود.\nبعداً دوباره سر بزن.");
    }

    /// <summary>A named milestone, for whoever counts them.</summary>
    protected void ReportMilestone(string milestone) => Analytics.SendEvent(GetType().Name, ("milestone", milestone));

    protected virtual void Fail(string message)
    {
        LastError = message;
        Log.Error(logPrefix + message);
    }

    /// <summary>What the step answers; false when it fails.</summary>
    protected bool RunOrFail(Func<bool> action)
    {
        try
        {
            return action();
        }
        catch (Exception error)
        {
            Fail(error.Message);
            return false;
        }
    }

    protected bool RunOrFail(Action action) => RunOrFail(() =>
    {
        action();
        return true;
    });
}
