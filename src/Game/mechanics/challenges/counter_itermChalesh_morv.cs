using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Counts removed sugar and new jelly in a level, for the daily challenge and the ten-step challenge.</summary>
public static class counter_itermChalesh_morv
{
    /// <summary>Counts a layer of sugar that was removed from a cell.</summary>
    public static void SugarSquar(LevelManager manager) => manager.chaleshRuzane_SugarSquare++;

    /// <summary>Counts a cell that was covered with jelly during play. Jelly from the start of the level doesn't count.</summary>
    public static void jelly(LevelManager manager)
    {
        manager.chaleshRuzane_jelly++;
        manager.chaleshBig_jelly++;
    }
}
