/*
 * Runs small levels to see how board objects react to hits, neighbours, goals, turns and the way a
 * level is started or refused. CreateLevel builds the common board, HitWithSpecial strikes a cell
 * directly and hands back the hit so that a test can strike again with the same event, and
 * ObjectAt looks up what now lies on a cell. Effects that need time, such as flights, appear only
 * after the world has run on. The last tests cover the cash challenge, which counts collected
 * objects and wins.
 */
using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.Mechanics;

/// <summary>What objects on one board have to do with hits, with each other and with the level.</summary>
public class BoardObjectTests
{
    /// <summary>
    /// The y axis points up, while rows are numbered from the top, so this leads to the next higher
    /// row.
    /// </summary>
    private static readonly Vector2 Down = new(0, -1);

    /// <summary>The heart in column 1 of the top row completes the line below it.</summary>
    private static TestLevel CreateLevel(string mechanics, string rest = "") => new($"""
        moves 9
        colours 5
        stars 10 20 30

        board
        pieces
        101234
        020340
        ......
        ......
        ......
        ......

        {string.Join('\n', mechanics.Split(", ").Select(static one => "mechanic " + one))}
        {rest}
        """);

    /// <summary>
    /// The result is null once the object is gone, despite the "!", and some tests check exactly
    /// that. Look it up again after a hit, because a cell can then hold a different object.
    /// </summary>
    private static MechanicInstance ObjectAt(TestLevel game, int col, int row) => game.Manager.field!.GetSquare(col, row)!.Mechanic!;

    /// <summary>Strikes a cell the way a special piece does.</summary>
    private static MechanicHit HitWithSpecial(TestLevel game, int col, int row, MechanicHit hit = default) => game.Do(() =>
    {
        // The hit is passed by reference, so a default one comes back as the hit that was really
        // used. Passing it in again repeats the same event; leaving it out starts a new one.
        MechanicInteractions.TryHitTop(game.Manager.field!.GetSquare(col, row), ref hit);
        return hit;
    });

    [Fact]
    public void A_match_counts_once_however_many_sides_it_touches()
    {
        using var game = CreateLevel("1,2 puffs, 4,2 comb").Start();
        // The swap puts the heart between the two in columns 0 and 2 of row 1, directly above the
        // puffs. The comb further right isn't touched and must stay at 0.
        game.Swap(1, 0, Down);
        game.World.Run(0.5f);
        Assert.Equal((1, 0), (ObjectAt(game, 1, 2).State.Progress, ObjectAt(game, 4, 2).State.Progress));
    }

    [Fact]
    public void A_colour_bomb_counts_once_however_many_pieces_burst_around_and_its_partner_by_itself()
    {
        // The hearts above and below the samovar both burst, which counts once together, and the
        // bomb's partner adds the second step. The goal of 99 hearts is out of reach, so the level
        // doesn't end early.
        using var game = new TestLevel("moves 9\ncolours 5\ngoal Hearts 99\n\nboard\npieces\n041234\n.*0142\n041323\n......\n\nmechanic 0,1 samovar\n").Start();
        game.Swap(1, 1, new(1, 0));
        game.World.Run(0.6f);
        Assert.Equal(2, ObjectAt(game, 0, 1).State.Progress);
    }

    [Fact]
    public void What_flies_to_its_goal_counts_when_it_lands()
    {
        using var game = CreateLevel("1,2 cupboard cover-hits=0, 4,2 vase hits=1").Start();
        var goals = game.Data.TargetCounters;
        HitWithSpecial(game, 1, 2);
        HitWithSpecial(game, 4, 2);
        // The item from the cupboard is still in flight, so its goal stays at 4, while the vase
        // counts as soon as it breaks.
        Assert.Equal([4, 0], goals.Select(static goal => goal.count));
        game.World.Run(1);
        Assert.Equal([3, 0], goals.Select(static goal => goal.count));
    }

    [Fact]
    public void What_opens_a_cover_spares_what_lies_below()
    {
        using var game = CreateLevel("2,3 cover_1 width=2 height=1, 2,3 comb", "piece 3,3 colour=0").Start();
        // This hit removes the cover. Striking again with the same one leaves the comb below at 0,
        // and only a new hit moves it on.
        var hit = HitWithSpecial(game, 2, 3);
        Assert.False(ObjectAt(game, 2, 3).IsCover);
        HitWithSpecial(game, 2, 3, hit);
        Assert.Equal(0, ObjectAt(game, 2, 3).State.Progress);
        HitWithSpecial(game, 2, 3);
        Assert.Equal(1, ObjectAt(game, 2, 3).State.Progress);

        // The piece of the file waits below the other cell.
        HitWithSpecial(game, 3, 3);
        Assert.Equal(0, game.Do(() => game.Manager.field!.GetSquare(3, 3)!.Item?.color));
    }

