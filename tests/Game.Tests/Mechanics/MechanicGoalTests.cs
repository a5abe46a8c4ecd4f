/*
 * Tests how placed objects become goals with a separate count for each board. The first two tests
 * parse the same level of two boards; one appends the goals and advances them, the other changes
 * look and role for the whole level and reads the summary. The last compares the IDs that keep
 * goals apart.
 */
namespace Tarnvik.Game.Tests.Mechanics;

public class MechanicGoalTests
{
    /// <summary>
    /// Both boards have a nougat, while the bird on the first is matched by a cage on the second.
    /// The vase is marked as no goal and must not appear in the counts.
    /// </summary>
    private const string LevelWithBoards = """
        moves 9
        colours 4
        board
        cells
        ......
        ......
        ......
        ......

        mechanic 0,0 nougat
        mechanic 3,0 bird
        mechanic 0,1 vase goal=no
        mechanic 2,1 cover_2 width=2 height=1

        board
        cells
        ......
        ......
        ......
        ......

        mechanic 0,0 nougat
        mechanic 3,0 cage
        mechanic 0,1 cupboard contents=2
        mechanic 2,1 jamshelf width=2
        """;

    [Fact]
    public void Objects_of_one_goal_are_counted_together_board_by_board()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        var level = LevelText.Parse(LevelWithBoards, 1);
        Assert.Empty(MechanicValidation.ValidateLevel(level));
        MechanicGoals.AppendTo(level);
        // Each pair is the amount on the first and second board. Bird and cage share the goal "1
        // 1", and the two cupboard contents give "0 2".
        Assert.Equal(["3 3", "1 1", "4 0", "0 2", "0 4"],
            level.TargetCounters.Select(static goal => $"{goal.MechanicGoal!.ForField(0)} {goal.MechanicGoal.ForField(1)}"));
        Assert.Equal("نوار گز را بشکن (6)", level.TargetCounters[0].targetLevel.runtimeDescription);

        var bars = level.TargetCounters[0];
        // Five steps on a board with three left stop at zero and take nothing from the other
        // board. Board 2 does not exist, so its step changes nothing. Board -1 asks for the sum,
        // here 2 + 0.
        bars.AdvanceMechanic(1, 5);
        bars.AdvanceMechanic(0, 1);
        bars.AdvanceMechanic(2, 1);
        Assert.Equal((2, 0, 2, 2), (bars.MechanicGoal!.ForField(0), bars.MechanicGoal.ForField(1), bars.MechanicGoal.ForField(-1), bars.count));
    }

    [Fact]
    public void An_object_is_given_another_role_or_look_on_all_boards_at_once()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        var level = LevelText.Parse(LevelWithBoards, 1);
        var (bar, blue) = (MechanicAssets.FindDefinition("nougat")!, new MechanicSkin { targetDescription = "نوار آبی را بشکن" });
        // The total stays 6 under the new text, which shows that both boards changed; on one board
        // alone the goal would have split.
        MechanicLevelSettings.SetAppearance(level, bar, blue);
        Assert.Equal("نوار آبی را بشکن (6)", MechanicGoals.Summarize(level)[0].Description);
        MechanicLevelSettings.SetRole(level, bar, isTarget: false);
        Assert.DoesNotContain(MechanicGoals.Summarize(level), goal => goal.Definition == bar);
        // Without its role the bar leaves the summary, but both placements stay on their boards.
        Assert.Equal(2, MechanicLevelSettings.Find(level, bar).Count);
    }

    [Fact]
    public void Covers_of_different_cloth_are_different_goals()
    {
        // Target ID and mode are equal for both covers, so only the name of the sprite can make
        // their IDs differ.
        MechanicPlacement Cover(Sprite art) => new()
        {
            definition = new() { targetId = "cloth", mode = MechanicMode.CoverGrid }, skin = new() { coverStages = [art] },
        };
        using var world = new World();
        using var _ = world.Enter();
        Sprite Art(string name) => Sprite.Make(name, new(128));
        Assert.NotEqual(MechanicGoals.IdFor(Cover(Art("silk"))), MechanicGoals.IdFor(Cover(Art("wool"))));
        Assert.Equal("", MechanicGoals.IdFor(null));
    }
}
