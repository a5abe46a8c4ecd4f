namespace Tarnvik.Mechanics;

/// <summary>A mechanic that stands on one or more cells of a board.</summary>
public partial class MechanicInstance : Component
{
    public bool IsComplete => false;

    /// <summary>Aimed at through one of its cells only.</summary>
    public bool IsTargetCell(Square cell) => false;
    public bool CanReceivePowerUpAt(Square cell) => false;
}
