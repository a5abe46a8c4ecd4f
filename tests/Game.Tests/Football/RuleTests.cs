/*
 * Checks the football rules by calling them directly, without pressing buttons: shot odds, draws
 * of opponents and cards, chests, level plans, missions and the win streak. Random results are
 * sampled many times and held to a range or to the exact set of values that may occur. Tests that
 * depend on stored cards, progress or the clock run their body inside Do, on the world that
 * TestWorld sets up.
 */
namespace Tarnvik.Game.Tests.Football;

public sealed class RuleTests() : TestWorld(new WorldSetup())
{
    /// <summary>
    /// xUnit builds a new instance for each test case, so every case starts again from seed 7.
    /// Within a case the draws share this stream, and an added draw changes all later ones.
    /// </summary>
    private readonly RandomStream random = new(7);

    /// <summary>
    /// With 4000 shots at a share of two thirds, the standard deviation is about 0.0075, so the
    /// band 0.63 to 0.70 leaves more than four deviations on either side.
    /// </summary>
    private double GoalShare(Func<PenaltyShot> shoot) => Enumerable.Range(0, 4000).Count(_ => shoot().IsGoal) / 4000.0;

    [Theory]
    [InlineData(new int[0], 0.63, 0.70)]
    [InlineData(new[] { 18 }, 0.38, 0.48)]
    [InlineData(new[] { 21 }, 0.30, 0.42)]
    [InlineData(new[] { 21, 17 }, 0.63, 0.70)]
    [InlineData(new[] { 17, 50 }, 0.47, 0.57)]
    [InlineData(new[] { 27, 50 }, 0.68, 0.75)]
    [InlineData(new[] { 36 }, 0.63, 0.70)]
    [InlineData(new[] { 49 }, 0.90, 0.96)]
    [InlineData(new[] { 19, 27 }, 1, 1)]
    public void Two_shots_in_three_go_in_for_both_sides_until_options_are_played(int[] options, double least, double most)
    {
        // The same combined effects go to both kick rules, so each row must hold for both sides.
        // Option 21 alone lowers the share, 21 with 17 gives the plain band again, and 19 with 27
        // allows no miss at all.
        var flags = new ActiveOptions();
        foreach (var option in options) flags.active_option(option);
        Assert.InRange(GoalShare(() => PenaltyShot.DecidePlayerKick(random.Range(1, 9), flags.Effects, 0, random)), least, most);
        Assert.InRange(GoalShare(() => PenaltyShot.DecideOpponentKick(random.Range(1, 9), flags.Effects, random)), least, most);
    }

    [Fact]
    public void Opponents_are_drawn_near_the_players_level_and_from_the_known_shirts()
    {
        MatchSide[] drawn = [.. Enumerable.Range(0, 2000).Select(_ => MatchSide.halet_qevi_match(random, 10, 0))];
        Assert.Equal([1, 2, 3, 4, 7, 8, 9, 10, 11, 14, 15, 16], drawn.Select(static one => one.Player.Number).Distinct().Order());
        // For an argument of 10 the levels run from three below to two above, and all six must
        // turn up.
        Assert.Equal([7, 8, 9, 10, 11, 12], drawn.Select(static one => one.Level).Distinct().Order());
        Assert.InRange(drawn.Count(static one => one.Name.StartsWith("Guest", StringComparison.Ordinal)), 800, 980);
        Assert.Equal([264, 297, 175], FootballTeam.All.Select(static team => MatchSide.OpponentNamesOf(team).Distinct().Count()));
    }

    [Fact]
    public void Only_owned_cards_are_offered_and_never_the_first_magician() => Do(() =>
    {
        var offers = new OptionOffers(random);
        // Each call draws 500 new offers from the same object, so cards added and marks made
        // between calls show in the next result.
        int?[] Offered() => [.. Enumerable.Range(0, 500).Select(_ => offers.instanstiate_panel_defaei())];
        Assert.All(Offered(), Assert.Null);
        foreach (var card in (int[])[36, 48, 50]) CardCollection.Add(card, 1);
        // Card 36 is owned but must not appear. Null stays among the results, since an offer may
        // be empty even when cards are owned; it sorts first.
        Assert.Equal([null, 48, 50], Offered().Distinct().Order());
        Assert.InRange(Offered().Count(static offer => offer != null), 260, 340);
        foreach (var card in (int[])[39, 42]) CardCollection.Add(card, 5);
        foreach (var card in (int[])[39, 48]) offers.MarkUsed(card);
        // A mark does not always withdraw a card: 48 is still offered after it, while 39 is not,
        // despite five copies.
        Assert.Equal([null, 42, 48, 50], Offered().Distinct().Order());
        Assert.Equal([150, 200, 250], OptionOffers.AidIds.Select(static id => OptionCard.Of(id).Price));
    });

