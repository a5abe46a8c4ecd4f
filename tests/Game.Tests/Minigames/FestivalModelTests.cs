/*
 * Checks the rules of a timed festival in which level wins unlock three gifts: validation, status
 * over time, claiming, change to the next festival, scheduling and saving. The model takes the
 * current time and level as arguments, so tests choose exact seconds around each limit instead of
 * waiting. Most of them build on CreateFestivalWithWins, which starts FirstFestival and records
 * distinct wins. The last two tests cover the JSON codec and the store, which keeps a backup
 * beside the main save.
 */
using static Tarnvik.Minigames.FestivalStatus;

namespace Tarnvik.Game.Tests.Minigames;

public sealed class FestivalModelTests
{
    /// <summary>
    /// Wins count from 1000 up to but not including 2000, and gifts can be claimed until just
    /// before 2500. Goals, rewards and unlock level keep their defaults.
    /// </summary>
    private static readonly FestivalDefinition FirstFestival = new() { eventId = "a", startsUtc = 1000, endsUtc = 2000, claimGraceSeconds = 500 };

    private static FestivalModel CreateFestivalWithWins(int winCount)
    {
        var model = new FestivalModel(new());
        model.Start(FirstFestival, 1000);
        // Each win needs its own key, because a key seen before is refused. Wins above the last
        // goal are not added, so asking for 20 gives 15.
        for (var i = 0; i < winCount; i++) model.RecordWin($"level:{i}", 1000, 30);
        return model;
    }

    [Fact]
    public void An_invalid_festival_definition_is_rejected_with_its_first_error()
    {
        // Replaces only the first gift and keeps three of them, so that an error can come only
        // from the gift under test.
        FestivalDefinition WithFirstReward(FestivalReward firstReward) => FirstFestival with { rewards = [firstReward, new(1), new(1)] };
        (FestivalDefinition Definition, string? ErrorStart)[] cases =
        [
            (FirstFestival with { eventId = new('x', 96), endsUtc = 1000 + 31_622_400, claimGraceSeconds = 2_592_000, goals = [1, 2, 10_000] }, null),
            (FirstFestival with { eventId = new('x', 97), endsUtc = 0 }, "Event"),
            (FirstFestival with { endsUtc = 1001 + 31_622_400, unlockLevel = 0 }, "Invalid event"),
            (FirstFestival with { unlockLevel = 0, goals = [] }, "Invalid unlock"),
            (FirstFestival with { goals = [3, 3] }, "Exactly"),
            (FirstFestival with { goals = [3, 3, 15] }, "Goals"),
            (FirstFestival with { goals = [1, 2, 10_001] }, "Goals"),
            (WithFirstReward(new(1_000_000)), null),
            (WithFirstReward(new()), "Goals"),
            (WithFirstReward(new(5, marmalade: -1)), "Goals"),
        ];
        // Several cases have two faults and so fix the order of checks: id, times, unlock level,
        // number of goals, then goal and reward values. For a valid case the expected value is
        // null; an unexpected error would give an empty string and still fail.
        Assert.All(cases, candidate => Assert.Equal(candidate.ErrorStart, candidate.Definition.Validate()?[..(candidate.ErrorStart?.Length ?? 0)]));
    }

    [Theory]
    [InlineData(999, 30, Upcoming, false)]
    [InlineData(1000, 29, Locked, true)]
    [InlineData(1999, 30, Active, true)]
    [InlineData(2000, 30, ClaimOnly, true)]
    [InlineData(2500, 30, Expired, false)]
    public void Festival_wins_count_until_the_end_and_gifts_can_be_claimed_in_the_grace_period(
        long now, int level, FestivalStatus expectedStatus, bool canClaim)
    {
        var model = CreateFestivalWithWins(8);
        // 8 wins reach the first goal but not the second, so stage 1 is refused throughout. At
        // level 29 the festival is locked, yet the earned gift can be claimed, since CanClaim does
        // not ask for the level.
        Assert.Equal((expectedStatus, canClaim, false), (model.Status(now, level), model.CanClaim(0, now), model.CanClaim(1, now)));
        Assert.Equal(expectedStatus == Active, model.RecordWin("new", now, level));
        // In the active case this fails only because level:0 was already counted by the helper.
        Assert.False(model.RecordWin("level:0", now, level));
    }

