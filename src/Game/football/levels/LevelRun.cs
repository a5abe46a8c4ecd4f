/*
 * Runs one try at a level as coroutines. ejra_marhale builds the arena behind the curtain and adds
 * this component, whose OnStart starts Play. Play repeats Round until the tally is won, while
 * timeLevel counts down beside it. The two share timeMarhale: the clock lowers it, Round reads it
 * to call off the aiming, and an accepted time offer raises it again, which wakes Play. Goals and
 * missions live in the tally, and the board only shows them.
 */
namespace Tarnvik.Football;

/// <summary>Leads through one try at a level: the player kicks until the goals are scored or the time is over.</summary>
internal sealed class LevelRun : Component
{
    private const int ExtraSeconds = 20;
    private const float LineUpSeconds = 0.5f;

    /// <summary>The mascot speaks when the large word over the goal is about to go, just before the next round.</summary>
    private const float RestSeconds = 0.9f, RemarkSeconds = 0.85f;

    private readonly Stadium stadium;
    private readonly Arena arena;
    private readonly LevelTally tally;
    private readonly LevelBoard board;
    private readonly LevelAids aids;
    private readonly TimeOffers timeOffers;
    private readonly learnOption_Eg_stp lessons;
    private readonly zur_motion_marhaleii mascot = new();
    private readonly OptionOffers cards = new(World.Current.Rules);
    private int timeMarhale;
    /// <summary>
    /// True once the current line-up has been used for a counted kick. A round that the clock cuts
    /// off leaves it false, so the next one keeps the line-up.
    /// </summary>
    private bool hasKicked;

    private LevelRun(Stadium stadium, Arena arena, LevelTally tally)
    {
        this.stadium = stadium;
        this.arena = arena;
        this.tally = tally;
        board = new LevelBoard(tally);
        aids = new LevelAids(stadium, arena, tally.Plan.Level);
        // The first callback refills the clock and so ends the wait in Play. The second opens the
        // lost screen and leaves timeMarhale at 0, so Play stays in its wait.
        timeOffers = new TimeOffers(stadium, tally, () => board.ShowTime(timeMarhale = ExtraSeconds),
            () => stadium.Open(LevelEnds.Lost(stadium, tally)));
        lessons = arena.Add(new learnOption_Eg_stp(stadium, arena, tally));
        timeMarhale = tally.Plan.timeMarhale;
    }

    /// <summary>
    /// Even levels take the next squad after the player's and odd levels the one after that,
    /// wrapping at the end of the list. With team index 3, level 4 gives 4 and level 5 gives 5, if
    /// the list is that long.
    /// </summary>
    public static Squad EnemyOf(LevelPlan plan) => Squad.All[(Career.Team.Index + 1 + plan.Level % 2) % Squad.All.Length];

    public static void ejra_marhale(Stadium stadium, LevelTally tally) => Curtain.Behind(() =>
    {
        FootballProgress.TakeNewStars();
        var arena = new Arena(stadium, Career.Team, EnemyOf(tally.Plan), questionAt: (360, 214));
        stadium.Show(arena, Arena.Sheets);
        arena.Add(new LevelRun(stadium, arena, tally));
    });

    protected override void OnStart() => Run(Play());

    private IEnumerator Play()
    {
        arena.Hud.With(board, mascot);
        arena.AllowPause(68, 1214, "وقت ایستاده است.\nاگر بروی، مرحله از اول شروع میشود.", () => LevelBriefing.MissionRows(tally, tally.IsMet, pops: false));
        arena.LineUp(ours: true);
        // The opening ride is too near to the goal for who stands beside it.
        mascot.Alpha = 0;
        yield return LevelOpening.showOption(stadium, arena, tally.Plan.Level);
        mascot.FadeTo(1, 0.3f);
        // The clock starts after the opening, so watching it costs no time. The handle is kept to
        // stop the clock after the winning goal.
        var clock = Run(timeLevel());
        while (!tally.IsWon)
        {
            if (timeMarhale > 0) yield return Round();
            else
            {
                arena.ClearOffers();
                timeOffers.vaght_tamamShod();
                yield return Wait.Until(() => timeMarhale > 0);
            }
        }
        Stop(clock);
        yield return Win();
    }

    private IEnumerator timeLevel()
    {
        while (true)
        {
            yield return Wait.Seconds(1);
            // Stops at 0 and stands still while the arena holds the time. The value is lowered
            // first, so the board shows what is left.
            if (timeMarhale > 0 && !arena.stop_timeMarhale) board.ShowTime(--timeMarhale);
        }
    }

    private IEnumerator Round()
    {
        var random = World.Current.Rules;
        // A round that the clock has cut off goes on with the cards that were played in it.
        if (hasKicked) arena.LineUp(ours: true);
        hasKicked = false;
        // Drawn once per round and handed to both the defenders and Count, so a goal is judged by
        // the same mark that the round was set up with.
        var mark = tally.Mark(random);
        var defenders = new Defenders(tally, arena.Theirs, mark, Dribbled);
        arena.Pitch.Grass.Add(defenders);
        arena.Flourish(cards);
        // Still counts as the first round if the clock cut off the first one, because Shots only
        // rises with a counted kick.
        aids.instanstiate_panel_hamlei_marhaleii(isFirstRound: tally.Shots == 0);
        mascot.avalRand_zur();
        if (tally.Pattern == LevelPlan.FreeKick) arena.Notices.Shout("ضربهٔ آزاد", isGood: false, 0.7f);
        yield return lessons.Engage_marhaleii_mgr();
        yield return Wait.Seconds(LineUpSeconds);
        var isTricked = !arena.Flags.Has(KickEffects.Tricks) && random.Chance(LevelPlan.TrickChance(tally.Pattern));
        if (isTricked) arena.Suffer(random.Pick(CardPools.defaeiha_arr));
        yield return arena.timer_shoot(isCalledOff: () => timeMarhale <= 0);
        defenders.Touchable = false;
        // A place chosen before the clock ran out is still kicked and counted, and such a goal can
        // win the level at 0 seconds without a time offer. Only a round with no choice and no time
        // left is dropped.
        if (arena.Pitch.Mouth.Chosen != 0 || timeMarhale > 0)
        {
            yield return arena.Kick(defenders.Pressure);
            Count(mark);
            if (!tally.IsWon) yield return Wait.Seconds(RestSeconds);
        }
        defenders.Destroy();
    }

    private void Dribbled()
    {
        tally.Dribble();
        board.Refresh();
    }

    private void Count(int mark)
    {
        hasKicked = true;
        tally.Shoot(arena.Shot, mark, arena.TimeTaken);
        if (tally.IsWon) FootballProgress.goalZade_payani(tally);
        board.Refresh();
        // Shot is read when the delay ends, not now. RemarkSeconds must stay below RestSeconds, or
        // the next round may already have begun by then.
        World.Current.Tweens.After(RemarkSeconds, () => mascot.After(arena.Shot.End), mascot);
    }

    private IEnumerator Win()
    {
        arena.ForbidPause();
        yield return Wait.Seconds(0.8f);
        arena.Flags.all_option_false();
        arena.Flags.Cheer = lessons.instanstiate_shodi_marhalei();
        arena.Celebrate(Career.entekhabMainPlayer);
        yield return Wait.Seconds(Celebration.Seconds);
        stadium.Open(LevelEnds.Won(stadium, tally));
    }
}
