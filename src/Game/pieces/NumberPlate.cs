namespace Tarnvik.Pieces;

/// <summary>A number on a piece.</summary>
public sealed class NumberPlate : Component
{
    public int Number { get; set; }
    public Color Color { get; set; } = Color.White;
}