    [Theory]
    [InlineData(0, "1 2 3 4 7")]
    [InlineData(1, "8 9 10 11 14")]
    [InlineData(2, "15 16 17 18")]
    public void The_carousel_ends_with_the_world_cup(int team, string shirts) => Do(() =>
    {
        var carousel = new PlayerCarousel(FootballTeam.All[team], FootballTeam.All[team].Players[0]);
        Assert.True(carousel is { CanPlay: true, HasPrevious: false });
        List<int> seen = [carousel.mainPlayerUI.Number];
        // The number is added after the click, so the list holds each player moved to, including
        // the last one, where HasNext turns false and CanPlay is false too.
        for (; carousel.HasNext; seen.Add(carousel.mainPlayerUI.Number)) carousel.onClick_next_bazikon();
        Assert.Equal(shirts, string.Join(' ', seen));
        Assert.True(carousel is { CanPlay: false, IsWorldCupNext: true });
    });

    /// <summary>
    /// The bands are not equal sixths of the slider: those would put 0.1 in band 0 and 0.7 in band
    /// 4.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0)]
    [InlineData(0.1f, 1)]
    [InlineData(0.7f, 3)]
    [InlineData(0.9f, 5)]
    public void The_slider_has_six_bands(float value, int band) => Assert.Equal(band, slider_menu_lig.LeagueIndexAt(value));

    /// <summary>
    /// The rows 50 and 51 pin a border between two kinds: 50 is the last number of the first and 51
    /// opens the next.
    /// </summary>
    [Theory]
    [InlineData(50, "noghrei")]
    [InlineData(51, "talaei")]
    [InlineData(171, "super_jadooei")]
    [InlineData(352, "arena5_full")]
    public void Chests_are_won_by_their_weights(int number, string kind) => Assert.Equal(kind, FootballChestKind.KindByWeight(number).Key);

    [Fact]
    public void Every_chest_is_full_and_a_won_match_brings_few_coins() => Do(() =>
    {
        foreach (var kind in FootballChestKind.All)
        {
            var cards = kind.Deal(random);
            Assert.Equal(kind.CardCount, cards.Length);
            Assert.All(cards, static card => Assert.True(card.Amount > 0));
        }
        // This is the expected number of coins per chest: the chance of the kind, times its coins,
        // times the share of cards picked. A weight of 88 would count for a quarter. The cast
        // comes first so that the divisions keep their fractions.
        Assert.InRange(FootballChestKind.All.Sum(static kind => (double)kind.Weight * kind.Coins * kind.CardsToPick / kind.CardCount) / 352, 1, 11);
    });

    [Fact]
    public void Who_owns_all_that_lasts_finds_different_and_useful_cards_all_the_same() => Do(() =>
    {
        foreach (var option in OptionCard.All.Where(static option => !option.IsConsumable)) CardCollection.Add(option.Id, 1);
        foreach (var kind in FootballChestKind.All)
        {
            var codes = kind.Deal(random).Select(static card => card.Code).ToArray();
            // Codes from GemsCode upwards pass without a lookup; lower ones are option cards and
            // must be consumable, because all the lasting ones are owned already.
            Assert.All(codes, static code => Assert.True(code >= ChestCard.GemsCode || OptionCard.Of(code).IsConsumable));
            Assert.InRange(codes.Distinct().Count(), Math.Min(codes.Length, 3), codes.Length);
        }
    });

