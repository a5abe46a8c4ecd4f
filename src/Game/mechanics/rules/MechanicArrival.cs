namespace Tarnvik.Mechanics;

/// <summary>The state of a collected item's flight to the icon of its goal. A flight can start only once, and then it either arrives or is cancelled.</summary>
public sealed class MechanicArrival
{
    public bool Flying { get; private set; }
    public bool Arrived { get; private set; }
    public bool Cancelled { get; private set; }

    public bool TryLaunch(bool isOnBoard = true, bool isPlaying = true, bool isSettled = true, bool isAtExit = true) =>
        !Arrived && !Cancelled && !Flying && (Flying = isOnBoard && isPlaying && isSettled && isAtExit);

    public bool TryArrive()
    {
        if (!Flying) return false;
        Flying = false;
        Arrived = true;
        return true;
    }

    public void Cancel()
    {
        if (!Arrived)
        {
            Flying = false;
            Cancelled = true;
        }
    }
}
