using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The lessons inside a level: the player's three aids, the other side's tricks, and celebrations as presents.</summary>
internal sealed class learnOption_Eg_stp(Stadium stadium, Arena arena, LevelTally tally) : Component
{
    private const float Delay = 2;

    private static readonly Dictionary<string, int> options = new()
    {
        ["Amoozesh_separ"] = MatchOption.Separ_sade1,
        ["Amoozesh_Separ_ghodrati1"] = MatchOption.Separ_ghodrati1,
        ["Amoozesh_darvazeban_hang"] = MatchOption.darvazeban_hang,
        ["faAlShodan_Ball_atashi"] = MatchOption.FireBall,
        ["faAlShodan_doodza"] = MatchOption.Smoke,
        ["faAlShodan_roghan"] = MatchOption.Oil,
        ["faAlShodan_enfejari"] = MatchOption.Cracker,
        ["faAlShodan_layser"] = MatchOption.Laser,
        ["faAlShodan_chizkhorkardan"] = MatchOption.DizzyPlayer,
        ["faAlShodan_kalagh"] = MatchOption.Bird,
        ["faAlShodan_ghat_bargh"] = MatchOption.PowerCut,
        ["faAlShodan_bazikon_tavahomi"] = MatchOption.Phantoms,
        ["faAlShodan_kafsh_tala"] = (int)Cheer.total_shodi_setare,
        ["faAlShodan_gun"] = (int)Cheer.total_shodi_gun,
        ["faAlShodan_gitar"] = (int)Cheer.total_shodi_gitar,
        ["faAlShodan_shal"] = (int)Cheer.total_shodi_clubC,
        ["faAlShodan_jet"] = (int)Cheer.total_shadi_jet,
    };

    private Cheer? granted;
    private bool hasAskedForLast;

    protected override void OnEnabled()
    {
        stadium.Lessons.Teaches(this, Engage_mgr.FirstRound, learnOption_Engage);
        stadium.Lessons.Teaches(this, Engage_mgr.LastRound, learnOption_Engage);
    }

    /// <summary>At the start of a round: holds it back for the lesson that is due, if there is one.</summary>
    public IEnumerator Engage_marhaleii_mgr()
    {
        var level = tally.Plan.Level;
        var isLast = tally.lastRoundMarhale && !hasAskedForLast;
        hasAskedForLast |= isLast;
        var step = isLast && stadium.Lessons.Awaits(level, Engage_mgr.LastRound) ? Engage_mgr.LastRound : Engage_mgr.FirstRound;
        if (step == Engage_mgr.FirstRound && tally.Shots > 0 || !stadium.Lessons.Awaits(level, step)) yield break;
        arena.stop_timeMarhale = true;
        arena.Offers.Touchable = false;
        yield return Wait.Seconds(Delay);
        arena.Offers.Touchable = true;
        stadium.Lessons.cal_Eg_stp_va_event(level, step);
        yield return Wait.Until(() => !stadium.Spotlight.IsShown);
        arena.stop_timeMarhale = false;
    }

    /// <summary>For the goal that wins the level: the celebration that was granted, else one of the six ordinary ones.</summary>
    public Cheer instanstiate_shodi_marhalei() => granted ?? Cheer.total_shodi_victory1 + World.Current.Decoration.Range(0, 6);

    private void learnOption_Engage(string name)
    {
        if (!options.TryGetValue(name, out var id)) return;
        var option = MatchOption.Of(id);
        if (option.Kind == OptionKind.Cheer) granted = (Cheer)id;
        else if (id == MatchOption.FireBall) arena.Flags.active_option(id);
        else if (option.Kind == OptionKind.Aid) Teach("Panel_Amoozesh_btn_option", Lend(option), $"{option.Tells}\nاین یکی مهمان من!");
        else
        {
            arena.Suffer(id);
            Teach("Panel_Amoozesh_defaei_faAl_shod", arena.Notices.Plate!, $"{option.Name}: {option.Tells}\nسپر جلوی آن را میگیرد.");
        }
    }

    /// <summary>Puts a button that costs nothing in the place of the option's own.</summary>
    private OptionButton Lend(MatchOption option)
    {
        var own = arena.Offers.Children.Cast<Element>().First(button => button.Name.EndsWith($"_{option.Id}", StringComparison.Ordinal));
        var lent = new OptionButton(option, own.Width, lent: true, () => arena.Flags.active_option(option.Id)).At(own.Offset.X, own.Offset.Y);
        own.Destroy();
        arena.Offers.Add(lent);
        return lent;
    }

    private void Teach(string name, Element control, string words) =>
        stadium.Spotlight.Show(name, control, words, "fb_coach_talk", holds: true);
}
