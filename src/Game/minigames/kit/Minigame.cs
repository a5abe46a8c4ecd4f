namespace Tarnvik.Minigames;

/// <summary>
/// Base class of the minigames on the map. If an error occurs in a minigame, it closes and can't be opened until the scene is loaded again. The rest of the
/// game continues.
/// </summary>
/// <param name="logPrefix">Placed before the minigame's error messages in the log.</param>
public abstract class Minigame(string logPrefix) : Component
{
    /// <summary>The message of the error that has closed this minigame. Null if there was no error.</summary>
    public string? LastError { get; protected set; }

    /// <summary>
    /// Called when the player taps the minigame's icon on the map. If an error has closed the minigame, shows a message instead of opening it.
    /// </summary>
    public void OpenUnlessGameFailed(Action openGame)
    {
        if (LastError == null) openGame();
        else Toast.ShowShort("anim_text_game_shut", "این بازی فعلاً باز نمیشود.\nبعداً دوباره سر بزن.");
    }

    /// <summary>Sends an event to the usage statistics, such as "opened" or "won".</summary>
    protected void ReportUsageEvent(string eventName) => Analytics.SendEvent(GetType().Name, ("milestone", eventName));

    protected virtual void Fail(string message)
    {
        LastError = message;
        Log.Error(logPrefix + message);
    }

    /// <summary>Returns the result of the action. If the action throws an exception, closes the minigame and returns false.</summary>
    protected bool TryRun(Func<bool> action)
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

    protected bool TryRun(Action action) => TryRun(() =>
    {
        action();
        return true;
    });
}
