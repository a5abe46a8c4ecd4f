namespace Tarnvik.Board;

/// <summary>A layer of a cell that only stands there.</summary>
public sealed class SubSquare : Square;

/// <summary>A layer that spreads over a neighbouring cell at the end of a move in which none of its kind was destroyed.</summary>
public sealed partial class ThrivingBlock : Square;

/// <summary>A pot that makes growing blocks; one of a board's pots acts in each turn.</summary>
public sealed partial class ChocoSpawner : Square;
