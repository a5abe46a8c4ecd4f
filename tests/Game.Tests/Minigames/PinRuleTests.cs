/*
 * Tests what a pull does in the pin puzzle's model, which stages are accepted, and where pipes,
 * pins and chambers may lie. Models are created from the default stages, put into play by Begin
 * and then changed step by step, with no display or real clock: time moves through Tick alone. The
 * layout tests turn the gates into PipeRoute objects and measure distances at sampled points.
 */
namespace Tarnvik.Game.Tests.Minigames;

public class PinRuleTests
{
    private static PinStage DefaultStage(int number) => PinStages.CreateDefaults()[number - 1];

    private static PinModel CreateStartedModel(PinStage stage)
    {
        var model = new PinModel(stage);
        // A new model still has to be begun before the tests pull pins or advance its clock.
        model.Begin();
        return model;
    }

    [Theory]
    [InlineData(1, "01")]
    [InlineData(2, "012")]
    [InlineData(3, "12")]
    [InlineData(4, "0213")]
    [InlineData(5, "01234")]
    [InlineData(6, "0234")]
    [InlineData(7, "0314")]
    [InlineData(8, "01256")]
    public void The_hints_lead_through_every_stage(int stage, string pulls)
    {
        var model = CreateStartedModel(DefaultStage(stage));
        // Records the pins actually pulled, so the test fixes the exact order of the hints and not
        // merely the win. The loop relies on Pull returning null for the hint given after the last
        // move.
        var pulled = "";
        while (model.Pull(model.Hint()) is { } move) pulled += move.gate;
        Assert.Equal((pulls, PinState.Won), (pulled, model.State));
    }

    [Theory]
    [InlineData(1, "1", PinFailure.BridgeNotReady, 0)]
    [InlineData(3, "0", PinFailure.IngredientsLost, 1)]
    [InlineData(4, "01", PinFailure.IngredientsLost, 1)]
    [InlineData(6, "1", PinFailure.HotSpill, 1)]
    [InlineData(8, "24", PinFailure.IngredientsLost, 0)]
    [InlineData(4, "20", PinFailure.None, 2)]
    public void A_pull_runs_as_far_as_it_can_and_loses_at_once_when_no_way_is_left(int stage, string pulls, PinFailure failure, int flows)
    {
        var model = CreateStartedModel(DefaultStage(stage));
        // The list forces the earlier pulls to run, since they prepare the state for the last one.
        // In "24" pin 2 is pulled first, and the assertions then look at pin 4.
        var last = pulls.Select(gate => model.Pull(gate - '0')).ToList()[^1]!;
        // The number of flows shows how far the last pull got: stage 6 loses after one flow, stage
        // 1 before any liquid moves.
        Assert.Equal((failure, flows, model.State), (model.Failure, last.flows.Count, last.result));
    }

    [Fact]
    public void A_tank_has_one_outlet_and_a_pause_holds_pins_and_clock()
    {
        // The short limit of 10 seconds lets a few steps reach the end. The default stage itself
        // is not altered, because "with" makes a copy.
        var model = CreateStartedModel(DefaultStage(3) with { seconds = 10 });
        model.Pull(1);
        // Pin 0 is a second outlet of the tank that pin 1 has just emptied, so it is refused like
        // the used pin and the index -1.
        Assert.All([-1, 0, 1, 3], gate => Assert.Null(model.Pull(gate)));
        model.Pause();
        model.Tick(20);
        Assert.Null(model.Pull(2));
        model.Resume();
        // Of these steps just the two fours count, leaving 2 seconds. A NaN that got into the sum
        // would make the remaining time NaN for good.
        foreach (var seconds in (double[])[4, -1, double.NaN, 4]) model.Tick(seconds);
        Assert.Equal(2, model.Remaining);
        // Takes 4 from the last 2 seconds: the clock must end at exactly 0 and the stage must be
        // lost by timeout.
        model.Tick(4);
        Assert.Equal((0, PinFailure.Timeout), (model.Remaining, model.Failure));
    }

