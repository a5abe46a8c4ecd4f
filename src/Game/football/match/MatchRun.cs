namespace Tarnvik.Football;

/// <summary>Leads through the kicks of a match.</summary>
/// <param name="hTamrini">A practice: shorter, with lent options, and against a partner who plays no tricks and says nothing.</param>
internal sealed class MatchRun(Stadium stadium, Rival me, Rival rival, bool hTamrini) : Component
{
    /// <summary>From the whistle to the open goal; the other side is already thinking about a trick.</summary>
    private const float LineUpSeconds = 1.2f;

    /// <summary>A special celebration stays on offer a little longer than the ordinary one lasts.</summary>
    private const float CheerOfferSeconds = Celebration.Seconds + 0.8f;

    private readonly OptionOffers offers = new(World.Current.Rules, hTamrini);
    private readonly MatchChat chat = new();

    public ShootOut Score { get; } = new(Stadium.tedad_raand_bazi / 2 - (hTamrini ? 1 : 0));

    public Arena Arena => (Arena)Object;

    /// <summary>Experience that celebrations have earned.</summary>
    public int tajrobe_result_game { get; private set; }

    /// <summary>Gems that the player has paid for it.</summary>
    public int Entry { get; init; }

    /// <summary>Heard at the last kick.</summary>
    public Action<MatchRun>? Decided { private get; init; }

    /// <summary>Heard when the stadium has calmed down.</summary>
    public required Action<MatchRun> Ended { private get; init; }

    public void Begin() =>
        stadium.Show(new Arena(stadium, me.Team, rival.Team, questionAt: (360, 778)) { Components = [this] }, Arena.Sheets);

    protected override void OnStart() => Run(Play());

    private IEnumerator Play()
    {
        var board = new Scoreboard(me, rival, Score);
        Arena.Hud.With(board, chat);
        Arena.AllowPause(668, 326, CostOfLeaving);
        while (!Score.bazi_is_end)
        {
            var ours = Score.IsOurTurn;
            yield return Kick(ours);
            Score.Count(Arena.Shot.IsGoal);
            if (Score.bazi_is_end) Decide();
            board.Refresh();
            if (!hTamrini) chat.Hear(Arena.Shot.End, isOpponents: !ours);
            yield return Wait.Seconds(0.8f);
            yield return !Arena.Shot.IsGoal ? Wait.Seconds(0.6f) : ours ? Rejoice() : Endure();
            if (!ours && !Score.bazi_is_end) Arena.Notices.show_raand_finish_recive($"دور {Score.Theirs.Count} تمام شد");
        }
        yield return show_end_game_panel();
    }

    private string CostOfLeaving =>
        hTamrini ? "هر وقت خواستی تمرین را ادامه بده."
        : Entry > 0 ? "اگر بروی، مسابقه و ورودی آن از دست میرود."
        : "اگر بروی، این مسابقه از دست میرود.";

    private void Decide()
    {
        Arena.ForbidPause();
        Decided?.Invoke(this);
    }

    private IEnumerator Kick(bool ours)
    {
        Arena.LineUp(ours);
        Arena.Notices.Shout(ours ? "نوبت تو" : "نوبت حریف", isGood: false, 0.7f);
        // The first kick is the player's own: they see how it goes before anybody plays a trick on them.
        var opponent = hTamrini || ours && Score.Ours.Count == 0 ? null : Run(FakeOpponent.farayand_hQevi(Arena));
        if (ours) OfferHelp();
        else Offer(offers.instanstiate_panel_defaei(), PlayTrick);
        yield return Wait.Seconds(LineUpSeconds);
        Audio.Play("whistle", Strength.Soft);
        yield return Arena.timer_shoot();
        Stop(opponent);
        yield return Arena.Kick();
    }

    private void OfferHelp()
    {
        Arena.Flourish(offers);
        var offered = Offer(offers.instanstiate_panel_hamlei(), Arena.Flags.active_option);
        if (offers.instanstiate_panel_hamlei2_ha()) Arena.Flags.active_option(MatchOption.FireBall);
        else if (Locker.Owns(MatchOption.FireBall) && !hTamrini) Offer(MatchOption.FireBall, Arena.Flags.active_option, second: offered);
    }

    private void PlayTrick(int id)
    {
        offers.NoteUse(id);
        Arena.Flags.active_option(id);
    }

    private bool Offer(int? option, Action<int> use, bool second = false)
    {
        if (option is not { } id) return false;
        var button = new OptionButton(MatchOption.Of(id), second ? 108 : 144, lent: hTamrini, () => use(id));
        Arena.Offers.Add(button.At(second ? 636 : 600, second ? 820 : 1000).Popping(0.3f));
        return true;
    }

    private IEnumerator Rejoice()
    {
        Arena.Flags.all_option_false();
        Arena.Flags.Cheer = offers.OrdinaryCheer();
        tajrobe_result_game++;
        Arena.Celebrate(me.Player);
        if (Offer(offers.instanstiate_panel_shodi(), use_shodi_option)) yield return Wait.Seconds(CheerOfferSeconds);
        yield return Wait.Until(() => !Arena.IsCelebrating);
    }

    private void use_shodi_option(int id)
    {
        Arena.Flags.Cheer = (Cheer)id;
        tajrobe_result_game += 2;
        Arena.Celebrate(me.Player);
    }

    /// <summary>The other side's ordinary joy is short; only a special celebration is shown.</summary>
    private IEnumerator Endure()
    {
        var isSpecial = Arena.Flags.Cheer >= Cheer.total_shodi_setare;
        if (isSpecial)
        {
            Arena.Notices.show_shadi_recive(MatchOption.Of((int)Arena.Flags.Cheer));
            Arena.Celebrate(rival.Player);
        }
        yield return Wait.Seconds(isSpecial ? Celebration.Seconds : 0.6f);
    }

    private IEnumerator show_end_game_panel()
    {
        Arena.ClearOffers();
        Arena.Flags.all_option_false();
        Audio.Play("whistle");
        Arena.Notices.Shout("پایان بازی", Score.bordi, 1.6f);
        yield return Wait.Seconds(2);
        Arena.Notices.Shout(Score.IsDrawn ? "مساوی!" : Score.bordi ? "بردی!" : "حریف برد", Score.bordi, 2.6f);
        Arena.Celebrate(Score.bordi || Score.IsDrawn ? me.Player : rival.Player);
        yield return Wait.Seconds(3);
        Curtain.Behind(() => Ended(this));
    }
}
