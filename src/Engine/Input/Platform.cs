namespace Tarnvik.Engine;

/// <summary>
/// Gives the game access to the operating system, such as the clipboard and the browser. Without an app window, this base class is used, which only stores the
/// values that it receives.
/// </summary>
public class Platform
{
    public virtual string Clipboard { get; set; } = "";

    /// <summary>The last address that was passed to <see cref="OpenLink"/>. Used by tests.</summary>
    public string LastOpenedLink { get; private set; } = "";

    /// <summary>Opens a web address in the browser. This base class, which tests use, only stores the address.</summary>
    /// <returns>False if the system reported an error. True doesn't guarantee that the page has appeared.</returns>
    public virtual bool OpenLink(string address)
    {
        LastOpenedLink = address;
        return true;
    }

    /// <summary>The local time at which the app window flashes as a reminder, if it is in the background. Null for no reminder.</summary>
    public DateTime? AppWindowFlashTime { get; set; }

    public bool IsQuitRequested { get; private set; }

    public void RequestQuit() => IsQuitRequested = true;

    public virtual bool CanVibrateGamepad => false;

    /// <param name="strength">From 0 to 1.</param>
    public virtual void VibrateGamepad(float strength, float seconds) { }
}
