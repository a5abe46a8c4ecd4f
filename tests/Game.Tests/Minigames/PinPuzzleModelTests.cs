/*
 * Checks the pin puzzle's rules, stage validation and pipe geometry directly on PinStage, PinModel
 * and PipeRoute, without a game world. The model tests take a default stage, start it with Begin
 * and drive it through Pull, Pause, Resume and Tick, comparing the returned move with the model's
 * state. The remaining tests need no model: one validates altered copies of stage 3, the others
 * sample the pipe routes of the default stages.
 */
namespace Tarnvik.Game.Tests.Minigames;

public class PinPuzzleModelTests
{
    /// <summary>
    /// Test data counts stages from 1, the list from 0: stage 3 is element 2.
    /// </summary>
    private static PinStage GetDefaultStage(int stageNumber) => PinStages.CreateDefaults()[stageNumber - 1];

    private static PinModel CreateStartedModel(PinStage stage)
    {
        var model = new PinModel(stage);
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
    public void Following_the_hints_wins_every_pin_stage(int stageNumber, string expectedPins)
    {
        var model = CreateStartedModel(GetDefaultStage(stageNumber));
        // Pull returns null as soon as the hint names no pin that can be pulled. That ends the
        // loop after a win and in a dead end alike, so the final state has to be compared as well.
        var pulledPins = "";
        while (model.Pull(model.Hint()) is { } move) pulledPins += move.gate;
        Assert.Equal((expectedPins, PinState.Won), (pulledPins, model.State));
    }

    [Theory]
    [InlineData(1, "1", PinFailure.BridgeNotReady, 0)]
    [InlineData(3, "0", PinFailure.IngredientsLost, 1)]
    [InlineData(4, "01", PinFailure.IngredientsLost, 1)]
    [InlineData(6, "1", PinFailure.HotSpill, 1)]
    [InlineData(8, "24", PinFailure.IngredientsLost, 0)]
    [InlineData(4, "20", PinFailure.None, 2)]
    public void Pulling_a_pin_loses_at_once_if_the_stage_can_no_longer_be_won(int stageNumber, string pinsToPull, PinFailure expectedFailure, int expectedFlows)
    {
        var model = CreateStartedModel(GetDefaultStage(stageNumber));
        // Each digit is a pin index, for example '2' - '0' = 2. ToList carries out all pulls in
        // order before the last move is picked.
        var lastMove = pinsToPull.Select(gate => model.Pull(gate - '0')).ToList()[^1]!;
        // The state is compared with the result of the last move, so the two must agree whether or
        // not the stage is lost. The row "20" is the counterexample: two flows and no failure.
        Assert.Equal((expectedFailure, expectedFlows, model.State), (model.Failure, lastMove.flows.Count, lastMove.result));
    }

    [Fact]
    public void While_a_pin_puzzle_is_paused_its_clock_stops_and_no_pin_can_be_pulled()
    {
        var model = CreateStartedModel(GetDefaultStage(3) with { seconds = 10 });
        model.Pull(1);
        // After pin 1, index -1 does not exist, 1 is already pulled, and 0 is refused because it
        // drains the same tank.
        Assert.All([-1, 0, 1, 3], gate => Assert.Null(model.Pull(gate)));
        model.Pause();
        // These 20 seconds would use up the whole limit of 10 if the pause did not hold the clock.
        model.Tick(20);
        Assert.Null(model.Pull(2));
        model.Resume();
        // Negative and NaN steps must leave the clock alone: 10 - 4 - 4 = 2. The next step of 4
        // overshoots, and the remaining time stops at 0 instead of -2.
        foreach (var seconds in (double[])[4, -1, double.NaN, 4]) model.Tick(seconds);
        Assert.Equal(2, model.Remaining);
        model.Tick(4);
        Assert.Equal((0, PinFailure.Timeout), (model.Remaining, model.Failure));
    }

    [Fact]
    public void An_invalid_pin_stage_is_rejected_with_its_first_error()
    {
        var validStage = GetDefaultStage(3);
        var (tank, waste, bridge) = (validStage.chambers[0], validStage.chambers[1], validStage.chambers[2]);
        // Chamber 7 does not exist in this stage. The first case is still valid, so the ends of an
        // escape gate are not checked against the chambers.
        var exit = new PinGate(7, 7, escape: true);
        (PinStage Stage, string? ErrorStart)[] cases =
        [
            (validStage with { id = new('x', 80), seconds = 300, gates = [exit, new(0, 2)] }, null),
            (validStage with { id = "   " }, "Stage ID"),
            (validStage with { seconds = float.NaN }, "Invalid reward"),
            (validStage with { chambers = [null!] }, "Use 2-9"),
            (validStage with { chambers = [tank, null!] }, "Invalid chamber"),
            (validStage with { chambers = [tank with { x = 341 }, waste, bridge] }, "Chamber outside"),
            (validStage with { chambers = [tank, tank with { kind = ChamberKind.Waste }, bridge] }, "Sinks"),
            (validStage with { chambers = [tank, waste with { x = tank.x + 179, y = tank.y - 159 }, bridge] }, "Chambers overlap"),
            (validStage with { chambers = [tank, waste] }, "Use one or two"),
            (validStage with { gates = [null!, exit] }, "Missing gate"),
            (validStage with { gates = [new(-1, 2), exit] }, "Invalid gate"),
            (validStage with { gates = [new(1, 2), exit] }, "Only tanks"),
            (validStage with { chambers = [tank, waste with { y = tank.y - 199 }, bridge] }, "Flow must"),
            (validStage with { gates = [new(0, 2), new(0, 2), exit] }, "Duplicate gate"),
            (validStage with { gates = [exit, exit] }, "Exactly one"),
        ];
        // Compares just the beginning of the message. For a valid stage the expected value is
        // null, and any error would yield its first character and fail. Order matters too: the
        // waste placed exactly on the tank must report "Sinks", not the overlap.
        Assert.All(cases, candidate => Assert.Equal(candidate.ErrorStart, candidate.Stage.Validate()?[..(candidate.ErrorStart?.Length ?? 1)]));
    }

    [Fact]
    public void The_pins_of_a_tank_have_different_positions_and_no_pipe_runs_behind_a_chamber()
    {
        Assert.Equal([new(-265, 226), new(-155, 182)],
            [PipeRoute.Create(GetDefaultStage(3), 0).PinPosition, PipeRoute.Create(GetDefaultStage(3), 1).PinPosition]);
        // Samples fractions 0.01 to 0.99 of each pipe, leaving out its two ends and the last gate
        // of the stage. A point is hidden if it is less than 95 away horizontally and less than 73
        // vertically from a chamber's centre, including the chambers the pipe connects.
        var hiddenPipes =
            from stage in PinStages.CreateDefaults()
            from gate in Enumerable.Range(0, stage.gates.Length - 1)
            from step in Enumerable.Range(1, 99)
            let point = PipeRoute.Create(stage, gate).GetPointAtFraction(step / 100f)
            where stage.chambers.Any(chamber => MathF.Abs(chamber.x - point.X) < 95 && MathF.Abs(chamber.y - point.Y) < 73)
            select (stage.id, gate);
        Assert.Empty(hiddenPipes);
    }

    [Fact]
    public void No_pin_covers_another_pipe_and_no_chamber_covers_the_door()
    {
        // ToList keeps one set of routes for both loops, so Except can remove the pin's own route
        // even if routes are compared by reference.
        var pinsOnOtherPipes =
            from stage in PinStages.CreateDefaults()
            let routes = Enumerable.Range(0, stage.gates.Length - 1).Select(gate => PipeRoute.Create(stage, gate)).ToList()
            from pin in routes
            from pipe in routes.Except([pin])
            where Enumerable.Range(0, 100).Any(step => System.Numerics.Vector2.Distance(pipe.GetPointAtFraction(step / 100f), pin.PinPosition) < 30)
            select (stage.id, pin.PinPosition);
        Assert.Empty(pinsOnOtherPipes);
        // Both limits must be met to cover the door area: a chamber at x = 200, y = -100 fails,
        // one at x = 195 passes.
        Assert.DoesNotContain(PinStages.CreateDefaults().SelectMany(static stage => stage.chambers),
            static chamber => chamber is { x: > 195, y: < -70 and > -450 });
    }
}
