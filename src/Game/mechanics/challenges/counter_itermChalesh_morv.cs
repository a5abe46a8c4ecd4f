using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Counts, one by one, what the cells of a level yield for the challenges.</summary>
public static class counter_itermChalesh_morv
{
    /// <summary>A layer of sugar has melted.</summary>
    public static void SugarSquar(LevelManager manager) => manager.chaleshRuzane_SugarSquare++;

    /// <summary>A cell has become jelly. What lay there from the start counts for nothing.</summary>
    public static void jelly(LevelManager manager)
    {
        manager.chaleshRuzane_jelly++;
        manager.chaleshBig_jelly++;
    }
}
