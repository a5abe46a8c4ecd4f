namespace Tarnvik.Game.Tests.Football;

public sealed class FootballRuleTests() : GameTestBase(new WorldOptions())
{
    private readonly RandomStream random = new(7);

    private double SimulateGoalRate(Func<PenaltyShot> takeShot) => Enumerable.Range(0, 4000).Count(_ => takeShot().IsGoal) / 4000.0;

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
    public void Two_thirds_of_penalty_shots_score_unless_option_cards_change_the_odds(int[] optionCards, double minGoalRate, double maxGoalRate)
    {
        var activeOptions = new ActiveCardEffects();
        foreach (var option in optionCards) activeOptions.active_option(option);
        Assert.InRange(SimulateGoalRate(() => PenaltyShot.DecidePlayerKick(random.NextInRange(1, 9), activeOptions.Effects, 0, random)), minGoalRate,
            maxGoalRate);
        Assert.InRange(SimulateGoalRate(() => PenaltyShot.DecideOpponentKick(random.NextInRange(1, 9), activeOptions.Effects, random)), minGoalRate,
            maxGoalRate);
    }

    [Fact]
    public void Random_football_opponents_have_a_level_similar_to_that_of_the_player()
    {
        MatchSide[] opponents = [.. Enumerable.Range(0, 2000).Select(_ => MatchSide.halet_qevi_match(random, 10, 0))];
        Assert.Equal([1, 2, 3, 4, 7, 8, 9, 10, 11, 14, 15, 16], opponents.Select(static opponent => opponent.Player.ShirtNumber).Distinct().Order());
        Assert.Equal([7, 8, 9, 10, 11, 12], opponents.Select(static opponent => opponent.Level).Distinct().Order());
        Assert.InRange(opponents.Count(static opponent => opponent.Name.StartsWith("Guest", StringComparison.Ordinal)), 800, 980);
        Assert.Equal([264, 297, 175], FootballTeam.All.Select(static team => MatchSide.CreateOpponentNames(team).Distinct().Count()));
    }

    [Fact]
    public void A_football_match_offers_only_option_cards_the_player_owns_and_has_not_used() => RunInWorld(() =>
    {
        var cardSelector = new FootballCardSelector(random);
        int?[] DrawOffers() => [.. Enumerable.Range(0, 500).Select(_ => cardSelector.instanstiate_panel_defaei())];
        Assert.All(DrawOffers(), Assert.Null);
        foreach (var card in (int[])[36, 48, 50]) CardCollection.Add(card, 1);
        Assert.Equal([null, 48, 50], DrawOffers().Distinct().Order());
        Assert.InRange(DrawOffers().Count(static offer => offer != null), 260, 340);
        foreach (var card in (int[])[39, 42]) CardCollection.Add(card, 5);
        foreach (var card in (int[])[39, 48]) cardSelector.MarkCardUsed(card);
        Assert.Equal([null, 42, 48, 50], DrawOffers().Distinct().Order());
        Assert.Equal([150, 200, 250], FootballCardSelector.PowerUpCardIds.Select(static id => FootballCard.GetById(id).Price));
    });

    [Theory]
    [InlineData(0, "1 2 3 4 7")]
    [InlineData(1, "8 9 10 11 14")]
    [InlineData(2, "15 16 17 18")]
    public void The_footballer_carousel_ends_with_a_page_for_the_trophy(int teamIndex, string expectedShirtNumbers) => RunInWorld(() =>
    {
        var carousel = new FootballerCarousel(FootballTeam.All[teamIndex], FootballTeam.All[teamIndex].Players[0]);
        Assert.True(carousel is { CanPlay: true, HasPrevious: false });
        List<int> shirtNumbers = [carousel.mainPlayerUI.ShirtNumber];
        for (; carousel.HasNext; shirtNumbers.Add(carousel.mainPlayerUI.ShirtNumber)) carousel.onClick_next_bazikon();
        Assert.Equal(expectedShirtNumbers, string.Join(' ', shirtNumbers));
        Assert.True(carousel is { CanPlay: false, IsTrophyPageNext: true });
    });

    [Theory]
    [InlineData(0.05f, 0)]
    [InlineData(0.1f, 1)]
    [InlineData(0.7f, 3)]
    [InlineData(0.9f, 5)]
    public void The_league_slider_is_divided_into_six_ranges(float sliderValue, int expectedLeagueIndex) =>
        Assert.Equal(expectedLeagueIndex, slider_menu_lig.FindLeagueIndex(sliderValue));

    [Theory]
    [InlineData(50, "noghrei")]
    [InlineData(51, "talaei")]
    [InlineData(171, "super_jadooei")]
    [InlineData(352, "arena5_full")]
    public void The_kind_of_a_won_football_chest_depends_on_its_probability_weight(int randomNumber, string expectedKind) =>
        Assert.Equal(expectedKind, FootballChestKind.ChooseKindByWeight(randomNumber).Key);

