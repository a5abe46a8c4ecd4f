namespace Tarnvik.Minigames;

/// <summary>Base class of the minigames on the map. After an error, most minigames can't be opened until the scene is loaded again.</summary>
public abstract class Minigame(string logPrefix) : Component
{
    public string? LastError { get; protected set; }

    public void OpenOrShowError(Action openGame)
    {
        if (LastError == null) openGame();
        else Toast.ShowShort("anim_text_game_shut", "این بازی فعلاً باز نمیشود.\nبعداً دوباره سر بزن.");
    }

    protected void ReportUsageEvent(string eventName) => Analytics.SendEvent(GetType().Name, ("milestone", eventName));

    protected virtual void Fail(string message)
    {
        LastError = message;
        Log.Error(logPrefix + message);
    }

    protected bool RunAndRecordError(Func<bool> action)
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

    protected bool RunAndRecordError(Action action) => RunAndRecordError(() =>
    {
        action();
        return true;
    });
}
