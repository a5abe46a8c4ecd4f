namespace Tarnvik.Mechanics;

/// <summary>What an accepted hit has changed.</summary>
/// <param name="ProgressBefore">Steps done before it.</param>
/// <param name="ContentsBefore">Contents collected before it.</param>
/// <param name="CoverRemoved">It took the last of the cover off a container.</param>
/// <param name="Piece">The cell of the footprint that lost a piece; -1 for none.</param>
internal readonly record struct MechanicChange(
    MechanicHit Hit, bool Completed, int ProgressBefore, int ContentsBefore, bool CoverRemoved, int Piece);

/// <summary>A picture that leaves for the goal.</summary>
/// <param name="Scale">In the world.</param>
internal readonly record struct MechanicFlight(Sprite Sprite, Vector2 Place, Vector2 Scale);