    [Fact]
    public void Every_football_chest_has_the_right_number_of_cards_and_few_coins() => RunInWorld(() =>
    {
        foreach (var kind in FootballChestKind.All)
        {
            var cards = kind.CreateRandomCards(random);
            Assert.Equal(kind.CardCount, cards.Length);
            Assert.All(cards, static card => Assert.True(card.Amount > 0));
        }
        Assert.InRange(FootballChestKind.All.Sum(static kind => (double)kind.DropWeight * kind.Coins * kind.CardsToPick / kind.CardCount) / 352, 1, 11);
    });

    [Fact]
    public void Football_chests_contain_useful_cards_even_if_all_permanent_ones_are_owned() => RunInWorld(() =>
    {
        foreach (var option in FootballCard.All.Where(static option => !option.IsConsumable)) CardCollection.Add(option.Id, 1);
        foreach (var kind in FootballChestKind.All)
        {
            var codes = kind.CreateRandomCards(random).Select(static card => card.PrizeCode).ToArray();
            Assert.All(codes, static code => Assert.True(code >= FootballChestCard.GemsPrizeCode || FootballCard.GetById(code).IsConsumable));
            Assert.InRange(codes.Distinct().Count(), Math.Min(codes.Length, 3), codes.Length);
        }
    });

    [Fact]
    public void Only_one_football_chest_unlocks_at_a_time_and_opens_after_its_waiting_time() => RunInWorld(() =>
    {
        var large = FootballChestKind.All[2];
        Assert.Equal([true, true, true, true, false], Enumerable.Range(0, 5).Select(_ => sandoogh.TryAddChest(large)).ToArray());
        ChestSlot first = new(1), second = new(2);
        first.StartClock_qev();
        second.StartClock_qev();
        Assert.Equal(ChestSlotState.Locked, second.State);
        World.Clock.ShiftWallClock(TimeSpan.FromDays(-30));
        Assert.Equal(3 * 3600, first.SecondsUntilOpen);
        World.Clock.ShiftWallClock(TimeSpan.FromHours(2));
        Assert.Equal((ChestSlotState.Counting, 6), (first.State, first.OpenNowGemPrice));
        Assert.Null(first.Open());
        World.Clock.ShiftWallClock(TimeSpan.FromHours(1));
        Assert.NotNull(first.Open());
        Assert.Null(first.Open());
    });

    [Fact]
    public void Later_football_levels_have_the_planned_number_of_goals_and_varied_defences()
    {
        Assert.Equal([5, 4, 2, 3, 2], ((int[])[7, 86, 87, 96, 101]).Select(level => taraaz.CreateLevelPlan(level, 600, random).minGoal_marhale));
        var patterns = taraaz.generat_tarkibHA(25, 5, isVaried: false, random);
        Assert.InRange(Array.IndexOf(patterns, FootballLevelPlan.FreeKickDefencePattern), 1, 3);
        Assert.Equal(4, patterns.Distinct().Count(static pattern => pattern is >= 121 and <= 144));
        Assert.All(Enumerable.Range(1, 700), level => Assert.NotEmpty(taraaz.CreateLevelPlan(level, 600, random).tarkib_RandGOAL));
    }

    [Fact]
    public void A_football_level_keeps_its_two_different_missions_until_it_is_won() => RunInWorld(() =>
    {
        foreach (var plan in Enumerable.Range(1, 120).Select(level => taraaz.CreateLevelPlan(level, 600, random)))
        {
            var missions = mamuriatHaa.chap_mamuriatHA(plan, random);
            Assert.Equal(2, missions.DistinctBy(static mission => mission.Kind).Count());
            World.Storage.Set("football_akharinMarhale", plan.Level - 1);
            mamuriatHaa.chap_mamuriatHA(taraaz.CreateLevelPlan(1, 600, random), random);
            Assert.Equal(missions, mamuriatHaa.chap_mamuriatHA(plan, random));
            var tally = new FootballLevelAttempt(plan, missions);
            while (!tally.IsWon)
            {
                for (var defender = 0; defender < 3 && tally.CurrentDefencePattern != FootballLevelPlan.FreeKickDefencePattern; defender++)
                    tally.CountDribble();
                var markedZone = tally.ChooseTargetZone(random);
                tally.CountShot(new PenaltyShot(ShotResult.Goal, markedZone, 0), markedZone, secondsToChooseZone: 2);
            }
            Assert.Equal(3, tally.tedadStarDaryafSHode);
        }
    });

    [Theory]
    [InlineData(25, 1, false, 1)]
    [InlineData(26, 1, false, 2)]
    [InlineData(30, 3, false, 3)]
    [InlineData(30, 2, true, 0)]
    public void The_football_winning_streak_starts_at_level_26_and_grows_up_to_three(int level, int streakBefore, bool isStreakBroken, int expectedStreak) =>
        RunInWorld(() =>
    {
        World.Storage.Set("numberEftekhar", streakBefore);
        FootballWinStreak.IsStreakBroken = isStreakBroken;
        FootballWinStreak.OnLevelWon(level);
        Assert.Equal((expectedStreak, expectedStreak > streakBefore), (FootballWinStreak.numberEftekhar, FootballWinStreak.HasGrownSinceLastCheck()));
    });
}
