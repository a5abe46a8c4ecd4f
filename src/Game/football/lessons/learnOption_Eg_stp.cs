using Tarnvik.MainPage;

namespace Tarnvik.Football;

/// <summary>The lessons inside a level: the player's three aids, the other side's tricks, and celebrations as presents.</summary>
internal sealed class learnOption_Eg_stp(StadiumScene stadium, ArenaScreen arena, LevelTally tally) : Component
{
    private const float LessonDelaySeconds = 2;

    private static readonly Dictionary<string, int> optionsByLesson = new()
    {
        ["Amoozesh_separ"] = OptionCard.PlainShieldId,
        ["Amoozesh_Separ_ghodrati1"] = OptionCard.StrongShieldId,
        ["Amoozesh_darvazeban_hang"] = OptionCard.FrozenKeeperId,
        ["faAlShodan_Ball_atashi"] = OptionCard.FireBallId,
        ["faAlShodan_doodza"] = OptionCard.SmokeId,
        ["faAlShodan_roghan"] = OptionCard.OilId,
        ["faAlShodan_enfejari"] = OptionCard.CrackerId,
        ["faAlShodan_layser"] = OptionCard.LaserId,
        ["faAlShodan_chizkhorkardan"] = OptionCard.DizzyPlayerId,
        ["faAlShodan_kalagh"] = OptionCard.BirdId,
        ["faAlShodan_ghat_bargh"] = OptionCard.PowerCutId,
        ["faAlShodan_bazikon_tavahomi"] = OptionCard.PhantomsId,
        ["faAlShodan_kafsh_tala"] = (int)Cheer.total_shodi_setare,
        ["faAlShodan_gun"] = (int)Cheer.total_shodi_gun,
        ["faAlShodan_gitar"] = (int)Cheer.total_shodi_gitar,
        ["faAlShodan_shal"] = (int)Cheer.total_shodi_clubC,
        ["faAlShodan_jet"] = (int)Cheer.total_shadi_jet,
    };

    private Cheer? grantedCheer;
    private bool hasCheckedLastRound;

    protected override void OnEnabled()
    {
        stadium.Lessons.RegisterHandler(this, Engage_mgr.FirstRound, learnOption_Engage);
        stadium.Lessons.RegisterHandler(this, Engage_mgr.LastRound, learnOption_Engage);
    }

    /// <summary>At the start of a round: holds it back for the lesson that is due, if there is one.</summary>
    public IEnumerator Engage_marhaleii_mgr()
    {
        var level = tally.Plan.Level;
        var isLast = tally.lastRoundMarhale && !hasCheckedLastRound;
        hasCheckedLastRound |= isLast;
        var step = isLast && stadium.Lessons.IsLessonDue(level, Engage_mgr.LastRound) ? Engage_mgr.LastRound : Engage_mgr.FirstRound;
        if (step == Engage_mgr.FirstRound && tally.Shots > 0 || !stadium.Lessons.IsLessonDue(level, step)) yield break;
        arena.stop_timeMarhale = true;
        arena.OptionButtons.Touchable = false;
        yield return Wait.Seconds(LessonDelaySeconds);
        arena.OptionButtons.Touchable = true;
        stadium.Lessons.cal_Eg_stp_va_event(level, step);
        yield return Wait.Until(() => !stadium.Spotlight.IsShown);
        arena.stop_timeMarhale = false;
    }

    /// <summary>For the goal that wins the level: the celebration that was granted, else one of the six ordinary ones.</summary>
    public Cheer instanstiate_shodi_marhalei() => grantedCheer ?? Cheer.total_shodi_victory1 + World.Current.CosmeticRandom.Range(0, 6);

    private void learnOption_Engage(string name)
    {
        if (!optionsByLesson.TryGetValue(name, out var id)) return;
        var option = OptionCard.Of(id);
        if (option.Kind == OptionKind.Cheer) grantedCheer = (Cheer)id;
        else if (id == OptionCard.FireBallId) arena.ActiveOptions.active_option(id);
        else if (option.Kind == OptionKind.Aid) ExplainControl("Panel_Amoozesh_btn_option", LendOption(option), $"{option.Description}\nاین یکی مهمان من!");
        else
        {
            arena.ApplyOpponentOption(id);
            ExplainControl("Panel_Amoozesh_defaei_faAl_shod", arena.Notices.CurrentNotice!, $"{option.Name}: {option.Description}\nسپر جلوی آن را میگیرد.");
        }
    }

    /// <summary>Puts a button that costs nothing in the place of the option's own.</summary>
    private OptionButton LendOption(OptionCard option)
    {
        var own = arena.OptionButtons.Children.Cast<Element>().First(button => button.Name.EndsWith($"_{option.Id}", StringComparison.Ordinal));
        var lent = new OptionButton(option, own.Width, lent: true, () => arena.ActiveOptions.active_option(option.Id)).At(own.Offset.X, own.Offset.Y);
        own.Destroy();
        arena.OptionButtons.Add(lent);
        return lent;
    }

    private void ExplainControl(string name, Element control, string words) =>
        stadium.Spotlight.Show(name, control, words, "fb_coach_talk", holds: true);
}
