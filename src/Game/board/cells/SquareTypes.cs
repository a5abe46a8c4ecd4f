namespace Tarnvik.Board;

/// <summary>The type of a cell, which is the type of its top layer.</summary>
public enum SquareTypes
{
    /// <summary>A hole in the board.</summary>
    NONE,

    /// <summary>A cell without layers.</summary>
    EmptySquare,
    SugarSquare, WireBlock, SolidBlock, ThrivingBlock, JellyBlock, SpiralBlock, UndestrBlock, BigBlock, Marshmallow, ChocoSpread,
}
