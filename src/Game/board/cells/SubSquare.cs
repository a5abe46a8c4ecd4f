namespace Tarnvik.Board;

/// <summary>A layer of a cell that has no behaviour of its own, such as sugar.</summary>
public sealed class SubSquare : Square;
