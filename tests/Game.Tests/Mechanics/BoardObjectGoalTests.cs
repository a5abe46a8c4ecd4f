/*
 * Checks how objects placed on a level's boards turn into the level's goals. Two tests parse the
 * same two-board text inside an entered World, then count, restyle or demote its objects through
 * MechanicGoals and MechanicLevelSettings. The third compares the goal ids of placements built in
 * memory.
 */
namespace Tarnvik.Game.Tests.Mechanics;

public class BoardObjectGoalTests
{
    private const string TwoBoardLevelText = """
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
    public void Each_board_counts_its_own_objects_for_a_shared_goal()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        var level = LevelFileFormat.Parse(TwoBoardLevelText, 1);
        Assert.Empty(MechanicValidation.ValidateLevel(level));
        MechanicGoals.AppendTo(level);
        // Each string is what remains on board 0 and on board 1. Nougat counts 3 on each board,
        // the bird and the cage share the goal "1 1", cover_2 gives 2 cells times 2 layers, the
        // cupboard its 2 contents and the jamshelf 4. The vase is absent because of goal=no.
        Assert.Equal(["3 3", "1 1", "4 0", "0 2", "0 4"],
            level.TargetCounters.Select(static goal => $"{goal.MechanicGoal!.ForField(0)} {goal.MechanicGoal.ForField(1)}"));
        Assert.Equal("نوار گز را بشکن (6)", level.TargetCounters[0].targetLevel.runtimeDescription);

        var nougatGoal = level.TargetCounters[0];
        // Five steps on board 1 stop at its remaining 3 and don't eat into board 0, and the call
        // for board 2, which the level doesn't have, changes nothing. ForField(-1) is the sum of
        // the boards, so 3 + 3 becomes 2 + 0.
        nougatGoal.AdvanceMechanic(1, 5);
        nougatGoal.AdvanceMechanic(0, 1);
        nougatGoal.AdvanceMechanic(2, 1);
        Assert.Equal((2, 0, 2, 2),
            (nougatGoal.MechanicGoal!.ForField(0), nougatGoal.MechanicGoal.ForField(1), nougatGoal.MechanicGoal.ForField(-1), nougatGoal.count));
    }

    [Fact]
    public void Changing_how_an_object_looks_or_whether_it_is_a_goal_affects_all_boards()
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        var level = LevelFileFormat.Parse(TwoBoardLevelText, 1);
        var (nougat, blueSkin) = (BoardObjectRegistry.FindObjectDefinition("nougat")!, new MechanicSkin { targetDescription = "نوار آبی را بشکن" });
        MechanicLevelSettings.SetAppearance(level, nougat, blueSkin);
        Assert.Equal("نوار آبی را بشکن (6)", MechanicGoals.Summarize(level)[0].Description);
        MechanicLevelSettings.SetRole(level, nougat, isTarget: false);
        Assert.DoesNotContain(MechanicGoals.Summarize(level), goal => goal.Definition == nougat);
        // Find still returns both nougats, one per board, since the role only takes them out of
        // the goals.
        Assert.Equal(2, MechanicLevelSettings.Find(level, nougat).Count);
    }

    [Fact]
    public void Covers_with_different_sprites_are_separate_goals()
    {
        MechanicPlacement CreateCover(Sprite sprite) => new()
        {
            definition = new() { targetId = "cloth", mode = MechanicMode.CoverGrid }, skin = new() { coverStages = [sprite] },
        };
        using var world = new World();
        using var _ = world.Enter();
        Sprite CreateSprite(string name) => Sprite.Create(name, new(128));
        // Both covers share targetId and mode, so the sprite of the cover stage is what tells
        // their ids apart.
        Assert.NotEqual(MechanicGoals.IdFor(CreateCover(CreateSprite("silk"))), MechanicGoals.IdFor(CreateCover(CreateSprite("wool"))));
        Assert.Equal("", MechanicGoals.IdFor(null));
    }
}
