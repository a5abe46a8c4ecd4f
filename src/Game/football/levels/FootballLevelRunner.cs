/*
 * Plays a football level as two coroutines that share timeMarhale. Play shows the introduction and
 * then runs one PlayRound per kick until the attempt is won, while timeLevel takes a second off
 * the clock at a time. When the clock reaches 0, Play stops starting rounds and waits for
 * ExtraTimeOffer to set new time. Each shot goes through RecordShot, which also stores a win, and
 * CelebrateWin then leads to the won window. Start a level through ejra_marhale, which builds the
 * screen that the runner is added to.
 */
namespace Tarnvik.Football;

/// <summary>Runs one attempt at a football level, until it is won or the time has run out.</summary>
internal sealed class FootballLevelRunner : Component
{
    private const int ExtraTimeSeconds = 20;
    private const float KickPreparationSeconds = 0.5f;

    /// <summary>Both times start after a kick. The mascot's delay is shorter, so that the mascot reacts to the kick before the next round begins.</summary>
    private const float PauseAfterRoundSeconds = 0.9f, MascotDelaySeconds = 0.85f;

    private readonly StadiumScene stadium;
    private readonly ShootoutScreen shootout;
    private readonly FootballLevelAttempt attempt;
    private readonly FootballLevelStatusPanel statusPanel;
    private readonly HelpCardButtons powerUpCardButtons;
    private readonly ExtraTimeOffer extraTimeOffer;
    private readonly learnOption_Eg_stp tutorialLessons;
    private readonly zur_motion_marhaleii mascot = new();
    private readonly FootballCardSelector cardSelector = new(World.Current.GameplayRandom);
    /// <summary>
    /// The seconds left. timeLevel lowers it, the extra time offer raises it, and both Play and
    /// PlayRound compare it with 0 to decide whether play goes on.
    /// </summary>
    private int timeMarhale;
    /// <summary>
    /// True from a recorded shot until the next round begins. It stays false if a round ends
    /// without a kick.
    /// </summary>
    private bool hasKicked;

    private FootballLevelRunner(StadiumScene stadium, ShootoutScreen shootout, FootballLevelAttempt attempt)
    {
        this.stadium = stadium;
        this.shootout = shootout;
        this.attempt = attempt;
        statusPanel = new FootballLevelStatusPanel(attempt);
        powerUpCardButtons = new HelpCardButtons(stadium, shootout, attempt.Plan.Level);
        // The first callback sets the clock above 0, which releases the wait in Play. The second
        // opens the lost window and leaves the clock at 0, so Play keeps waiting and no further
        // round starts.
        extraTimeOffer = new ExtraTimeOffer(stadium, attempt, () => statusPanel.ShowTimeLeft(timeMarhale = ExtraTimeSeconds),
            () => stadium.Open(FootballLevelEndWindows.CreateLevelLostWindow(stadium, attempt)));
        tutorialLessons = shootout.Add(new learnOption_Eg_stp(stadium, shootout, attempt));
        timeMarhale = attempt.Plan.timeMarhale;
    }

    /// <summary>
    /// Even levels take the next team in the list and odd levels the one after it, wrapping at the
    /// end. With four teams and our index 3, level 6 gives (3 + 1 + 0) % 4 = 0 and level 5 gives 1.
    /// The opponent differs from our team as long as the list has at least three teams.
    /// </summary>
    public static FootballTeam GetOpposingTeam(FootballLevelPlan plan) =>
        FootballTeam.All[(FootballCareer.Team.Index + 1 + plan.Level % 2) % FootballTeam.All.Length];

    public static void ejra_marhale(StadiumScene stadium, FootballLevelAttempt attempt) => SceneTransition.ChangeSceneWhileCovered(() =>
    {
        // Called only for its side effect: stars from the last win that have not been shown yet
        // are dropped when a new level starts.
        FootballLevelProgress.GetAndResetNewStars();
        var shootout = new ShootoutScreen(stadium, FootballCareer.Team, GetOpposingTeam(attempt.Plan), promptPosition: (360, 214));
        stadium.Show(shootout, ShootoutScreen.RequiredSpriteSheets);
        shootout.Add(new FootballLevelRunner(stadium, shootout, attempt));
    });

    protected override void OnStart() => RunCoroutine(Play());

