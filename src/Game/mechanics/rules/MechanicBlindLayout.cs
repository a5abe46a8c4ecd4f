namespace Tarnvik.Mechanics;

/// <summary>The size of a blind in cells, and the way in which it opens row by row or column by column.</summary>
public readonly record struct MechanicBlindLayout(int Width, int Height, MechanicBlindDirection Direction)
{
    public bool Horizontal => Direction is MechanicBlindDirection.Right or MechanicBlindDirection.Left;
    public int Steps => Horizontal ? Width : Height;

    /// <summary>The cell of the footprint, counted row by row, where the blind is fixed.</summary>
    public int AnchorIndex => Direction switch
    {
        MechanicBlindDirection.Right => Width - 1,
        MechanicBlindDirection.Down => Width * (Height - 1),
        _ => 0,
    };

    /// <summary>The cell of the footprint is free after so many steps.</summary>
    public bool IsReleased(int column, int row, int completedSteps)
    {
        completedSteps = Math.Clamp(completedSteps, 0, Steps);
        return Direction switch
        {
            MechanicBlindDirection.Up => row >= Height - completedSteps,
            MechanicBlindDirection.Down => row < completedSteps,
            MechanicBlindDirection.Right => column < completedSteps,
            _ => column >= Width - completedSteps,
        };
    }
}
