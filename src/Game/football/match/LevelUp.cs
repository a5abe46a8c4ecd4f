namespace Tarnvik.Football;

/// <summary>Tells of a new level of experience, and of the league or the title that comes with it.</summary>
internal static class LevelUp
{
    private const string LastShownExperienceKey = "currentValueTajrobe_ghabl_bazi";

    /// <summary>False when there is nothing new.</summary>
    public static bool detect_LevelUP(StadiumScene stadium)
    {
        var store = World.Current.Store;
        var (before, after) = (FootballCareer.LevelOf(store.Int(LastShownExperienceKey)), FootballCareer.tajrobeLevel);
        if (store.Int(LastShownExperienceKey) == FootballCareer.currentValueTajrobe) return false;
        store.Set(LastShownExperienceKey, FootballCareer.currentValueTajrobe);
        store.TrySave();
        if (before >= after) return false;
        // Several matches in a row may have passed several levels.
        bool IsNew(int level) => level > before && level <= after;
        if (FootballLeague.All.LastOrDefault(league => IsNew(league.UnlockLevel)) is { } opened)
        {
            Tell("Panel_Unlock_lig_jadid", UiParts.Icon(opened.SpriteName, 240), $"{opened.Title} باز شد!").WithConfetti();
        }
        else if (FootballCareer.str_tajrobe_laghab.Any(title => IsNew(title.Level)))
        {
            Tell("Panel_tajrobe_laghab_UP", UiParts.Icon("crown", 230), $"از امروز تو را «{FootballCareer.Title}» صدا میزنند!").WithConfetti();
        }
        else
        {
            Audio.Play("number_rise");
            Tell("Panel_levelUP_reward", FootballUi.LevelStar(after, 240), "هر مسابقه و هر شادی گل تجربهات را بیشتر میکند.");
        }
        return true;

        Dialog Tell(string name, Element picture, string words) => stadium.Open(Dialog.CreateMessage(name, $"سطح {after}", picture, words));
    }
}
