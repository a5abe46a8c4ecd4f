using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>Draws colours that don't complete a line at once, as long as there is one.</summary>
public sealed class ColorGenerator : IColorGenerator
{
    public int GenColor(Square? cell, int avoid = -1)
    {
        var limit = Math.Max(LevelManager.THIS.levelData?.colorLimit ?? 1, 1);
        var quiet = Bits(limit, color => (cell?.GetMatchColorAround(color) ?? 0) <= 1);
        var wanted = avoid < 0 ? Bits(limit, static _ => true) : Bits(limit, color => color != avoid);
        var choice = (quiet & wanted) != 0 ? quiet & wanted : quiet != 0 ? quiet : wanted;
        if (choice == 0) return 0;
        for (var skip = World.Current.Rules.Range(0, BitOperations.PopCount(choice)); skip > 0; skip--) choice &= choice - 1;
        return BitOperations.TrailingZeroCount(choice);
    }

    private static uint Bits(int limit, Func<int, bool> holds)
    {
        var bits = 0u;
        for (var color = 0; color < limit; color++)
        {
            if (holds(color)) bits |= 1u << color;
        }
        return bits;
    }
}
