namespace Tarnvik.Engine;

/// <summary>What the machine offers around the picture. This one does nothing but remember, for worlds without a window.</summary>
public class Platform
{
    public virtual string Clipboard { get; set; } = "";

    /// <summary>The last address that was to be opened.</summary>
    public string LastLink { get; private set; } = "";

    /// <summary>
    /// Opens an address in the machine's browser. Nobody can tell whether one appeared, so show the address as well.
    /// </summary>
    /// <returns>False when the machine has refused it.</returns>
    public virtual bool OpenLink(string address)
    {
        LastLink = address;
        return true;
    }

    /// <summary>The local time at which a window in the background calls for the player.</summary>
    public DateTime? ReminderTime { get; set; }

    /// <summary>The player has chosen to leave; whoever runs the world sees to it.</summary>
    public bool WantsQuit { get; private set; }

    public void Quit() => WantsQuit = true;

    /// <summary>There is a game controller that can be shaken.</summary>
    public virtual bool CanRumble => false;

    /// <summary>Shakes a game controller, if there is one.</summary>
    /// <param name="strength">0 to 1.</param>
    public virtual void Rumble(float strength, float seconds) { }
}
