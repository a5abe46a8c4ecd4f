using Tarnvik.LevelUi;
using Tarnvik.Progression;

namespace Tarnvik.Account;

/// <summary>Puts the player where the server says they are. The caller saves.</summary>
public static class set_level_cup_server
{
    private const int RestoredStars = 2;

    private static Store Store => World.Current.Store;

    public static void set_level_and_cup(int level, int cup)
    {
        var before = Math.Max(1, Player.HighestLevel);
        // The chests skip what lies below a level that was not played up to.
        foreach (var promotion in (string[])[SandooghSetare.Promotion89, SandooghMarhale.Promotion89])
        {
            if (level > before) Store.Set(promotion, level);
            if (level < before) Store.Delete(promotion);
        }
        if (level < before) GoBackTo(level);
        Player.HighestLevel = level;
        Player.CupStep = cup;
        SyncUserProgressFromServer(level);
    }

    /// <summary>The steps before this one count as complete.</summary>
    public static void set_chbig(int step, int value)
    {
        rest_step_chbig();
        Player.ChallengeStep = step;
        if (step >= StepBook.Top) return;
        Store.Set(StepBook.ValueKey(step), value);
        set_befer_step_chbig(step);
    }

    /// <summary>The map goes by the stars, and the story keeps its own count. The chests stay: what they have given is not given twice.</summary>
    private static void GoBackTo(int level)
    {
        var map = new StoredMapProgressManager();
        for (var above = level + 1; above <= Main_marhaleHA.Highest; above++) map.ClearLevelProgress(above);
        Chapters.GoBackTo(level);
    }

    private static void SyncUserProgressFromServer(int target)
    {
        if (target < 2)
        {
            Log.Warning("Target level must be greater than 1.");
            return;
        }
        var map = new StoredMapProgressManager();
        using var _ = Store.Batch();
        for (var level = 1; level <= Math.Min(target, Main_marhaleHA.Highest); level++)
        {
            map.SaveLevelStarsCount(level, Math.Max(RestoredStars, map.LoadLevelStarsCount(level)));
        }
    }

    private static void rest_step_chbig()
    {
        Player.ChallengeStep = 0;
        for (var step = 1; step < StepBook.Top; step++) Store.Set(StepBook.ValueKey(step), 0);
    }

    private static void set_befer_step_chbig(int current)
    {
        for (var step = 1; step < current; step++) Store.Set(StepBook.ValueKey(step), StepBook.Goal(step));
    }
}
