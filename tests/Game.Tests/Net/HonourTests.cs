/*
 * Feeds server text to profile_mgr and checks what the player then sees and what is stored. Each
 * test enters a World, fills the manager with scene objects by hand and calls Reset, and then
 * passes on split records. The first test covers badges and their steps, the second covers cup
 * counts and the stored code.
 */
using Record = Tarnvik.Net.Record;

namespace Tarnvik.Game.Tests.Net;

public class HonourTests
{
    [Theory]
    [InlineData("ch_big2;0", "none")]
    [InlineData("ch_big2;6", "all 16 steps:6")]
    [InlineData("ch_big2;8", "all 79 steps:8")]
    [InlineData("ch_big2;10", "all 10 steps:10")]
    [InlineData("ch_big2;11", "all winner steps:10")]
    [InlineData("ch_big2;15", "all steps:0")]
    [InlineData("ch_big3;15", "all winner steps:10")]
    [InlineData("ch_big3;21", "all steps:0")]
    public void Steps_become_badges(string record, string shown)
    {
        using var world = new World();
        using var _ = world.Enter();
        // The order of these names is also the order in the expected text, because the active ones
        // are joined from this array.
        SceneObject[] things = [.. new[] { "none", "all", "16", "79", "10", "winner" }.Select(static name => new SceneObject(name))];
        SceneObject[] steps = [.. Enumerable.Range(1, 10).Select(static step => new SceneObject($"{step}"))];
        var profile = new profile_mgr();
        var badge = profile.Badges[record.Split(';')[0]];
        (badge.Text_sherakNakarde, badge.neshn_all, badge.neshn_16, badge.neshn_79, badge.neshn_10, badge.neshn_winner) = (things[0], things[1], things[2], things[3], things[4], things[5]);
        badge.pelekan_step = steps;
        profile.Reset();
        // The added record has an unknown key and no number, so it also checks that such a record
        // is skipped without an exception.
        profile.insatiate_statue(Record.Split(record + "~unknown;x~", '~'));
        var seen = string.Join(' ', things.Where(static thing => thing.Active).Select(static thing => thing.Name));
        Assert.Equal(shown, badge.neshn_all.Active ? $"{seen} steps:{steps.Count(static step => step.Active)}" : seen);
    }

    [Fact]
    public void Cups_are_counted_and_a_code_is_kept_for_its_owner_only()
    {
        using var world = new World();
        using var _ = world.Enter();
        world.Store.Set("code_user", "u1");
        var profile = new profile_mgr { Cups = { ["cup_marhaleCup_12"] = new(new("on"), new("off"), new Label("", new TextStyle())) } };
        var cup = profile.Cups["cup_marhaleCup_12"];
        profile.Reset();
        Assert.Throws<FormatException>(() => profile.insatiate_statue(Record.Split("cup_marhaleCup_12;3~cup_marhaleCup_12;~", '~')));
        // The first record was valid, yet its cup is still off: a bad number later in the list
        // must leave nothing half applied.
        Assert.False(cup.On!.Active);
        profile.insatiate_statue(Record.Split("cup_marhaleCup_12;3~", '~'));
        Assert.Equal((true, false, "3"), (cup.On.Active, cup.Off!.Active, cup.Number!.Text));

        // The code is taken from the middle record, whose first field equals code_user, and the u3
        // record after it must not overwrite it.
        foreach (var record in Record.Split("u2;PV1~u1;PV42~u3;PV3~", '~')) profile.insatiate_profile(record);
        Assert.Equal("PV42", world.Store.Text("code_support"));
        Assert.Empty(world.Log.Lines);
    }
}
