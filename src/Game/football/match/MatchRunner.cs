namespace Tarnvik.Football;

/// <summary>Leads through the kicks of a match.</summary>
/// <param name="hTamrini">A practice: shorter, with lent options, and against a partner who plays no tricks and says nothing.</param>
internal sealed class MatchRunner(StadiumScene stadium, MatchSide me, MatchSide rival, bool hTamrini) : Component
{
    /// <summary>From the whistle to the open goal; the other side is already thinking about a trick.</summary>
    private const float LineUpSeconds = 1.2f;

    /// <summary>A special celebration stays on offer a little longer than the ordinary one lasts.</summary>
    private const float CheerOfferSeconds = Celebration.DurationSeconds + 0.8f;

    private readonly OptionOffers optionOffers = new(World.Current.GameRandom, hTamrini);
    private readonly MatchChat chat = new();

    public MatchScore Score { get; } = new(StadiumScene.tedad_raand_bazi / 2 - (hTamrini ? 1 : 0));

    public ArenaScreen Arena => (ArenaScreen)Object;

    /// <summary>Experience that celebrations have earned.</summary>
    public int tajrobe_result_game { get; private set; }

    /// <summary>Gems that the player has paid for it.</summary>
    public int PaidEntryFee { get; init; }

    /// <summary>Heard at the last kick.</summary>
    public Action<MatchRunner>? OnDecided { private get; init; }

    /// <summary>Heard when the stadium has calmed down.</summary>
    public required Action<MatchRunner> OnEnded { private get; init; }

    public void Begin() =>
        stadium.Show(new ArenaScreen(stadium, me.Team, rival.Team, questionAt: (360, 778)) { Components = [this] }, ArenaScreen.RequiredSheets);

    protected override void OnStart() => RunCoroutine(Play());

    private IEnumerator Play()
    {
        var board = new Scoreboard(me, rival, Score);
        Arena.Hud.With(board, chat);
        Arena.AddPauseButton(668, 326, LeaveWarning);
        while (!Score.bazi_is_end)
        {
            var ours = Score.IsOurTurn;
            yield return Kick(ours);
            Score.AddKick(Arena.LastShot.IsGoal);
            if (Score.bazi_is_end) HandleMatchDecided();
            board.Refresh();
            if (!hTamrini) chat.AnswerShot(Arena.LastShot.Result, isOpponents: !ours);
            yield return Wait.Seconds(0.8f);
            yield return !Arena.LastShot.IsGoal ? Wait.Seconds(0.6f) : ours ? CelebrateGoal() : ShowOpponentCelebration();
            if (!ours && !Score.bazi_is_end) Arena.Notices.show_raand_finish_recive($"دور {Score.TheirKicks.Count} تمام شد");
        }
        yield return show_end_game_panel();
    }

    private string LeaveWarning =>
        hTamrini ? "هر وقت خواستی تمرین را ادامه بده."
        : PaidEntryFee > 0 ? "اگر بروی، مسابقه و ورودی آن از دست میرود."
        : "اگر بروی، این مسابقه از دست میرود.";

    private void HandleMatchDecided()
    {
        Arena.RemovePauseButton();
        OnDecided?.Invoke(this);
    }

    private IEnumerator Kick(bool ours)
    {
        Arena.LineUp(ours);
        Arena.Notices.ShowLargeText(ours ? "نوبت تو" : "نوبت حریف", isGood: false, 0.7f);
        // The first kick is the player's own: they see how it goes before anybody plays a trick on them.
        var opponent = hTamrini || ours && Score.OurKicks.Count == 0 ? null : RunCoroutine(FakeOpponent.farayand_hQevi(Arena));
        if (ours) OfferAids();
        else OfferOption(optionOffers.instanstiate_panel_defaei(), PlayTrick);
        yield return Wait.Seconds(LineUpSeconds);
        Audio.Play("whistle", SoundLevel.Soft);
        yield return Arena.timer_shoot();
        Stop(opponent);
        yield return Arena.Kick();
    }

    private void OfferAids()
    {
        Arena.ApplyCosmeticCards(optionOffers);
        var offered = OfferOption(optionOffers.instanstiate_panel_hamlei(), Arena.ActiveOptions.active_option);
        if (optionOffers.instanstiate_panel_hamlei2_ha()) Arena.ActiveOptions.active_option(OptionCard.FireBallId);
        else if (CardCollection.Owns(OptionCard.FireBallId) && !hTamrini) OfferOption(OptionCard.FireBallId, Arena.ActiveOptions.active_option, second: offered);
    }

    private void PlayTrick(int id)
    {
        optionOffers.MarkUsed(id);
        Arena.ActiveOptions.active_option(id);
    }

    private bool OfferOption(int? option, Action<int> use, bool second = false)
    {
        if (option is not { } id) return false;
        var button = new OptionButton(OptionCard.Of(id), second ? 108 : 144, lent: hTamrini, () => use(id));
        Arena.OptionButtons.Add(button.At(second ? 636 : 600, second ? 820 : 1000).PopIn(0.3f));
        return true;
    }

    private IEnumerator CelebrateGoal()
    {
        Arena.ActiveOptions.all_option_false();
        Arena.ActiveOptions.Cheer = optionOffers.PickOrdinaryCheer();
        tajrobe_result_game++;
        Arena.Celebrate(me.Player);
        if (OfferOption(optionOffers.instanstiate_panel_shodi(), use_shodi_option)) yield return Wait.Seconds(CheerOfferSeconds);
        yield return Wait.Until(() => !Arena.IsCelebrating);
    }

    private void use_shodi_option(int id)
    {
        Arena.ActiveOptions.Cheer = (Cheer)id;
        tajrobe_result_game += 2;
        Arena.Celebrate(me.Player);
    }

    /// <summary>The other side's ordinary joy is short; only a special celebration is shown.</summary>
    private IEnumerator ShowOpponentCelebration()
    {
        var isSpecial = Arena.ActiveOptions.Cheer >= Cheer.total_shodi_setare;
        if (isSpecial)
        {
            Arena.Notices.show_shadi_recive(OptionCard.Of((int)Arena.ActiveOptions.Cheer));
            Arena.Celebrate(rival.Player);
        }
        yield return Wait.Seconds(isSpecial ? Celebration.DurationSeconds : 0.6f);
    }

    private IEnumerator show_end_game_panel()
    {
        Arena.RemoveOptionButtons();
        Arena.ActiveOptions.all_option_false();
        Audio.Play("whistle");
        Arena.Notices.ShowLargeText("پایان بازی", Score.bordi, 1.6f);
        yield return Wait.Seconds(2);
        Arena.Notices.ShowLargeText(Score.IsDraw ? "مساوی!" : Score.bordi ? "بردی!" : "حریف برد", Score.bordi, 2.6f);
        Arena.Celebrate(Score.bordi || Score.IsDraw ? me.Player : rival.Player);
        yield return Wait.Seconds(3);
        SceneTransition.RunWhenCovered(() => OnEnded(this));
    }
}
