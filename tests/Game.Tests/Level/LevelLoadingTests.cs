/*
 * Checks how level text becomes playable LevelData: the move limit, the goals, the block layers
 * and the messages for invalid levels. LoadLevel replaces the text of level 9 in the memory of a
 * fresh world, stores the player's progress and then loads the level as the game would, so no
 * level file is changed.
 */
namespace Tarnvik.Game.Tests.Level;

public class LevelLoadingTests
{
    /// <summary>
    /// The text begins with a line break, so it can follow directly after the last header line of a
    /// test.
    /// </summary>
    private const string GoalAndBoardText = "\ngoal Hearts 9\nboard\ncells\n....\n....\n....";

    private static LevelData LoadLevel(string levelText, int cupLevel = 0, int highestWonLevel = 9)
    {
        using var world = new World(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });
        using var _ = world.Enter();
        world.Assets.OverwriteTextInMemory("Levels/Level_9", levelText);
        // The progress must be stored before loading, because the move limit depends on it.
        world.Storage.Set("akharinMarhaleCUP", cupLevel);
        world.Storage.Set("akharinMarhale", highestWonLevel);
        return LoadingManager.LoadForPlay(9);
    }

    /// <summary>
    /// The cup takes off 9 moves at 35, 7 at 34 and 30, 5 at 22, and 3 at 16, so 34 moves leave
    /// more than 35 do. Nothing is taken off at 15 moves, at cup level 1, from a time limit, or if
    /// level 9 hasn't been won yet.
    /// </summary>
    [Theory]
    [InlineData("moves 35", 2, 26)]
    [InlineData("moves 34", 2, 27)]
    [InlineData("moves 30", 2, 23)]
    [InlineData("moves 22", 5, 17)]
    [InlineData("moves 16", 2, 13)]
    [InlineData("moves 15", 2, 15)]
    [InlineData("moves 30", 1, 30)]
    [InlineData("seconds 30", 2, 30)]
    [InlineData("moves 30", 2, 30, 8)]
    public void Levels_replayed_in_the_cup_have_fewer_moves(string limitLine, int cupLevel, int expectedLimit, int highestWonLevel = 9)
    {
        var level = LoadLevel($"{limitLine}\ncolours 5{GoalAndBoardText}", cupLevel, highestWonLevel);
        Assert.Equal(expectedLimit, level.limit);
        // The number from the level text is kept beside the reduced limit.
        Assert.Equal(int.Parse(limitLine.Split(' ')[1]), level.brenmarConfiguredLimit);
    }

    /// <summary>
    /// In the endless loop case, board 1 has the same two letters the other way round and is
    /// accepted, so the message must name board 2. In the colour case, 3 is the highest valid
    /// digit, and only the first wrong cell is reported, not the 5 after it.
    /// </summary>
    [Theory]
    [InlineData("moves 9\ncolours 1\nboard\ncells\n...", "3 to 6 colours are allowed, not 1")]
    [InlineData("moves 0\ncolours 4\nboard\ncells\n...", "it has neither moves nor time")]
    [InlineData("moves 9\ncolours 4", "it has no board")]
    [InlineData("moves 9\ncolours 4\nboard\ncells\n.A.\n...\n.a.\n\nboard\ncells\n.a.\n...\n.A.", "board 2, cell 1,0: pieces would fall in an endless loop")]
    [InlineData("moves 9\ncolours 4\nboard\npieces\n123\n012\n345", "board 1, cell 1,2: colour 4 is too high, because the level has 4 colours, counted from 0")]
    public void An_unplayable_level_is_rejected_with_the_board_and_cell_of_the_mistake(string text, string expectedMessage)
    {
        Assert.Equal($"Level 9, {expectedMessage}", Assert.Throws<InvalidLevelException>(() => LoadLevel(text)).Message);
    }

    [Fact]
    public void The_error_names_a_missing_level_or_an_unknown_goal_type()
    {
        Assert.Equal("Level 9: unknown goal Rain",
            Assert.Throws<InvalidLevelException>(() => LoadLevel($"moves 9\ncolours 4\ngoal Rain 3{GoalAndBoardText}")).Message);
        using var world = new World();
        using var _ = world.Enter();
        Assert.Equal("Level 77 doesn't exist", Assert.Throws<InvalidLevelException>(() => LoadingManager.LoadForPlay(77)).Message);
    }

    [Fact]
    public void Cells_of_the_old_level_format_are_converted_to_block_layers()
    {
        var level = LoadLevel($"moves 9\ncolours 4{GoalAndBoardText}\n\nboard layers=0\ncells\n...\n\nlayers 0,0\ncell 0,0 block=SugarSquare blockLayer=2 obstacle=WireBlock\nlayers 1,0\ncell 1,0 block=JellyBlock");
        var board = level.fields[1];
        // A blockLayer of 2 becomes two separate sugar layers, and the obstacle comes last, on top
        // of them.
        Assert.Equal([SquareTypes.SugarSquare, SquareTypes.SugarSquare, SquareTypes.WireBlock],
            board[(0, 0)].blocks.Select(layer => layer.squareType));
        // The board text says 0 layers, but the deepest cell needs 3, and that number is used.
        Assert.Equal(3, board.layers);
    }

    [Fact]
    public void The_goal_panel_lists_the_smallest_goal_first_and_hides_stars_if_there_are_other_goals()
    {
        // Hearts are written before clovers, but 4 is less than 9. The stars would come first with
        // 2, but are left out.
        Assert.Equal(["Clovers", "Hearts"], GetDisplayedGoals("goal Stars 2\ngoal Hearts 9\ngoal Clovers 4"));
        Assert.Equal(["Stars"], GetDisplayedGoals("goal Stars 2"));

        static IEnumerable<string> GetDisplayedGoals(string goalLines) =>
            LoadLevel($"moves 9\ncolours 4\n{goalLines}\nboard\ncells\n....\n....").GetTargetContainersForUI().Select(goal => goal.GetTargetName());
    }
}
