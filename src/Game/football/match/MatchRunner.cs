namespace Tarnvik.Football;

/// <summary>Runs a football match from the first kick to the result.</summary>
/// <param name="hTamrini">True for a practice match, which is shorter. The player can use cards without owning them, and the opponent plays no cards.</param>
internal sealed class MatchRunner(StadiumScene stadium, MatchSide playerSide, MatchSide opponentSide, bool hTamrini) : Component
{
    /// <summary>The time before each kick in which the player can't choose a zone of the goal yet.</summary>
    private const float KickPreparationSeconds = 1.2f;

    /// <summary>The time after a goal in which the player can choose a special celebration instead of the ordinary one.</summary>
    private const float CelebrationChoiceSeconds = GoalCelebration.DurationSeconds + 0.8f;

    private readonly FootballCardSelector cardSelector = new(World.Current.GameplayRandom, hTamrini);
    private readonly MatchChat chat = new();

    public MatchScore Score { get; } = new(StadiumScene.tedad_raand_bazi / 2 - (hTamrini ? 1 : 0));

    public ShootoutScreen Shootout => (ShootoutScreen)Object;

    /// <summary>The experience points for celebrating goals in this match: 1 for each goal, and 2 more for a special celebration.</summary>
    public int tajrobe_result_game { get; private set; }

    /// <summary>The price of this match in gems. 0 for practice matches, and for players who can't pay the fee of the first league.</summary>
    public int EntryFeeInGems { get; init; }

    /// <summary>Called right after the last kick, before the final celebration.</summary>
    public Action<MatchRunner>? OnResultDecided { private get; init; }

    /// <summary>Called after the final celebration, while a scene transition covers the screen.</summary>
    public required Action<MatchRunner> OnFinalCelebrationEnded { private get; init; }

    public void Begin() =>
        stadium.Show(new ShootoutScreen(stadium, playerSide.Team, opponentSide.Team, promptPosition: (360, 778)) { Components = [this] },
            ShootoutScreen.RequiredSpriteSheets);

    protected override void OnStart() => RunCoroutine(Play());

    private IEnumerator Play()
    {
        var scoreboard = new MatchScoreboard(playerSide, opponentSide, Score);
        Shootout.HudLayer.WithChildren(scoreboard, chat);
        Shootout.AddPauseButton(668, 326, LeaveWarningText);
        while (!Score.bazi_is_end)
        {
            var isOurKick = Score.IsOurTurn;
            yield return Kick(isOurKick);
            Score.AddKickResult(Shootout.LastShot.IsGoal);
            if (Score.bazi_is_end) HandleResultDecided();
            scoreboard.Refresh();
            if (!hTamrini) chat.ReactToShot(Shootout.LastShot.Result, isOpponentShot: !isOurKick);
            yield return Wait.Seconds(0.8f);
            yield return !Shootout.LastShot.IsGoal ? Wait.Seconds(0.6f) : isOurKick ? CelebrateGoal() : ShowOpponentCelebration();
            if (!isOurKick && !Score.bazi_is_end) Shootout.PitchMessages.show_raand_finish_recive($"دور {Score.TheirKickResults.Count} تمام شد");
        }
        yield return show_end_game_panel();
    }

    private string LeaveWarningText =>
        hTamrini ? "هر وقت خواستی تمرین را ادامه بده."
        : EntryFeeInGems > 0 ? "اگر بروی، مسابقه و ورودی آن از دست میرود."
        : "اگر بروی، این مسابقه از دست میرود.";

    private void HandleResultDecided()
    {
        Shootout.RemovePauseButton();
        OnResultDecided?.Invoke(this);
    }

