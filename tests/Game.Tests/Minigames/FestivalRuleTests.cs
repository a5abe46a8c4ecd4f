/*
 * Pins down, second by second and limit by limit, how a festival with three win goals behaves.
 * CreateWithWins brings a model to a known count inside FirstFestival, and the tests then pass in
 * other times, levels or altered states. Model tests need no clock or world, because the time is
 * an argument. Saving is tested apart from that: first the text the codec writes, then a
 * FestivalStore on a temporary folder whose files are damaged on purpose between calls.
 */
using static Tarnvik.Minigames.FestivalStatus;

namespace Tarnvik.Game.Tests.Minigames;

public sealed class FestivalRuleTests
{
    /// <summary>
    /// One shared definition for the tests; since with makes a changed copy, they vary it without
    /// touching each other's data. With the grace added, it ends at 2000 + 500 = 2500.
    /// </summary>
    private static readonly FestivalDefinition FirstFestival = new() { eventId = "a", startsUtc = 1000, endsUtc = 2000, claimGraceSeconds = 500 };

    private static FestivalModel CreateWithWins(int wins)
    {
        var model = new FestivalModel(new());
        model.Start(FirstFestival, 1000);
        // Level 30 is high enough to play and 1000 is the first valid second, so wins count until
        // the last goal of 15 is reached.
        for (var i = 0; i < wins; i++) model.RecordWin($"level:{i}", 1000, 30);
        return model;
    }

    [Fact]
    public void A_definition_is_refused_for_its_first_fault()
    {
        // The other two gifts stay valid, so the outcome depends on the first alone.
        FestivalDefinition Gift(FestivalReward first) => FirstFestival with { rewards = [first, new(1), new(1)] };
        (FestivalDefinition Definition, string? Begins)[] cases =
        [
            (FirstFestival with { eventId = new('x', 96), endsUtc = 1000 + 31_622_400, claimGraceSeconds = 2_592_000, goals = [1, 2, 10_000] }, null),
            (FirstFestival with { eventId = new('x', 97), endsUtc = 0 }, "Event"),
            (FirstFestival with { endsUtc = 1001 + 31_622_400, unlockLevel = 0 }, "Invalid event"),
            (FirstFestival with { unlockLevel = 0, goals = [] }, "Invalid unlock"),
            (FirstFestival with { goals = [3, 3] }, "Exactly"),
            (FirstFestival with { goals = [3, 3, 15] }, "Goals"),
            (FirstFestival with { goals = [1, 2, 10_001] }, "Goals"),
            (Gift(new(1_000_000)), null),
            (Gift(new()), "Goals"),
            (Gift(new(5, marmalade: -1)), "Goals"),
        ];
        // Only the beginning of a message is compared, so its details may change, but not which
        // fault is reported first.
        Assert.All(cases, one => Assert.Equal(one.Begins, one.Definition.Validate()?[..(one.Begins?.Length ?? 0)]));
    }

    [Theory]
    [InlineData(999, 30, Upcoming, false)]
    [InlineData(1000, 29, Locked, true)]
    [InlineData(1999, 30, Active, true)]
    [InlineData(2000, 30, ClaimOnly, true)]
    [InlineData(2500, 30, Expired, false)]
    public void Wins_count_until_the_end_and_gifts_wait_until_the_grace_is_over(long now, int level, FestivalStatus status, bool claims)
    {
        var model = CreateWithWins(8);
        // The limits belong to the later phase: 1000 is already open, 2000 is already claim-only
        // and 2500 is already expired. The gift can be claimed even at level 29, because only
        // playing depends on the level.
        Assert.Equal((status, claims, false), (model.Status(now, level), model.CanClaim(0, now), model.CanClaim(1, now)));
        // A new win counts in the Active phase alone; in the claim-only phase the gifts remain,
        // but progress is closed.
        Assert.Equal(status == Active, model.RecordWin("new", now, level));
        Assert.False(model.RecordWin("level:0", now, level));
    }

