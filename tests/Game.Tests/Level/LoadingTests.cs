/*
 * Loads level 9 from text written in the test and checks what the loader makes of it: the limit,
 * the messages of refused levels, the block layers and the goals for the panel. LoadLevel puts the
 * text and the player's progress into a fresh world before it loads, so no case sees the state of
 * another.
 */
namespace Tarnvik.Game.Tests.Level;

public class LoadingTests
{
    private const string GoalAndBoard = "\ngoal Hearts 9\nboard\ncells\n....\n....\n....";

    /// <summary>
    /// By default level 9 counts as won and no cup has been reached. The level is returned after
    /// its world is disposed, so tests read only its data.
    /// </summary>
    private static LevelData LoadLevel(string text, int cups = 0, int won = 9)
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        using var _ = world.Enter();
        world.Assets.ReplaceText("Levels/Level_9", text);
        world.Store.Set("akharinMarhaleCUP", cups);
        world.Store.Set("akharinMarhale", won);
        return LoadingManager.LoadForPlay(9);
    }

    /// <summary>
    /// With two cups 35 moves lose 9, 34 and 30 lose 7, 16 lose 3 and 15 lose none. One cup, a
    /// limit in seconds, or progress that ends at level 8 leaves the limit whole.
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
    public void In_the_cup_old_levels_have_fewer_moves(string limit, int cups, int played, int won = 9)
    {
        var level = LoadLevel($"{limit}\ncolours 5{GoalAndBoard}", cups, won);
        Assert.Equal(played, level.limit);
        // The number from the text is kept beside the reduced one.
        Assert.Equal(int.Parse(limit.Split(' ')[1]), level.brenmarConfiguredLimit);
    }

    /// <summary>
    /// Cells are named column first, counted from 0. In the last case four colours allow 0 to 3, so
    /// the 4 in column 1, row 2 is refused.
    /// </summary>
    [Theory]
    [InlineData("moves 9\ncolours 1\nboard\ncells\n...", "3 to 6 colours are possible, not 1")]
    [InlineData("moves 0\ncolours 4\nboard\ncells\n...", "it has neither moves nor time")]
    [InlineData("moves 9\ncolours 4", "it has no board")]
    [InlineData("moves 9\ncolours 4\nboard\ncells\n.A.\n...\n.a.\n\nboard\ncells\n.a.\n...\n.A.", "board 2, cell 1,0: pieces would fall in a circle")]
    [InlineData("moves 9\ncolours 4\nboard\npieces\n123\n012\n345", "board 1, cell 1,2: colour 4 is not among the 4 of the level")]
    public void A_level_that_cant_be_built_is_refused_with_the_place(string text, string message)
    {
        Assert.Equal($"Level 9, {message}", Assert.Throws<LevelException>(() => LoadLevel(text)).Message);
    }

    [Fact]
    public void Missing_levels_and_kinds_of_goals_are_named()
    {
        Assert.Equal("Level 9: there is no kind of goal Rain",
            Assert.Throws<LevelException>(() => LoadLevel($"moves 9\ncolours 4\ngoal Rain 3{GoalAndBoard}")).Message);
        // This world gets no replaced text, so level 77 is looked up among the assets themselves.
        using var world = new World();
        using var _ = world.Enter();
        Assert.Equal("Level 77: there is no such level", Assert.Throws<LevelException>(() => LoadingManager.LoadForPlay(77)).Message);
    }

    [Fact]
    public void Boards_of_the_older_form_become_stacks()
    {
        var level = LoadLevel($"moves 9\ncolours 4{GoalAndBoard}\n\nboard layers=0\ncells\n...\n\nlayers 0,0\ncell 0,0 block=SugarSquare blockLayer=2 obstacle=WireBlock\nlayers 1,0\ncell 1,0 block=JellyBlock");
        var board = level.fields[1];
        // The block with blockLayer=2 becomes two layers and the obstacle lies on top, which makes
        // three, although the board line says layers=0.
        Assert.Equal([SquareTypes.SugarSquare, SquareTypes.SugarSquare, SquareTypes.WireBlock],
            board[(0, 0)].blocks.Select(layer => layer.squareType));
        Assert.Equal(3, board.layers);
    }

    [Fact]
    public void The_panel_shows_what_is_to_do_the_least_first_and_the_stars_only_alone()
    {
        // Clovers need 4 and Hearts 9, so Clovers lead although the text names them last.
        Assert.Equal(["Clovers", "Hearts"], Shown("goal Stars 2\ngoal Hearts 9\ngoal Clovers 4"));
        Assert.Equal(["Stars"], Shown("goal Stars 2"));

        static IEnumerable<string> Shown(string goals) =>
            LoadLevel($"moves 9\ncolours 4\n{goals}\nboard\ncells\n....\n....").GetTargetContainersForUI().Select(goal => goal.GetTargetName());
    }
}
