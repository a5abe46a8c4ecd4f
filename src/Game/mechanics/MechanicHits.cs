namespace Tarnvik.Mechanics;

/// <summary>Numbers the hit events of the world.</summary>
public static class MechanicHits
{
    public static MechanicHit New(MechanicHitKind kind, int color) => throw new NotImplementedException();

    /// <summary>Gives every piece of each cluster of touching matches one shared event.</summary>
    public static void AssignMatches(IReadOnlyList<Combine>? groups) => throw new NotImplementedException();
}