    [Fact]
    public void One_chest_counts_at_a_time_and_takes_its_own_hours() => Do(() =>
    {
        var large = FootballChestKind.All[2];
        // Four chests fit, and the fifth is refused.
        Assert.Equal([true, true, true, true, false], Enumerable.Range(0, 5).Select(_ => sandoogh.TryAddChest(large)).ToArray());
        ChestSlot first = new(1), second = new(2);
        first.StartClock_qev();
        second.StartClock_qev();
        Assert.Equal(ChestSlotState.Locked, second.State);
        World.Clock.ShiftWallClock(TimeSpan.FromDays(-30));
        // Setting the clock back must not lengthen the wait beyond the full three hours. The count
        // goes on from the earlier time: two hours later one hour is left, and after one more the
        // chest opens.
        Assert.Equal(3 * 3600, first.SecondsLeft);
        World.Clock.ShiftWallClock(TimeSpan.FromHours(2));
        Assert.Equal((ChestSlotState.Counting, 6), (first.State, first.OpenNowPrice));
        Assert.Null(first.Open());
        World.Clock.ShiftWallClock(TimeSpan.FromHours(1));
        Assert.NotNull(first.Open());
        // A chest can be opened once; the second try yields null.
        Assert.Null(first.Open());
    });

    [Fact]
    public void Later_levels_have_their_goals_and_distinct_patterns()
    {
        Assert.Equal([5, 4, 2, 3, 2], ((int[])[7, 86, 87, 96, 101]).Select(level => taraaz.CreatePlan(level, 600, random).minGoal_marhale));
        var patterns = taraaz.generat_tarkibHA(25, 5, varies: false, random);
        // IndexOf gives -1 when the pattern is missing, so the range demands that it is present
        // and does not come first.
        Assert.InRange(Array.IndexOf(patterns, FootballLevelPlan.FreeKickPattern), 1, 3);
        Assert.Equal(4, patterns.Distinct().Count(static pattern => pattern is >= 121 and <= 144));
        Assert.All(Enumerable.Range(1, 700), level => Assert.NotEmpty(taraaz.CreatePlan(level, 600, random).tarkib_RandGOAL));
    }

    [Fact]
    public void Missions_differ_stay_until_the_win_and_can_all_be_done() => Do(() =>
    {
        foreach (var plan in Enumerable.Range(1, 120).Select(level => taraaz.CreatePlan(level, 600, random)))
        {
            var missions = mamuriatHaa.chap_mamuriatHA(plan, random);
            Assert.Equal(2, missions.DistinctBy(static mission => mission.Kind).Count());
            World.Store.Set("football_akharinMarhale", plan.Level - 1);
            // Asking for another level's missions in between must not replace those already drawn
            // for this plan.
            mamuriatHaa.chap_mamuriatHA(taraaz.CreatePlan(1, 600, random), random);
            Assert.Equal(missions, mamuriatHaa.chap_mamuriatHA(plan, random));
            var tally = new LevelTally(plan, missions);
            while (!tally.IsWon)
            {
                // The pattern is read again before each dribble, so dribbling stops as soon as a
                // free kick is due.
                for (var defender = 0; defender < 3 && tally.DefencePattern != FootballLevelPlan.FreeKickPattern; defender++) tally.CountDribble();
                var mark = tally.ChooseMarkedZone(random);
                // Every turn ends in a goal in the marked zone after two seconds, and such turns
                // alone must win the level with three stars.
                tally.CountShot(new PenaltyShot(ShotResult.Goal, mark, 0), mark, seconds: 2);
            }
            Assert.Equal(3, tally.tedadStarDaryafSHode);
        }
    });

    [Theory]
    [InlineData(25, 1, false, 1)]
    [InlineData(26, 1, false, 2)]
    [InlineData(30, 3, false, 3)]
    [InlineData(30, 2, true, 0)]
    public void The_streak_grows_from_level_26_to_three(int level, int before, bool lost, int after) => Do(() =>
    {
        World.Store.Set("numberEftekhar", before);
        // The flag is static, so it is set in every case, even to false, to keep one case from
        // affecting another.
        HonourStreak.HasLostLevel = lost;
        HonourStreak.OnLevelWon(level);
        // Growth is reported just when the number rose: 1 to 2 at level 26 counts, while staying
        // at 3 or dropping to 0 does not.
        Assert.Equal((after, after > before), (HonourStreak.numberEftekhar, HonourStreak.ConsumeGrowth()));
    });
}
