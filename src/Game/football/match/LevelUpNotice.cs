namespace Tarnvik.Football;

/// <summary>Shows the player's new experience level in the football game, and the league or title that it unlocks.</summary>
internal static class LevelUpNotice
{
    private const string LastShownExperienceKey = "currentValueTajrobe_ghabl_bazi";

    /// <summary>If the player has reached a new level, opens a window and returns true.</summary>
    public static bool detect_LevelUP(StadiumScene stadium)
    {
        var storage = World.Current.Storage;
        var (previousLevel, newLevel) = (FootballCareer.CalculateLevel(storage.GetInt(LastShownExperienceKey)), FootballCareer.tajrobeLevel);
        if (storage.GetInt(LastShownExperienceKey) == FootballCareer.currentValueTajrobe) return false;
        storage.Set(LastShownExperienceKey, FootballCareer.currentValueTajrobe);
        storage.TrySave();
        if (previousLevel >= newLevel) return false;
        // Check all levels since the last notice, because the player may have gained several at once.
        bool IsNew(int level) => level > previousLevel && level <= newLevel;
        if (FootballLeague.All.LastOrDefault(league => IsNew(league.UnlockLevel)) is { } openedLeague)
        {
            ShowNotice("Panel_Unlock_lig_jadid", UiFactory.CreateIcon(openedLeague.SpriteName, 240), $"{openedLeague.Title} باز شد!").AddConfetti();
        }
        else if (FootballCareer.str_tajrobe_laghab.Any(title => IsNew(title.Level)))
        {
            ShowNotice("Panel_tajrobe_laghab_UP", UiFactory.CreateIcon("crown", 230), $"از امروز تو را «{FootballCareer.Title}» صدا میزنند!").AddConfetti();
        }
        else
        {
            Audio.Play("number_rise");
            ShowNotice("Panel_levelUP_reward", FootballUi.CreateLevelStar(newLevel, 240), "هر مسابقه و هر شادی گل تجربهات را بیشتر میکند.");
        }
        return true;

        Dialog ShowNotice(string name, Element image, string text) => stadium.Open(Dialog.CreateMessageDialog(name, $"سطح {newLevel}", image, text));
    }
}