    private IEnumerator Kick(bool isOurKick)
    {
        Shootout.PrepareKick(isOurKick);
        Shootout.PitchMessages.ShowLargeMessage(isOurKick ? "نوبت تو" : "نوبت حریف", isGoodNews: false, 0.7f);
        // The opponent plays no cards in a practice match or against the player's first kick, so that players first see an ordinary kick.
        var opponentActions = hTamrini || isOurKick && Score.OurKickResults.Count == 0 ? null : RunCoroutine(SimulatedOpponent.farayand_hQevi(Shootout));
        if (isOurKick) OfferPowerUpCards();
        else OfferCard(cardSelector.instanstiate_panel_defaei(), PlayTrickCard);
        yield return Wait.Seconds(KickPreparationSeconds);
        Audio.Play("whistle", SoundLevel.Soft);
        yield return Shootout.timer_shoot();
        StopCoroutine(opponentActions);
        yield return Shootout.Kick();
    }

    private void OfferPowerUpCards()
    {
        Shootout.ApplyKickStyleAndBallTrail(cardSelector);
        var hasOfferedCard = OfferCard(cardSelector.instanstiate_panel_hamlei(), Shootout.ActiveCardEffects.active_option);
        if (cardSelector.instanstiate_panel_hamlei2_ha()) Shootout.ActiveCardEffects.active_option(FootballCard.FireBallCardId);
        else if (CardCollection.OwnsCard(FootballCard.FireBallCardId) && !hTamrini)
            OfferCard(FootballCard.FireBallCardId, Shootout.ActiveCardEffects.active_option, isSecondOffer: hasOfferedCard);
    }

    private void PlayTrickCard(int cardId)
    {
        cardSelector.MarkCardUsed(cardId);
        Shootout.ActiveCardEffects.active_option(cardId);
    }

    private bool OfferCard(int? offeredCardId, Action<int> useCard, bool isSecondOffer = false)
    {
        if (offeredCardId is not { } cardId) return false;
        var button = new PlayCardButton(FootballCard.GetById(cardId), isSecondOffer ? 108 : 144, isFree: hTamrini, () => useCard(cardId));
        Shootout.CardButtonLayer.Add(button.At(isSecondOffer ? 636 : 600, isSecondOffer ? 820 : 1000).PopIn(0.3f));
        return true;
    }

    private IEnumerator CelebrateGoal()
    {
        Shootout.ActiveCardEffects.all_option_false();
        Shootout.ActiveCardEffects.Cheer = cardSelector.PickRandomOwnedCheer();
        tajrobe_result_game++;
        Shootout.Celebrate(playerSide.Player);
        if (OfferCard(cardSelector.instanstiate_panel_shodi(), use_shodi_option)) yield return Wait.Seconds(CelebrationChoiceSeconds);
        yield return Wait.Until(() => !Shootout.IsCelebrating);
    }

    private void use_shodi_option(int cardId)
    {
        Shootout.ActiveCardEffects.Cheer = (Cheer)cardId;
        tajrobe_result_game += 2;
        Shootout.Celebrate(playerSide.Player);
    }

    /// <summary>Shows the opponent's celebration only if it is a special one. Otherwise, there is just a short pause.</summary>
    private IEnumerator ShowOpponentCelebration()
    {
        var isSpecial = Shootout.ActiveCardEffects.Cheer >= Cheer.total_shodi_setare;
        if (isSpecial)
        {
            Shootout.PitchMessages.show_shadi_recive(FootballCard.GetById((int)Shootout.ActiveCardEffects.Cheer));
            Shootout.Celebrate(opponentSide.Player);
        }
        yield return Wait.Seconds(isSpecial ? GoalCelebration.DurationSeconds : 0.6f);
    }

    private IEnumerator show_end_game_panel()
    {
        Shootout.RemoveCardButtons();
        Shootout.ActiveCardEffects.all_option_false();
        Audio.Play("whistle");
        Shootout.PitchMessages.ShowLargeMessage("پایان بازی", Score.bordi, 1.6f);
        yield return Wait.Seconds(2);
        Shootout.PitchMessages.ShowLargeMessage(Score.IsDraw ? "مساوی!" : Score.bordi ? "بردی!" : "حریف برد", Score.bordi, 2.6f);
        Shootout.Celebrate(Score.bordi || Score.IsDraw ? playerSide.Player : opponentSide.Player);
        yield return Wait.Seconds(3);
        SceneTransition.ChangeSceneWhileCovered(() => OnFinalCelebrationEnded(this));
    }
}