    [Fact]
    public void Lanterns_burn_one_after_the_other()
    {
        using var game = CreateLevel("0,5 lantern relay=2, 2,3 lantern relay=1, 4,4 lantern relay=3").Start();
        // This lantern is second in the relay and still closed, so the hit does nothing.
        HitWithSpecial(game, 0, 5);
        Assert.Equal((false, true), (ObjectAt(game, 0, 5).State.IsOpen, ObjectAt(game, 2, 3).State.IsOpen));
        HitWithSpecial(game, 2, 3);
        // A lantern takes two hits. The second one puts out relay 1 and opens relay 2, and since
        // that same hit is then repeated on relay 2, its progress has to stay 0. Relay 3 waits for
        // relay 2 and remains closed.
        var last = HitWithSpecial(game, 2, 3);
        HitWithSpecial(game, 0, 5, last);
        Assert.Equal((true, 0, false), (ObjectAt(game, 0, 5).State.IsOpen, ObjectAt(game, 0, 5).State.Progress, ObjectAt(game, 4, 4).State.IsOpen));
        Assert.NotNull(game.Do(() => game.World.Scenes.Find("Relay flame")));
        game.World.Run(0.5f);
        Assert.Null(game.Do(() => game.World.Scenes.Find("Relay flame")));
    }

    [Fact]
    public void Combs_that_touch_run_out_together()
    {
        using var game = CreateLevel("2,3 comb, 3,3 comb, 3,4 comb, 0,5 comb").Start();
        // Both hits go to the comb in the corner of the group of three. Completing it takes the
        // other two along, which lowers the goal from 4 to 1; the comb at 0,5 touches none of them
        // and keeps its progress of 0.
        HitWithSpecial(game, 3, 4);
        HitWithSpecial(game, 3, 4);
        Assert.Null(ObjectAt(game, 2, 3));
        Assert.Equal(1, game.Data.TargetCounters.Single().count);
        Assert.Equal(0, ObjectAt(game, 0, 5).State.Progress);
    }

    [Fact]
    public void Covers_join_those_that_are_as_thick()
    {
        using var game = CreateLevel("1,3 cover_2 width=2 height=2, 3,3 cover_1 width=1 height=1").Start();
        var (thick, thin) = (ObjectAt(game, 1, 3), ObjectAt(game, 3, 3));
        var mechanics = game.Do(() => MechanicBoard.Ensure(game.Manager.field!));
        // The bits are 1 for up, 2 right, 4 down, 8 left and 64 for the corner down left. Cell 1
        // of the thick cover is at 2,3: in layer 1 it also joins the thin cover on its right, but
        // in layer 2 only its own cells, because the thin cover has a single layer.
        int[] Masks() => [mechanics.CoverSurfaceMask(thick, 1, 1), mechanics.CoverSurfaceMask(thick, 1, 2), mechanics.RoundedCoverMask(thin, 0)];
        Assert.Equal([2 + 4 + 8 + 64, 4 + 8 + 64, 8], Masks());
        HitWithSpecial(game, 3, 3);
        // With the thin cover gone, layer 1 loses the 2 for its right side and both layers look
        // the same.
        Assert.Equal([4 + 8 + 64, 4 + 8 + 64, 0], Masks());
    }

    [Fact]
    public void Turns_pass_only_on_the_board_that_is_played()
    {
        const string board = "\nboard bomb-turns=12\npieces\n......\n......\n......\n......\n.....t\n\nmechanic 1,1 gate\n";
        using var game = new TestLevel("moves 9\ncolours 5\n" + board + board).Start();
        Assert.True(new Cells.RandomMovePlayer(game, 1).TryMakeMove());
        game.WaitUntilSettled();
        // The move was made on the first board, so its gate closes and its bomb goes from 12 to
        // 11. The second board hasn't been played and keeps an open gate and 12.
        Assert.Equal([false, true], game.Manager.fieldBoards.Select(static board => board.GetSquare(1, 1)!.Mechanic!.State.IsOpen));
        Assert.Equal([11, 12], game.Manager.fieldBoards.Select(static board => board.GetItems().OfType<itemTimeBomb>().Single().timer));
    }