    [Fact]
    public void The_next_festival_waits_for_unclaimed_gifts_and_an_old_one_never_returns()
    {
        var next = FirstFestival with { eventId = "b" };
        var model = CreateWithWins(20);
        // The wins stop at 15, the last goal, and one second of grace still holds the next
        // festival back.
        Assert.Equal((15, false), (model.State.wins, model.Start(next, 2499)));

        model.State.pending = new(0, "", []);
        // An unfinished claim outlives the grace: even at 2500 it keeps the next festival from
        // replacing the state that the claim belongs to.
        Assert.Equal((false, false), (model.Start(next, 2500), model.CanClaim(0, 1500)));
        for (var stage = 0; stage < 3; stage++)
        {
            model.State.pending = new(stage, "", []);
            // FinishPending marks the stage as claimed and clears the pending claim; stages are
            // finished in order, from 0 to 2.
            model.FinishPending();
        }
        Assert.Equal((Complete, 2), (model.Status(1, 1), model.NextStage));
        // Once all three gifts are taken there is no need to wait for 2500. The new festival
        // begins with 0 wins, and the old id is refused afterwards.
        Assert.Equal((true, 0, false), (model.Start(next, 1500), model.State.wins, model.Start(FirstFestival, 9000)));
    }

    [Fact]
    public void A_clock_that_is_behind_for_a_while_costs_no_sweets()
    {
        var next = FirstFestival with { eventId = "b", startsUtc = 3000, endsUtc = 4000 };
        var model = CreateWithWins(3);
        // Starting b at 3100 is allowed because the grace of a ended at 2500. Its single win is
        // what the last check looks for.
        Assert.True(model.Start(next, 3100) && model.RecordWin("new", 3200, 30));
        Assert.Equal((false, "b"), (model.RestoreForClock(10, due: null), model.State.definition!.eventId));
        // Back at 1500 festival a is due again, and it returns with its three wins instead of
        // starting from 0.
        Assert.Equal((true, "a", 3), (model.RestoreForClock(1500, FirstFestival), model.State.definition.eventId, model.State.wins));
        // When the clock is right again, b returns with its win and the state agrees with the
        // time.
        Assert.Equal((true, 1, false), (model.Start(next, 3300), model.State.wins, model.ContradictsClock(3300)));
    }

    [Fact]
    public void A_state_that_no_play_leads_to_is_refused()
    {
        // Valid by itself, so each refusal comes from the one changed property. In the last case
        // three keys do match three wins, but a appears twice.
        var sound = CreateWithWins(3).State;
        (FestivalState State, string Message)[] cases =
        [
            (sound with { wins = 2 }, "Invalid festival save."),
            (sound with { claimed = [true, true, false] }, "Invalid claimed stage."),
            (CreateWithWins(8).State with { claimed = [false, true, false] }, "Invalid claimed stage."),
            (CreateWithWins(8).State with { definition = FirstFestival with { goals = [1, 2, 3] } }, "Invalid progress."),
            (sound with { winsSeen = ["a", "b", "a"] }, "Duplicate wins in save."),
        ];
        // The constructor does the checking, so a bad save is stopped before a model exists. If it
        // threw nothing, the message would be null and the case would fail.
        Assert.All(cases, one => Assert.Equal(one.Message, Xunit.Record.Exception(() => new FestivalModel(one.State))?.Message));
    }

