namespace Tarnvik.Board;

/// <summary>The kind of a cell, which is that of its top layer.</summary>
public enum SquareTypes
{
    /// <summary>No cell: a hole in the board.</summary>
    NONE,

    /// <summary>A plain cell.</summary>
    EmptySquare,
    SugarSquare, WireBlock, SolidBlock, ThrivingBlock, JellyBlock, SpiralBlock, UndestrBlock, BigBlock, Marshmallow, ChocoSpread,
}
