namespace Tarnvik.Mechanics;

/// <summary>The size of a roller blind in cells, and the direction in which it opens. Each hit opens one row or one column.</summary>
public readonly record struct MechanicBlindLayout(int Width, int Height, MechanicBlindDirection Direction)
{
    public bool Horizontal => Direction is MechanicBlindDirection.Right or MechanicBlindDirection.Left;
    public int Steps => Horizontal ? Width : Height;

    /// <summary>The index of the cell at which the roller blind is attached. The blind's cells are counted row by row.</summary>
    public int AnchorIndex => Direction switch
    {
        MechanicBlindDirection.Right => Width - 1,
        MechanicBlindDirection.Down => Width * (Height - 1),
        _ => 0,
    };

    /// <summary>Returns whether the blind has uncovered this cell after the given number of hits.</summary>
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