    [Fact]
    public void The_next_festival_waits_for_unclaimed_gifts_and_an_ended_one_cannot_restart()
    {
        var nextFestival = FirstFestival with { eventId = "b" };
        var model = CreateFestivalWithWins(20);
        // At 2499 gifts can still be claimed for one more second, so the next festival has to
        // wait.
        Assert.Equal((15, false), (model.State.wins, model.Start(nextFestival, 2499)));

        model.State.pending = new(0, "", []);
        // A claim in progress blocks both ways: no new festival although the claim period is over
        // at 2500, and no second claim at 1500.
        Assert.Equal((false, false), (model.Start(nextFestival, 2500), model.CanClaim(0, 1500)));
        for (var stage = 0; stage < 3; stage++)
        {
            model.State.pending = new(stage, "", []);
            model.FinishPending();
        }
        // With all gifts taken the status is Complete whatever the time or level, and NextStage
        // stays at 2, the last index.
        Assert.Equal((Complete, 2), (model.Status(1, 1), model.NextStage));
        // Nothing is left to claim, so the next festival may start at 1500, before the old one
        // ends. Evaluation runs from left to right, so wins is read from the new festival before
        // the old one is tried again.
        Assert.Equal((true, 0, false), (model.Start(nextFestival, 1500), model.State.wins, model.Start(FirstFestival, 9000)));
    }

    [Fact]
    public void A_clock_that_was_temporarily_behind_removes_no_festival_wins()
    {
        var nextFestival = FirstFestival with { eventId = "b", startsUtc = 3000, endsUtc = 4000 };
        var model = CreateFestivalWithWins(3);
        Assert.True(model.Start(nextFestival, 3100) && model.RecordWin("new", 3200, 30));
        // At second 10 no festival is scheduled, so there is nothing to go back to and b stays in
        // place.
        Assert.Equal((false, "b"), (model.RestoreFestivalForClock(10, scheduledFestival: null), model.State.definition!.eventId));
        Assert.Equal((true, "a", 3), (model.RestoreFestivalForClock(1500, FirstFestival), model.State.definition.eventId, model.State.wins));
        // Returning to b finds its one win again, so going back to a had set that progress aside
        // rather than dropped it.
        Assert.Equal((true, 1, false), (model.Start(nextFestival, 3300), model.State.wins, model.IsInconsistentWithClock(3300)));
    }

    [Fact]
    public void An_inconsistent_festival_state_is_rejected()
    {
        // Each case below changes one property of a valid state. For example, wins = 2 no longer
        // fits the three recorded keys, and 8 wins exceed a last goal of 3.
        var validState = CreateFestivalWithWins(3).State;
        (FestivalState State, string Message)[] cases =
        [
            (validState with { wins = 2 }, "Invalid festival save."),
            (validState with { claimed = [true, true, false] }, "Invalid claimed stage."),
            (CreateFestivalWithWins(8).State with { claimed = [false, true, false] }, "Invalid claimed stage."),
            (CreateFestivalWithWins(8).State with { definition = FirstFestival with { goals = [1, 2, 3] } }, "Invalid progress."),
            (validState with { winsSeen = ["a", "b", "a"] }, "Duplicate wins in save."),
        ];
        Assert.All(cases, candidate => Assert.Equal(candidate.Message, Xunit.Record.Exception(() => new FestivalModel(candidate.State))?.Message));
    }

