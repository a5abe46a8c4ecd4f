using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Puts the player where the server says they are. The caller saves.</summary>
public static class set_level_cup_server
{
    private const int MinRestoredStars = 2;

    private static KeyValueStorage Store => World.Current.Store;

    public static void set_level_and_cup(int level, int cup)
    {
        var oldLevel = Math.Max(1, Player.HighestLevel);
        // The chests skip what lies below a level that was not played up to.
        foreach (var promotion in (string[])[SandooghSetare.Promotion89, SandooghMarhale.Promotion89])
        {
            if (level > oldLevel) Store.Set(promotion, level);
            if (level < oldLevel) Store.DeleteKey(promotion);
        }
        if (level < oldLevel) RemoveProgressAbove(level);
        Player.HighestLevel = level;
        Player.CupRound = cup;
        SyncUserProgressFromServer(level);
    }

    /// <summary>The steps before this one count as complete.</summary>
    public static void set_chbig(int step, int value)
    {
        rest_step_chbig();
        Player.TenStepChallengeStep = step;
        if (step >= TenStepChallengeProgress.LastStep) return;
        Store.Set(TenStepChallengeProgress.GetProgressKey(step), value);
        set_befer_step_chbig(step);
    }

    /// <summary>The map goes by the stars, and the story keeps its own count. The chests stay: what they have given is not given twice.</summary>
    private static void RemoveProgressAbove(int level)
    {
        var map = new StoredMapProgressManager();
        for (var above = level + 1; above <= Main_marhaleHA.MaxValidLevel; above++) map.ClearLevelProgress(above);
        StoryChapters.RevertStoryToLevel(level);
    }

    private static void SyncUserProgressFromServer(int target)
    {
        if (target < 2)
        {
            Log.Warning("Target level must be greater than 1.");
            return;
        }
        var map = new StoredMapProgressManager();
        using var _ = Store.BeginBatch();
        for (var level = 1; level <= Math.Min(target, Main_marhaleHA.MaxValidLevel); level++)
        {
            map.SaveLevelStarsCount(level, Math.Max(MinRestoredStars, map.LoadLevelStarsCount(level)));
        }
    }

    private static void rest_step_chbig()
    {
        Player.TenStepChallengeStep = 0;
        for (var step = 1; step < TenStepChallengeProgress.LastStep; step++) Store.Set(TenStepChallengeProgress.GetProgressKey(step), 0);
    }

    private static void set_befer_step_chbig(int current)
    {
        for (var step = 1; step < current; step++) Store.Set(TenStepChallengeProgress.GetProgressKey(step), TenStepChallengeProgress.GetGoal(step));
    }
}
