namespace Tarnvik.Football;

/// <summary>Leads through one try at a level: the player kicks until the goals are scored or the time is over.</summary>
internal sealed class FootballLevelRunner : Component
{
    private const int ExtraSeconds = 20;
    private const float LineUpSeconds = 0.5f;

    /// <summary>The mascot speaks when the large word over the goal is about to go, just before the next round.</summary>
    private const float RoundPauseSeconds = 0.9f, MascotDelaySeconds = 0.85f;

    private readonly StadiumScene stadium;
    private readonly ArenaScreen arena;
    private readonly LevelTally tally;
    private readonly LevelStatusPanel statusPanel;
    private readonly LevelAidButtons aids;
    private readonly ExtraTimeOffer extraTimeOffer;
    private readonly learnOption_Eg_stp lessons;
    private readonly zur_motion_marhaleii mascot = new();
    private readonly OptionOffers optionOffers = new(World.Current.GameRandom);
    private int timeMarhale;
    private bool hasKicked;

    private FootballLevelRunner(StadiumScene stadium, ArenaScreen arena, LevelTally tally)
    {
        this.stadium = stadium;
        this.arena = arena;
        this.tally = tally;
        statusPanel = new LevelStatusPanel(tally);
        aids = new LevelAidButtons(stadium, arena, tally.Plan.Level);
        extraTimeOffer = new ExtraTimeOffer(stadium, tally, () => statusPanel.ShowTime(timeMarhale = ExtraSeconds),
            () => stadium.Open(LevelEndWindows.Lost(stadium, tally)));
        lessons = arena.Add(new learnOption_Eg_stp(stadium, arena, tally));
        timeMarhale = tally.Plan.timeMarhale;
    }

    public static FootballTeam OpposingTeam(FootballLevelPlan plan) => FootballTeam.All[(FootballCareer.Team.Index + 1 + plan.Level % 2) % FootballTeam.All.Length];

    public static void ejra_marhale(StadiumScene stadium, LevelTally tally) => SceneTransition.RunWhenCovered(() =>
    {
        FootballProgress.ConsumeNewStars();
        var arena = new ArenaScreen(stadium, FootballCareer.Team, OpposingTeam(tally.Plan), questionAt: (360, 214));
        stadium.Show(arena, ArenaScreen.RequiredSheets);
        arena.Add(new FootballLevelRunner(stadium, arena, tally));
    });

    protected override void OnStart() => RunCoroutine(Play());

    private IEnumerator Play()
    {
        arena.Hud.With(statusPanel, mascot);
        arena.AddPauseButton(68, 1214, "وقت ایستاده است.\nاگر بروی، مرحله از اول شروع میشود.", () => LevelBriefing.MissionRows(tally, tally.HasEarnedStar, pops: false));
        arena.LineUp(ours: true);
        // The opening ride is too near to the goal for who stands beside it.
        mascot.Alpha = 0;
        yield return LevelIntro.showOption(stadium, arena, tally.Plan.Level);
        mascot.FadeTo(1, 0.3f);
        var clock = RunCoroutine(timeLevel());
        while (!tally.IsWon)
        {
            if (timeMarhale > 0) yield return PlayRound();
            else
            {
                arena.RemoveOptionButtons();
                extraTimeOffer.vaght_tamamShod();
                yield return Wait.Until(() => timeMarhale > 0);
            }
        }
        Stop(clock);
        yield return CelebrateWin();
    }

    private IEnumerator timeLevel()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            if (timeMarhale > 0 && !arena.stop_timeMarhale) statusPanel.ShowTime(--timeMarhale);
        }
    }

    private IEnumerator PlayRound()
    {
        var random = World.Current.GameRandom;
        // A round that the clock has cut off goes on with the cards that were played in it.
        if (hasKicked) arena.LineUp(ours: true);
        hasKicked = false;
        var mark = tally.ChooseMarkedZone(random);
        var defenders = new Defenders(tally, arena.TheirTeam, mark, OnDribbled);
        arena.Pitch.GrassLayer.Add(defenders);
        arena.ApplyCosmeticCards(optionOffers);
        aids.instanstiate_panel_hamlei_marhaleii(isFirstRound: tally.Shots == 0);
        mascot.avalRand_zur();
        if (tally.DefencePattern == FootballLevelPlan.FreeKickPattern) arena.Notices.ShowLargeText("ضربهٔ آزاد", isGood: false, 0.7f);
        yield return lessons.Engage_marhaleii_mgr();
        yield return Wait.Seconds(LineUpSeconds);
        var isTricked = !arena.ActiveOptions.Has(KickEffects.Tricks) && random.Chance(FootballLevelPlan.TrickChance(tally.DefencePattern));
        if (isTricked) arena.ApplyOpponentOption(random.Pick(CardPools.defaeiha_arr));
        yield return arena.timer_shoot(isCalledOff: () => timeMarhale <= 0);
        defenders.Touchable = false;
        if (arena.Pitch.ZonePicker.ChosenZone != 0 || timeMarhale > 0)
        {
            yield return arena.Kick(defenders.KeeperSaveBonus);
            RecordShot(mark);
            if (!tally.IsWon) yield return Wait.Seconds(RoundPauseSeconds);
        }
        defenders.Destroy();
    }

    private void OnDribbled()
    {
        tally.CountDribble();
        statusPanel.Refresh();
    }

    private void RecordShot(int mark)
    {
        hasKicked = true;
        tally.CountShot(arena.LastShot, mark, arena.ChoiceSeconds);
        if (tally.IsWon) FootballProgress.goalZade_payani(tally);
        statusPanel.Refresh();
        World.Current.Tweens.CallAfter(MascotDelaySeconds, () => mascot.ReactToShot(arena.LastShot.Result), mascot);
    }

    private IEnumerator CelebrateWin()
    {
        arena.RemovePauseButton();
        yield return Wait.Seconds(0.8f);
        arena.ActiveOptions.all_option_false();
        arena.ActiveOptions.Cheer = lessons.instanstiate_shodi_marhalei();
        arena.Celebrate(FootballCareer.entekhabMainPlayer);
        yield return Wait.Seconds(Celebration.DurationSeconds);
        stadium.Open(LevelEndWindows.Won(stadium, tally));
    }
}