    [Fact]
    public void A_stage_is_refused_for_its_first_fault()
    {
        var good = DefaultStage(3);
        // Gates refer to chambers by these positions, so new(0, 2) runs from the tank to the
        // bridge and new(1, 2) wrongly starts at the waste.
        var (tank, waste, bridge) = (good.chambers[0], good.chambers[1], good.chambers[2]);
        var exit = new PinGate(7, 7, escape: true);
        (PinStage Stage, string? Fault)[] cases =
        [
            (good with { id = new('x', 80), seconds = 300, gates = [exit, new(0, 2)] }, null),
            (good with { id = "   " }, "Stage ID"),
            (good with { seconds = float.NaN }, "Invalid reward"),
            (good with { chambers = [null!] }, "Use 2-9"),
            (good with { chambers = [tank, null!] }, "Invalid chamber"),
            (good with { chambers = [tank with { x = 341 }, waste, bridge] }, "Chamber outside"),
            (good with { chambers = [tank, tank with { kind = ChamberKind.Waste }, bridge] }, "Sinks"),
            (good with { chambers = [tank, waste with { x = tank.x + 179, y = tank.y - 159 }, bridge] }, "Chambers overlap"),
            (good with { chambers = [tank, waste] }, "Use one or two"),
            (good with { gates = [null!, exit] }, "Missing gate"),
            (good with { gates = [new(-1, 2), exit] }, "Invalid gate"),
            (good with { gates = [new(1, 2), exit] }, "Only tanks"),
            (good with { chambers = [tank, waste with { y = tank.y - 199 }, bridge] }, "Flow must"),
            (good with { gates = [new(0, 2), new(0, 2), exit] }, "Duplicate gate"),
            (good with { gates = [exit, exit] }, "Exactly one"),
        ];
        // Cuts the message to the length of the expected beginning. Several stages have more than
        // one fault, so the order of the checks is fixed too: a lone null chamber must be reported
        // for the number of chambers, not as an invalid one.
        Assert.All(cases, one => Assert.Equal(one.Fault, one.Stage.Validate()?[..(one.Fault?.Length ?? 1)]));
    }

    [Fact]
    public void Two_outlets_keep_apart_and_no_pipe_vanishes_behind_a_chamber()
    {
        // The two pins of the tank are 110 apart horizontally and 44 vertically.
        Assert.Equal([new(-265, 226), new(-155, 182)], [PipeRoute.Create(DefaultStage(3), 0).PinPosition, PipeRoute.Create(DefaultStage(3), 1).PinPosition]);
        // The end points are skipped because a pipe meets its chambers there. From 1 percent on,
        // the pipe must be outside the box around each chamber: an offset of (94, 72) is hidden,
        // (95, 0) is not.
        var hidden =
            from stage in PinStages.CreateDefaults()
            from gate in Enumerable.Range(0, stage.gates.Length - 1)
            from step in Enumerable.Range(1, 99)
            let place = PipeRoute.Create(stage, gate).PointAt(step / 100f)
            where stage.chambers.Any(chamber => MathF.Abs(chamber.x - place.X) < 95 && MathF.Abs(chamber.y - place.Y) < 73)
            select (stage.id, gate);
        Assert.Empty(hidden);
    }

    [Fact]
    public void No_pin_lies_on_another_pipe_and_no_chamber_on_the_door()
    {
        // Each pin is measured against the other pipes of its stage at 100 points from fraction 0
        // to 0.99. A distance of 30 or more is enough.
        var crossed =
            from stage in PinStages.CreateDefaults()
            let routes = Enumerable.Range(0, stage.gates.Length - 1).Select(gate => PipeRoute.Create(stage, gate)).ToList()
            from pin in routes
            from pipe in routes.Except([pin])
            where Enumerable.Range(0, 100).Any(step => System.Numerics.Vector2.Distance(pipe.PointAt(step / 100f), pin.PinPosition) < 30)
            select (stage.id, pin.PinPosition);
        Assert.Empty(crossed);
        // Tests chamber centres against an open rectangle; a centre exactly on x = 195, y = -70 or
        // y = -450 is allowed.
        Assert.DoesNotContain(PinStages.CreateDefaults().SelectMany(static stage => stage.chambers),
            static chamber => chamber is { x: > 195, y: < -70 and > -450 });
    }
}
