using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Sets the player's progress to the values that customer support has sent. The caller must save.</summary>
public static class set_level_cup_server
{
    private const int MinRestoredStars = 2;

    private static KeyValueStorage Storage => World.Current.Storage;

    public static void set_level_and_cup(int level, int cup)
    {
        var oldLevel = Math.Max(1, Player.HighestLevel);
        // The star chest and the level chest depend on the player's level. If it was raised, store the new level, so that both chests adapt to it.
        foreach (var promotion in (string[])[SandooghSetare.Promotion89, SandooghMarhale.Promotion89])
        {
            if (level > oldLevel) Storage.Set(promotion, level);
            if (level < oldLevel) Storage.DeleteKey(promotion);
        }
        if (level < oldLevel) RemoveProgressAbove(level);
        if (level > oldLevel) StoryChapters.MarkReachedChaptersSeen(level);
        Player.HighestLevel = level;
        Player.CupRound = cup;
        SyncUserProgressFromServer(level);
    }

    /// <summary>Sets the player's step in the ten-step challenge and the progress in this step. All earlier steps count as complete.</summary>
    public static void set_chbig(int step, int value)
    {
        rest_step_chbig();
        Player.TenStepChallengeStep = step;
        if (step >= TenStepChallengeProgress.LastStep) return;
        Storage.Set(TenStepChallengeProgress.GetProgressStorageKey(step), value);
        set_befer_step_chbig(step);
    }

    /// <summary>
    /// Removes the player's stars above a level, and marks later story chapters as unseen. Opened chests still count as opened, so that the player can't get
    /// their gifts twice.
    /// </summary>
    private static void RemoveProgressAbove(int level)
    {
        var map = new StoredMapProgressManager();
        for (var above = level + 1; above <= Main_marhaleHA.MaxValidLevel; above++) map.ClearLevelProgress(above);
        StoryChapters.MarkLaterChaptersUnseen(level);
    }

    private static void SyncUserProgressFromServer(int target)
    {
        if (target < 2)
        {
            Log.Warning("Target level must be greater than 1.");
            return;
        }
        var map = new StoredMapProgressManager();
        using var _ = Storage.BeginBatch();
        for (var level = 1; level <= Math.Min(target, Main_marhaleHA.MaxValidLevel); level++)
        {
            map.SaveLevelStarsCount(level, Math.Max(MinRestoredStars, map.LoadLevelStarsCount(level)));
        }
    }

    private static void rest_step_chbig()
    {
        Player.TenStepChallengeStep = 0;
        for (var step = 1; step < TenStepChallengeProgress.LastStep; step++) Storage.Set(TenStepChallengeProgress.GetProgressStorageKey(step), 0);
    }

    private static void set_befer_step_chbig(int current)
    {
        for (var step = 1; step < current; step++) Storage.Set(TenStepChallengeProgress.GetProgressStorageKey(step), TenStepChallengeProgress.GetGoal(step));
    }
}
