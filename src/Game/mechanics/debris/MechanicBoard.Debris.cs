namespace Tarnvik.Mechanics;

public partial class MechanicBoard
{
    /// <summary>Throws the fragments of a hit. When that fails the board goes on without them.</summary>
    internal void Burst(in MechanicBreak broken)
    {
    }

    /// <summary>Moves the fragments; after the updates of each frame.</summary>
    private void TickDebris(float now)
    {
    }

    private void ClearDebris()
    {
    }
}

/// <summary>What broke, and where.</summary>
/// <param name="Surface">The picture that falls into shards; null when only crumbs fly.</param>
/// <param name="Footprint">In cells.</param>
internal readonly record struct MechanicBreak(MechanicSkin? Skin, long EventId, bool Complete, Sprite? Surface, Vector2 Place, GridPos Footprint);