    [Fact]
    public void The_schedule_repeats_and_leaves_the_grace_free()
    {
        const long Start = 1_791_244_800, Hour = 3600;
        var settings = new FestivalSettings { repeatEveryHours = 72 };
        Assert.Null(settings.ScheduledFestivalAt(Start - 1));
        // Wins are over after 48 hours, and the remaining 24 of the 72 are left for claiming, so
        // no festival is scheduled at that hour.
        Assert.Null(settings.ScheduledFestivalAt(Start + 48 * Hour));
        // One hour into round 3, counted from 0: its start is rounded down from hour 217 to hour
        // 216, and the round number becomes part of the id, so each round is a festival of its
        // own.
        var fourth = settings.ScheduledFestivalAt(Start + 217 * Hour)!;
        Assert.Equal(("sweet_festival_01_3", Start + 216 * Hour, Start + 288 * Hour), (fourth.eventId, fourth.startsUtc, fourth.GraceEndsUtc));
        Assert.Equal(new FestivalDefinition().rewards, fourth.rewards);

        // A repeat shorter than festival and grace together is an error when the schedule is
        // asked, as is a duration that is not a number.
        Assert.Throws<ArgumentException>(() => new FestivalSettings { repeatEveryHours = 71 }.ScheduledFestivalAt(Start));
        Assert.Throws<ArgumentException>(() => new FestivalSettings { durationHours = float.NaN }.ScheduledFestivalAt(Start));
        // The result must be rounded, since the float lies a little below 0.7 and 2519 would
        // otherwise come out.
        Assert.Equal(2520, FestivalSettings.Hours(0.7f));
    }

    [Fact]
    public void What_is_absent_is_written_as_an_empty_record()
    {
        // Fixes the names and order of the fields on disk. Absent parts are written as empty
        // records, and hasDefinition and hasPending tell them apart from real ones.
        const string Written =
            """{"format":1,"hasDefinition":false,"hasPending":false,"state":{"schema":1,"profile":"local","definition":""" +
            """{"eventId":"","startsUtc":0,"endsUtc":0,"claimGraceSeconds":0,"unlockLevel":0,"goals":[],"rewards":[]},"wins":0,""" +
            """ "claimed":[false,false,false],"winsSeen":[],"retiredEvents":[],"lastObservedUtc":0,"localTest":false,""" +
            """ "pending":{"stage":0,"receipt":"","lines":[]}}}""";
        // Only the expected text contains spaces, needed where a raw string piece starts with a
        // quote. Decode below reads the spaced form, so blanks between fields must be accepted.
        Assert.Equal(Written.Replace(" ", ""), FestivalSaveCodec.Encode(new()));
        Assert.True(FestivalSaveCodec.Decode(Written) is { definition: null, pending: null });
    }

    [Fact]
    public void A_damaged_save_falls_back_to_its_backup_and_with_a_damaged_one_begins_anew()
    {
        using var folder = new TemporaryFolder();
        using var world = new World(new WorldSetup());
        using var _ = world.Enter();
        var path = FestivalStore.FilePathOf(folder.Path, "local");
        var store = new FestivalStore(folder.Path, "local");
        store.Save(CreateWithWins(1).State);
        store.Save(CreateWithWins(2).State);
        var backup = File.ReadAllText(path + ".bak");
        // Changes a reward amount but leaves the JSON readable. Load has to recognise the altered
        // content and take the backup with one win, not this file with two.
        File.WriteAllText(path, File.ReadAllText(path).Replace("\"coins\":50", "\"coins\":99"));

        Assert.Equal((1, true), (store.Load().wins, store.UsedBackup));
        store.Save(CreateWithWins(3).State);
        // The backup still equals the text read earlier, so the damaged main file was not rotated
        // into its place.
        Assert.Equal((3, backup), (store.Load().wins, File.ReadAllText(path + ".bak")));

        // Now both sources fail: the main save belongs to another profile and the backup is not a
        // save at all.
        store.Save(new() { profile = "another" });
        File.WriteAllText(path + ".bak", "torn");
        Assert.Equal(0, store.Load().wins);
        // Two files remain after the load, and exactly one of them is the set-aside backup with
        // its old text, so falling back to an empty state does not erase it.
        Assert.Equal((2, "torn"), (Directory.GetFiles(Path.GetDirectoryName(path)!).Length,
            File.ReadAllText(Directory.GetFiles(Path.GetDirectoryName(path)!, "*.bak.damaged-*").Single())));
    }
}