    // ---- levels that can't be

    private const string InvalidOptionMessage = "(1,2) Porcelain vase: Invalid per-placement override.";

    [Fact]
    public void A_broken_level_is_refused_on_the_map_with_a_word_to_the_player()
    {
        using var game = CreateLevel("1,2 vase hits=-1");
        // The level is opened from the map and Start isn't called, since the refusal must come
        // before play.
        game.Do(() => InitScript.OpenMenuPlay(TestLevel.LevelNumber));
        Assert.NotNull(game.Do(() => game.World.Scenes.Find("LevelNotice")));
        Assert.Equal([$"Invalid mechanics: Board 1: {InvalidOptionMessage}"], game.Errors);
    }

    /// <summary>The fault shows itself only when the boards are built, after the life was paid.</summary>
    [Fact]
    public void A_refused_board_gives_the_life_back()
    {
        using var game = CreateLevel("1,2 vase");
        game.Do(() =>
        {
            // The option is spoiled only when the game is entered, after the check on the map has
            // passed. The error therefore comes from building the board and lacks the "Board 1:"
            // of the earlier check.
            LevelManager.OnEnterGame += () => LevelManager.THIS.levelData!.fields[0].mechanics[0].hitsOverride = -1;
            GUIUtils.StartGame();
        });
        game.World.Run(1);
        // The player is back on the map with all 5 lives.
        Assert.Equal((GameState.Map, 5), (game.State, game.World.Store.Int("Lifes")));
        Assert.Equal([$"Invalid mechanics: {InvalidOptionMessage}"], game.Errors);
        Assert.NotNull(game.Do(() => game.World.Scenes.Find("LevelNotice")));
    }

    // ---- the big challenge

    [Theory]
    [InlineData(3, "1,3 nougat", 5 + 3)]
    [InlineData(4, "1,3 nougat", 5)]
    [InlineData(1, "1,3 nougat", 5 + 3)]
    public void A_win_adds_to_the_running_step_only(int step, string mechanics, int total)
    {
        using var game = CreateLevel(mechanics);
        var store = game.World.Store;
        // The running step and its count of 5 must be stored before the challenge is configured,
        // and both before the start.
        store.Set("user_step_num_chbig", step);
        store.Set($"chbig_tedadBeforLevel_{step}", 5);
        game.Manager.ConfigureCashChallenge(enabled: true, "spring");
        game.Start();
        // The three pieces of the nougat are in columns 1 to 3, so this finishes it. Steps 1 and 3
        // gain these 3 on top of the 5, while step 4 doesn't count nougat and stays at 5.
        for (var col = 1; col <= 3; col++) HitWithSpecial(game, col, 3);
        game.Do(() => LevelManager.Score = 1000);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal((total, "spring"), (store.Int($"chbig_tedadBeforLevel_{step}"), store.Text("cash_v2.ui_event")));
    }

    [Fact]
    public void Only_the_running_try_counts()
    {
        var attempt = new CashChallengeAttempt();
        attempt.Begin(true, "spring", 4);
        var old = attempt.Generation;
        attempt.Begin(true, "spring", 4);
        attempt.Add(4, 2, old);
        // The try runs for step 4, so what is reported for step 3 is dropped.
        attempt.Add(3, 2, attempt.Generation);
        attempt.Add(4, int.MaxValue, attempt.Generation);
        // The count is already at int.MaxValue and stays there instead of overflowing to a
        // negative number.
        attempt.Add(4, 1, attempt.Generation);
        Assert.Equal((int.MaxValue, 0), (attempt.Count(4), attempt.Count(3)));
        // Taking the count empties it, so the same objects can't be paid out twice.
        Assert.Equal((int.MaxValue, 0), (attempt.TakeCount(), attempt.TakeCount()));
        // Without an event name the challenge doesn't open, even though it is enabled.
        attempt.Begin(true, "", 4);
        Assert.False(attempt.Open);
    }

    [Fact]
    public void Three_wins_in_a_row_earn_a_flag()
    {
        var (streak, flags) = (0, "");
        // The streak goes in and comes back through the out parameter. The third win earns the
        // flag and starts the streak afresh, so the fourth earns none.
        for (var win = 0; win < 4; win++) flags += CashChallengeRules.WinFlag(streak, out streak) ? "F" : ".";
        Assert.Equal("..F.", flags);
    }
}
