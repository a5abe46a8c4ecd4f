using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Draws colours that don't complete a line at once, as long as there is one.</summary>
public sealed class ColorGenerator : IColorGenerator
{
    public int GenColor(Square? cell)
    {
        var limit = Math.Max(LevelManager.THIS.levelData?.colorLimit ?? 1, 1);
        var quiet = 0u;
        for (var color = 0; color < limit; color++)
        {
            if ((cell?.GetMatchColorAround(color) ?? 0) <= 1) quiet |= 1u << color;
        }
        var choice = quiet != 0 ? quiet : (1u << limit) - 1;
        for (var skip = World.Current.GameRandom.Range(0, BitOperations.PopCount(choice)); skip > 0; skip--) choice &= choice - 1;
        return BitOperations.TrailingZeroCount(choice);
    }
}
