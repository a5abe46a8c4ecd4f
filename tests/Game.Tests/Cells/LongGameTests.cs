/*
 * Plays long random games on boards that each combine different blocks, spawners and currents. For
 * every board name the test builds a level from its text, and then repeats one cycle:
 * RandomMovePlayer makes a move, the world runs until nothing is pending, and FindBoardProblem
 * inspects the result. If no swap would have an effect, the pieces are recoloured instead. The
 * first problem ends the test with the move number and the board as text.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Cells;

/// <summary>
/// Makes many random moves on each of several boards. After each move, the board must be ready for the next one, without errors or stuck cells.
/// </summary>
public class LongGameTests
{
    /// <summary>
    /// Counts turns of the loop for each board, so a turn that only recolours the pieces uses up
    /// one of them too.
    /// </summary>
    private const int MovesToPlay = 1430;

    /// <summary>
    /// Each text may begin with goal lines, and the level itself starts at the word "board". The
    /// key is also the name of the test case, and its beginning decides the number of colours.
    /// </summary>
    private static readonly Dictionary<string, string> boards = new()
    {
        ["growing blocks, spawners, bombs"] = """
            board bomb-turns=99999
            cells      layer      pieces
            .........  .........  .........
            .........  .........  .t.....t.
            .........  .........  .........
            .........  .........  .........
            .........  .........  .........
            .........  .........  ..l...l..
            .........  .........  .........
            .........  .........  .........
            .........  cc.....cc  .........

            spawner 4,0 drops=TimeBomb chance=0.1 or=SpiralBlock or-chance=0.1
            spawner 2,0 drops=MULTICOLOR chance=0.2
            spawner 6,0 drops=MARMALADE chance=0.3 or=HORIZONTAL_STRIPED or-chance=0.2
            """,
        ["a pot"] = """
            board
            cells      layer
            .........  .........
            .........  .........
            .........  .........
            .........  .........
            .........  ....p....
            .........  .........
            .........  .........
            .........  .........
            .........  cc.....cc
            """,
        ["cages, biscuits, sugar"] = """
            board
            cells      layer      layer
            .........  .........  .........
            .........  .........  .........
            .........  .sssssss.  .........
            .........  .sSSSSSs.  .........
            .........  .sSsssSs.  ....w....
            .........  .sSSSSSs.  .W.....W.
            .........  b.......b  .........
            .........  BB..i..BB  .........
            .........  bbb.i.bbb  .........
            """,
        ["teleports, holes, fruits"] = """
            goal Cherries 100000
            goal Pistachios 100000

            board
            cells
            #.......#
            .........
            ..A...B..
            ####.####
            ..a...b..
            .........
            #.......#
            """,
        ["four gravities, jelly"] = """
            goal JellyBlock

            board
            cells      layer
            >>>>v<<<<  wwww.wwww
            >>>>v<<<<  .........
            >>>>v<<<<  ..W...W..
            ....v....  ...iii...
            ....v....  .........
            ^^^^v^^^^  jjjj.jjjj
            ^^^^v^^^^  b.b...b.b
            ^^^^v^^^^  .........
            """,
        ["marshmallows, big blocks"] = """
            goal Marshmallow

            board
            cells      layer
            .........  .........
            .........  .........
            .........  .........
            .........  .ss...ss.
            .........  .ss...ss.
            .........  ...sss...
            .........  ...sss...
            .........  .........
            .........  .........

            big 1,3 Marshmallow 2x2
            big 6,3 Marshmallow 2x2
            big 4,7 BigBlock 2x2
            """,
        ["three colours, walls"] = """
            board
            cells
            #.......#
            .........
            ....#....
            ...###...
            ....#....
            .........
            #.......#

            wall 1,1 right 2
            wall 6,4 up 2
            """,
    };

    /// <summary>
    /// Only the names are passed on, and the test looks up the text. This keeps the long board
    /// texts out of the test names.
    /// </summary>
    public static TheoryData<string> BoardNames => [.. boards.Keys];

    [Theory]
    [MemberData(nameof(BoardNames))]
    public void The_board_stays_valid_after_every_move_of_a_long_game(string boardName)
    {
        // A board plays with three colours only if its name starts with "three", so renaming that
        // key would change the test without any error.
        var colours = boardName.StartsWith("three", StringComparison.Ordinal) ? 3 : 5;
        var (goals, board) = SplitGoalsAndBoard(boards[boardName]);
        // The limits for moves and hearts are far above what 1430 turns can use, so the level
        // shouldn't end early. The fixed seeds, here and for the player, give the same random
        // sequences in each run, which helps to repeat a failure.
        using var game = new TestLevel($"moves 100000\ncolours {colours}\nstars 1 2 3\ngoal Hearts 1000000\n{goals}\n\n{board}", seed: 7).Start();
        var player = new RandomMovePlayer(game, seed: 7);
        for (var move = 0; move < MovesToPlay; move++)
        {
            if (player.TryMakeRandomMove())
            {
                // One frame has to pass first, so that the swap can start its work. Otherwise the
                // condition below might already hold before anything has moved.
                game.World.RunFrame();
                // The result of the wait isn't needed here. If work is still pending after the
                // limit, FindBoardProblem reports it.
                game.World.RunUntil(() => !game.Manager.HasPendingBoardWork67(), 30);
            }
            else
            {
                // Without a possible swap the game would stand still for the rest of the loop. The
                // new colours must not form matches by themselves, and the next turn then looks
                // for moves again.
                game.RunInWorld(() => ColouringWithoutMatches.RecolourPieces(game.Manager.field!, colours));
                game.World.RunForSeconds(1);
            }
            // After a turn that only recoloured, LastMoveDescription still describes the swap
            // before it.
            if (player.FindBoardProblem() is { } problem)
                Assert.Fail($"move {move}, {player.LastMoveDescription}: {problem}\n{game.RunInWorld(() => player.BoardAsText)}");
        }
    }

    private static (string Goals, string Board) SplitGoalsAndBoard(string text)
    {
        // The first "board" ends the goals, so no goal line may contain that word. A text that
        // starts with it gives empty goals, and a text without it throws, because the index is
        // then -1.
        var at = text.IndexOf("board", StringComparison.Ordinal);
        return (text[..at].Trim(), text[at..]);
    }
}
