namespace Tarnvik.Board;

/// <summary>A layer of a cell that only stands there.</summary>
public sealed class SubSquare : Square;
