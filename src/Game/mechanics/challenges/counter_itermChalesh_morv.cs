using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Counts removed sugar and new jelly in a level, for the daily challenge and the ten-step challenge.</summary>
public static class counter_itermChalesh_morv
{
    /// <summary>Called when a layer of sugar was removed from a cell.</summary>
    public static void SugarSquar(LevelManager manager) => manager.chaleshRuzane_SugarSquare++;

    /// <summary>Called when a cell was covered with jelly during play. Jelly that is there from the start doesn't count.</summary>
    public static void jelly(LevelManager manager)
    {
        manager.chaleshRuzane_jelly++;
        manager.chaleshBig_jelly++;
    }
}