    private IEnumerator Play()
    {
        shootout.HudLayer.WithChildren(statusPanel, mascot);
        shootout.AddPauseButton(68, 1214, "وقت ایستاده است.\nاگر بروی، مرحله از اول شروع میشود.",
            () => FootballLevelBriefing.CreateMissionRows(attempt, attempt.HasEarnedStar, animatesStars: false));
        // Prepares the first kick. The first PlayRound skips this step, because hasKicked is still
        // false.
        shootout.PrepareKick(isOurKick: true);
        // In the first level, the introduction begins with a close view of the goal. Hide the mascot, who stands beside the pitch, until the introduction
        // is over.
        mascot.Alpha = 0;
        yield return FootballLevelIntro.showOption(stadium, shootout, attempt.Plan.Level);
        mascot.FadeTo(1, 0.3f);
        // Started only after the introduction, so that the introduction costs no playing time.
        var countdown = RunCoroutine(timeLevel());
        while (!attempt.IsWon)
        {
            if (timeMarhale > 0) yield return PlayRound();
            else
            {
                shootout.RemoveCardButtons();
                extraTimeOffer.vaght_tamamShod();
                yield return Wait.Until(() => timeMarhale > 0);
            }
        }
        StopCoroutine(countdown);
        yield return CelebrateWin();
    }

    private IEnumerator timeLevel()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            // The loop keeps running at 0 instead of ending, so the same coroutine counts down the
            // extra time as well.
            if (timeMarhale > 0 && !shootout.stop_timeMarhale) statusPanel.ShowTimeLeft(--timeMarhale);
        }
    }

    private IEnumerator PlayRound()
    {
        var random = World.Current.GameplayRandom;
        // If the time ran out before the player kicked, active cards still work in extra time. So skip PrepareKick, which would end their effects.
        if (hasKicked) shootout.PrepareKick(isOurKick: true);
        hasKicked = false;
        // Chosen once per round. The defenders, the shot count and the check for collected items
        // must all use this same zone.
        var targetZone = attempt.ChooseTargetZone(random);
        var defenders = new DefendersView(attempt, shootout.OpponentTeam, targetZone, CountDribblePastDefender);
        shootout.Pitch.GrassLayer.Add(defenders);
        shootout.ApplyKickStyleAndBallTrail(cardSelector);
        powerUpCardButtons.instanstiate_panel_hamlei_marhaleii(isFirstRound: attempt.ShotCount == 0);
        mascot.avalRand_zur();
        if (attempt.CurrentDefencePattern == FootballLevelPlan.FreeKickDefencePattern)
            shootout.PitchMessages.ShowLargeMessage("ضربهٔ آزاد", isGoodNews: false, 0.7f);
        yield return tutorialLessons.Engage_marhaleii_mgr();
        yield return Wait.Seconds(KickPreparationSeconds);
        // The chance is 0 for patterns below 7, which includes free kicks. Pattern 12 gives 12 /
        // 60 = 0.2, and pattern 30 gives 0.2 + 0.03 = 0.23.
        var opponentPlaysTrick = !shootout.ActiveCardEffects.Has(KickEffects.Tricks)
            && random.NextBool(FootballLevelPlan.GetOpponentTrickCardChance(attempt.CurrentDefencePattern));
        if (opponentPlaysTrick) shootout.PlayOpponentCard(random.PickItem(CardPools.defaeiha_arr));
        yield return shootout.timer_shoot(isCalledOff: () => timeMarhale <= 0);
        defenders.IsTouchable = false;
        // A zone chosen before the time ran out is still kicked, so a goal can win the level with
        // the clock at 0. Without a chosen zone the round ends unrecorded, and Play offers extra
        // time.
        if (shootout.Pitch.ZonePicker.ChosenZone != 0 || timeMarhale > 0)
        {
            yield return shootout.Kick(defenders.KeeperSaveChanceBonus);
            RecordShot(targetZone);
            if (shootout.LastShot.IsGoal && shootout.LastShot.BallZone == targetZone) defenders.RemoveCollectedItems();
            if (!attempt.IsWon) yield return Wait.Seconds(PauseAfterRoundSeconds);
        }
        defenders.Destroy();
    }

    private void CountDribblePastDefender()
    {
        attempt.CountDribble();
        statusPanel.Refresh();
    }

    private void RecordShot(int targetZone)
    {
        hasKicked = true;
        attempt.CountShot(shootout.LastShot, targetZone, shootout.SecondsSpentChoosingZone);
        // The win is stored here, before the celebration, so it doesn't depend on the player
        // watching it to the end. The loop in Play ends after this shot, so an attempt is stored
        // once.
        if (attempt.IsWon) FootballLevelProgress.goalZade_payani(attempt);
        statusPanel.Refresh();
        // LastShot is read when the delay is over, so the delay must stay shorter than the pause
        // before the next round.
        World.Current.Tweens.CallAfter(MascotDelaySeconds, () => mascot.ReactToShot(shootout.LastShot.Result), mascot);
    }

    private IEnumerator CelebrateWin()
    {
        shootout.RemovePauseButton();
        yield return Wait.Seconds(0.8f);
        shootout.ActiveCardEffects.all_option_false();
        shootout.ActiveCardEffects.Cheer = tutorialLessons.instanstiate_shodi_marhalei();
        shootout.Celebrate(FootballCareer.entekhabMainPlayer);
        yield return Wait.Seconds(GoalCelebration.DurationSeconds);
        stadium.Open(FootballLevelEndWindows.CreateLevelWonWindow(stadium, attempt));
    }
}
