namespace Tarnvik.Mechanics;

public partial class MechanicInstance
{
    /// <summary>Takes a hit on one of its cells.</summary>
    public void ReceiveAt(Square cell, MechanicHit hit)
    {
    }
}
