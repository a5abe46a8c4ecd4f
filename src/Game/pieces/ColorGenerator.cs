using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Chooses random colours for pieces. If possible, the colour doesn't complete a match in the piece's cell.</summary>
public sealed class ColorGenerator : IColorGenerator
{
    public int GenColor(Square? cell)
    {
        var colorCount = Math.Max(LevelManager.THIS.levelData?.colorLimit ?? 1, 1);
        var colorsWithoutMatch = 0u;
        for (var color = 0; color < colorCount; color++)
        {
            if ((cell?.GetMatchColorAround(color) ?? 0) <= 1) colorsWithoutMatch |= 1u << color;
        }
        var possibleColors = colorsWithoutMatch != 0 ? colorsWithoutMatch : (1u << colorCount) - 1;
        for (var colorsToSkip = World.Current.GameplayRandom.NextInRange(0, BitOperations.PopCount(possibleColors)); colorsToSkip > 0; colorsToSkip--)
            possibleColors &= possibleColors - 1;
        return BitOperations.TrailingZeroCount(possibleColors);
    }
}
