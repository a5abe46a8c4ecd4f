namespace Tarnvik.Board;

/// <summary>A cell layer that needs no code of its own, for example sugar.</summary>
public sealed class SubSquare : Square;
