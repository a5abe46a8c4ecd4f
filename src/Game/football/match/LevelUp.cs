namespace Tarnvik.Football;

/// <summary>Tells of a new level of experience, and of the league or the title that comes with it.</summary>
internal static class LevelUp
{
    private const string BeforeKey = "currentValueTajrobe_ghabl_bazi";

    /// <summary>False when there is nothing new.</summary>
    public static bool detect_LevelUP(Stadium stadium)
    {
        var store = World.Current.Store;
        var (before, after) = (Career.LevelOf(store.Int(BeforeKey)), Career.tajrobeLevel);
        if (store.Int(BeforeKey) == Career.currentValueTajrobe) return false;
        store.Set(BeforeKey, Career.currentValueTajrobe);
        store.TrySave();
        if (before >= after) return false;
        // Several matches in a row may have passed several levels.
        bool IsNew(int level) => level > before && level <= after;
        if (FootballLeague.All.LastOrDefault(league => IsNew(league.Level)) is { } opened)
        {
            Tell("Panel_Unlock_lig_jadid", Parts.Icon(opened.Picture, 240), $"{opened.Title} باز شد!").Festive();
        }
        else if (Career.str_tajrobe_laghab.Any(title => IsNew(title.Level)))
        {
            Tell("Panel_tajrobe_laghab_UP", Parts.Icon("crown", 230), $"از امروز تو را «{Career.Title}» صدا میزنند!").Festive();
        }
        else
        {
            Audio.Play("number_rise");
            Tell("Panel_levelUP_reward", Props.LevelStar(after, 240), "هر مسابقه و هر شادی گل تجربهات را بیشتر میکند.");
        }
        return true;

        Dialog Tell(string name, Element picture, string words) => stadium.Open(Dialog.Telling(name, $"سطح {after}", picture, words));
    }
}