    [Fact]
    public void A_festival_can_repeat_only_after_the_claim_period_of_the_previous_one()
    {
        const long Start = 1_791_244_800, Hour = 3600;
        var settings = new FestivalSettings { repeatEveryHours = 72 };
        Assert.Null(settings.GetScheduledFestival(Start - 1));
        Assert.Null(settings.GetScheduledFestival(Start + 48 * Hour));
        // 217 hours lie in the fourth round, as 3 * 72 = 216; rounds are numbered from 0, hence
        // the ending _3. Its claim period ends at 216 + 72 = 288, exactly when the next round
        // starts.
        var fourthFestival = settings.GetScheduledFestival(Start + 217 * Hour)!;
        Assert.Equal(("sweet_festival_01_3", Start + 216 * Hour, Start + 288 * Hour),
            (fourthFestival.eventId, fourthFestival.startsUtc, fourthFestival.ClaimPeriodEndsUtc));
        Assert.Equal(new FestivalDefinition().rewards, fourthFestival.rewards);

        // 71 hours would begin a round before the 72 hours of the previous one are over.
        Assert.Throws<ArgumentException>(() => new FestivalSettings { repeatEveryHours = 71 }.GetScheduledFestival(Start));
        Assert.Throws<ArgumentException>(() => new FestivalSettings { durationHours = float.NaN }.GetScheduledFestival(Start));
        // 0.7f is slightly less than 0.7, so the exact product lies just below 2520. Cutting off
        // the fraction would give 2519.
        Assert.Equal(2520, FestivalSettings.ConvertHoursToSeconds(0.7f));
    }

    [Fact]
    public void A_missing_festival_definition_or_gift_claim_is_saved_as_an_empty_record()
    {
        const string SavedJson =
            """{"format":1,"hasDefinition":false,"hasPending":false,"state":{"schema":1,"profile":"local","definition":""" +
            """{"eventId":"","startsUtc":0,"endsUtc":0,"claimGraceSeconds":0,"unlockLevel":0,"goals":[],"rewards":[]},"wins":0,""" +
            """ "claimed":[false,false,false],"winsSeen":[],"retiredEvents":[],"lastObservedUtc":0,"localTest":false,""" +
            """ "pending":{"stage":0,"receipt":"","lines":[]}}}""";
        // A raw string cannot begin with a quote right after its opening quotes, so two pieces
        // above start with a space. The encoder writes none, so they are removed for the
        // comparison.
        Assert.Equal(SavedJson.Replace(" ", ""), FestivalSaveCodec.Encode(new()));
        // The two has-flags decide: the empty records in the text must come back as null, not as
        // objects with empty fields.
        Assert.True(FestivalSaveCodec.Decode(SavedJson) is { definition: null, pending: null });
    }

    [Fact]
    public void A_damaged_festival_save_is_replaced_by_its_backup_or_an_empty_state()
    {
        using var folder = new TemporaryFolder();
        using var world = new World(new WorldOptions());
        using var _ = world.Enter();
        var path = FestivalStore.GetFilePath(folder.Path, "local");
        var store = new FestivalStore(folder.Path, "local");
        store.Save(CreateFestivalWithWins(1).State);
        store.Save(CreateFestivalWithWins(2).State);
        // The second save moved the first one into the backup, so this text holds one win.
        var backupText = File.ReadAllText(path + ".bak");
        // The changed file is still well-formed JSON, so parsing alone would not notice the
        // damage.
        File.WriteAllText(path, File.ReadAllText(path).Replace("\"coins\":50", "\"coins\":99"));

        Assert.Equal((1, true), (store.Load().wins, store.UsedBackup));
        store.Save(CreateFestivalWithWins(3).State);
        // Saving after a fallback must not copy the damaged main file over the good backup, so the
        // backup text is unchanged.
        Assert.Equal((3, backupText), (store.Load().wins, File.ReadAllText(path + ".bak")));

        // A save of another profile is not accepted by a store opened for local. With the backup
        // torn as well, loading starts from an empty state.
        store.Save(new() { profile = "another" });
        File.WriteAllText(path + ".bak", "torn");
        Assert.Equal(0, store.Load().wins);
        // The torn backup is kept under a new name with its text intact, so it can still be
        // examined.
        Assert.Equal((2, "torn"), (Directory.GetFiles(Path.GetDirectoryName(path)!).Length,
            File.ReadAllText(Directory.GetFiles(Path.GetDirectoryName(path)!, "*.bak.damaged-*").Single())));
    }
}
