namespace Tarnvik.Mechanics;

public partial class MechanicInstance
{
    /// <summary>Takes a hit on one of its cells.</summary>
    public void ReceiveAt(Square cell, MechanicHit hit)
    {
    }

    /// <summary>Shows what a hit has done, and does what follows from it: goals, flights, cells given back.</summary>
    public void PresentHit(MechanicHit hit, MechanicHitResult result, int contentsBefore, int progressBefore, bool hadCover) =>
        throw new NotImplementedException();
}
