using Tarnvik.Game.Tests.Cells;

namespace Tarnvik.Game.Tests.Level;

public class LevelFlowTests
{
    private static readonly Vector2 Up = new(0, 1);

    private static string LevelTextWith(string head) => $"""
        colours 5
        stars 10 20 30
        {head}

        {TestLevel.BoardText}
        """;

    [Fact]
    public void A_win_is_stored_and_its_life_comes_back()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3")).Start();
        Assert.Equal(4, game.World.Store.Int("Lifes"));
        var heard = new List<string>();
        game.Do(() =>
        {
            LevelManager.OnTurnEnd += () => heard.Add("turn");
            LevelManager.OnMenuComplete += () => heard.Add("menu");
            LevelManager.OnWin += () => heard.Add("win");
        });

        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        game.World.Run(5);

        var store = game.World.Store;
        Assert.Equal(["turn", "menu", "win"], heard);
        Assert.Equal((5, TestLevel.LevelNumber, TestLevel.LevelNumber + 1, 1),
            (store.Int("Lifes"), store.Int("akharinMarhale"), store.Int("ReachedLevel"), store.Int("win_inDay_gerefteShode")));
        Assert.Equal(3, store.Int($"Level.{TestLevel.LevelNumber}.StarsCount"));
        Assert.True(store.Int($"Score{TestLevel.LevelNumber}") > 0);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(2.5f)]
    public void The_goals_of_a_level_stay_as_long_when_another_one_was_left_just_before(float secondsInOther)
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3"));
        var usual = Open();
        game.World.RunUntil(() => !IsTold(), 5);
        var whole = game.World.Clock.Time - usual;
        Leave();
        Open();
        game.World.Run(secondsInOther);
        Leave();
        var began = Open();
        game.World.RunUntil(() => !IsTold(), 5);
        Assert.Equal(whole, game.World.Clock.Time - began, 0.05);

        void Leave() => game.Do(() => game.Manager.GameStatus = GameState.Map);

        bool IsTold() => game.Manager.panel_start_level_car!.ActiveInHierarchy;

        double Open()
        {
            game.Do(GUIUtils.StartGame);
            Assert.True(game.World.RunUntil(IsTold, 5), game.StateDescription);
            return game.World.Clock.Time;
        }
    }

    [Theory]
    [InlineData('*')]
    [InlineData('w')]
    public void Special_pieces_left_on_the_board_go_off_before_a_win(char piece)
    {
        using var game = new TestLevel(LevelTextWith("moves 1\ngoal StarSweets 3").Replace("401234", $"40123{piece}")).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.PreWinAnimations), game.StateDescription);
        Assert.Single(game.Do(() => game.Manager.field!.GetAllExtaItems()));
        Assert.True(game.World.RunUntil(() => game.Manager.field!.GetAllExtaItems().Count == 0, 1.9f), game.StateDescription);
        Assert.Empty(game.Errors);
    }

    /// <summary>Also who taps at once, and what lies behind wire.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1.5f)]
    [InlineData(9)]
    public void Nothing_special_is_left_when_the_stars_come_and_the_finale_counts(float patience)
    {
        using var game = new TestLevel("""
            moves 20
            colours 5
            stars 10 20 30
            goal StarSweets 3

            board
            cells   layer   pieces
            ......  ......  |01*3-
            ......  ......  w1234b
            ......  ..w...  1-340b
            ......  ......  2340*w
            ......  ......  |4012b
            ......  ......  *0-w3|
            """).Start();
        game.Do(() => game.Manager.GameStatus = GameState.PreWinAnimations);
        game.World.Run(Math.Min(patience, 2));
        game.Do(() => game.Manager.skipWin |= patience < 2);
        Assert.True(game.WaitForState(GameState.Win, 0.5f), game.StateDescription);
        var before = game.Do(static () => LevelManager.Score);
        game.World.Run(0.72f);
        Assert.Empty(game.Do(() => game.Manager.field!.GetAllExtaItems().FindAll(static piece => !piece.destroying)));
        var score = game.Do(static () => LevelManager.Score);
        Assert.True(score > before);
        game.World.Run(5);
        Assert.Equal((score, score, 0), (game.World.Store.Int($"Score{TestLevel.LevelNumber}"), game.Do(static () => LevelManager.Score),
            game.Do(() => game.Manager.field!.GetAllExtaItems().Count)));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Any_win_earns_the_star_that_opens_the_next_level()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3").Replace("stars 10 20 30", "stars 900000 900001 900002")).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal(1, game.World.Store.Int($"Level.{TestLevel.LevelNumber}.StarsCount"));
    }

    /// <summary>Nor does a level that is there for trying things out move the player on the map.</summary>
    [Theory]
    [InlineData(TestLevel.LevelNumber, 950)]
    [InlineData(20_001, 3)]
    public void An_old_level_won_again_only_raises_its_own_results(int level, int won)
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3"));
        var store = game.World.Store;
        store.Set("akharinMarhale", won);
        store.Set("ReachedLevel", won + 1);
        store.Set($"Score{level}", 1_000_000);
        game.Start().Manager.currentLevel = level;
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
        Assert.Equal((won, won + 1, 1_000_000, 0, 3), (store.Int("akharinMarhale"), store.Int("ReachedLevel"),
            store.Int($"Score{level}"), store.Int("show_iconFararZur_inMainScene"), store.Int($"Level.{level}.StarsCount")));
    }

    [Theory]
    [InlineData("goal StarSweets 3", GameState.PreWinAnimations)]
    [InlineData("goal StarSweets 3 until-moves-out", GameState.PreWinAnimations)]
    [InlineData("goal Hearts 90", GameState.PreFailed)]
    public void The_last_move_decides(string goal, GameState end)
    {
        using var game = new TestLevel(LevelTextWith("moves 1\n" + goal)).Start();
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(end, 15), game.StateDescription);
    }

    /// <summary>What decides may still fly when the board has come to rest.</summary>
    [Theory]
    [InlineData(1, "turn win")]
    [InlineData(2, "turn board")]
    public void Each_move_ends_before_what_it_has_decided(int boards, string expected)
    {
        const string Board = """


            board
            cells   layer   pieces
            ......  sss...  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  234012

            big 1,0 Marshmallow 1x1
            """;
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 10 20 30\ngoal Marshmallow{string.Concat(Enumerable.Repeat(Board, boards))}").Start();
        var heard = new List<string>();
        game.Do(() =>
        {
            game.Manager.WinStarted.Add(_ => heard.Add("win"));
            LevelManager.OnTurnEnd += () => heard.Add("turn");
            LevelManager.OnSublevelChanged += () => heard.Add("board");
        });
        game.Swap(1, 1, Up);
        game.World.Run(8);
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Fact]
    public void A_goal_that_waits_for_the_last_move_doesnt_end_the_level_before()
    {
        using var game = new TestLevel(LevelTextWith("moves 3\ngoal StarSweets 3 until-moves-out")).Start();
        game.Swap(1, 1, Up);
        game.World.Run(10);
        Assert.Equal(GameState.Playing, game.State);
    }

    [Fact]
    public void A_lost_level_offers_more_moves_once_and_can_go_on()
    {
        using var game = new TestLevel(LevelTextWith("moves 1\ngoal Hearts 90"));
        var (panel, word) = game.Do(() => (new SceneObject("PreFailed") { Active = false }, game.Manager.FailedWord!));
        game.Do(() =>
        {
            var menus = new MenuReference { PreFailed = panel };
            game.World.Scenes.Add(new SceneObject("menus") { Components = [menus], Children = [panel] });
            game.Manager.SetWindows(new LevelWindows(game.Manager, menus));
        });
        game.Start().Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.PreFailed, 15), game.StateDescription);
        game.World.Run(0.5f);

        // The player goes on at once: the word and the panel of the first failure must not come later.
        game.Do(() =>
        {
            game.Data.limit = 1;
            game.Manager.GameStatus = GameState.Playing;
            game.Manager.GameStatus = GameState.PreFailed;
        });
        game.World.Run(0.8f);
        Assert.False(word.Active);
        game.World.Run(0.3f);
        Assert.True(word.Active);
        Assert.False(panel.Active);
        game.World.Run(2);
        Assert.True(panel.Active);
    }

    [Fact]
    public void Boards_follow_each_other_and_the_last_one_stays_until_the_level_is_decided()
    {
        const string text = """
            moves 9
            colours 5
            stars 10 20 30
            goal SugarSquare
            goal Hearts 90

            board
            cells   layer   pieces
            ......  sss...  101234
            ......  ......  012340
            ......  ......  123401
            ......  ......  234012

            board
            cells   layer   pieces
            ......  ......  101234
            ......  ......  012340
            ......  ......  123401
            ......  ...s..  234012
            """;
        using var game = new TestLevel(text).Start();
        Assert.Equal([-0.9f, 14.1f], game.Manager.fieldBoards.Select(board => MathF.Round(board.Object.Position.X, 3)));
        // Counted by hand, the hearts would hold the level on its first board.
        game.Data.TargetCounters[1].targetLevel.CanSwithSublevel = true;

        game.Swap(1, 1, Up);
        Assert.True(game.World.RunUntil(() => game.Manager.CurrentSubLevel == 2 && game.Manager.GameStatus == GameState.Playing, 30), game.StateDescription);
        Assert.Equal(1, game.Data.currentSublevelIndex);
        game.Manager.noTip = true;
        game.Do(() => game.Manager.field!.fieldData.switchSublevelNoMatch = true);
        game.Swap(1, 1, Up);
        game.World.Run(10);
        Assert.Equal(GameState.Playing, game.State);
    }

    /// <summary>The first swap bursts three stars, and hearts could still be matched.</summary>
    [Theory]
    [InlineData("130021", "......", 2)]
    [InlineData("130021", "...|..", 1)]
    [InlineData("131021", "......", 1)]
    public void A_board_that_is_never_filled_is_left_once_nothing_wanted_can_be_had_there(string row, string special, int board)
    {
        var text = $"""
            moves 9
            colours 5
            stars 1 2 3
            goal StarSweets 20

            board never-reshuffled left-when-stuck
            cells   pieces  pieces
            ......  101234  ......
            ......  012340  {special}
            ......  {row}  ......
            ......  003302  ......

            {string.Join('\n', Enumerable.Range(0, 6).Select(static column => $"cell {column},0 entry=no"))}

            {TestLevel.BoardText}
            """;
        using var game = new TestLevel(text).Start();
        game.Swap(1, 1, Up);
        game.World.Run(6);
        Assert.Equal((board, GameState.Playing, 8), (game.Manager.CurrentSubLevel, game.State, game.Data.limit));
    }

    [Fact]
    public void Time_runs_out_while_the_level_is_played()
    {
        using var game = new TestLevel(LevelTextWith("seconds 4\ngoal Hearts 90")).Start();
        game.World.Run(2.5f);
        Assert.Equal(2, game.Data.limit);
        Assert.True(game.WaitForState(GameState.PreFailed, 5), game.StateDescription);
    }

    [Fact]
    public void A_level_that_cant_be_played_costs_nothing_and_leads_back_to_the_map()
    {
        using var game = new TestLevel("moves 5\ncolours 5\nboard\ncells\n>v..\n^<..\n....");
        game.Do(GUIUtils.StartGame);
        game.World.Run(1);
        Assert.Equal((GameState.Map, 5), (game.State, game.World.Store.Int("Lifes")));
        Assert.NotNull(game.Do(() => game.World.Scenes.Find("LevelNotice")));
        Assert.Equal($"Level {TestLevel.LevelNumber}, board 1, cell 0,0: pieces would fall in a circle", Assert.Single(game.Errors));
    }

    [Fact]
    public void A_way_straight_into_a_level_that_cant_be_played_ends_on_the_map()
    {
        using var world = new World(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });
        TarnvikGame.Start(world, new LaunchOptions { StartLevel = 99_999, WonLevels = 5 });
        world.Run(1);
        using var _ = world.Enter();
        Assert.Equal(GameState.Map, LevelManager.GetGameStatus);
        Assert.Single(world.Scenes.AllObjects(), thing => thing.Name == "LevelNotice");
    }

    [Fact]
    public void Nothing_of_an_abandoned_level_reaches_into_the_next()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3")).Start();
        var manager = game.Manager;
        var arrived = false;
        game.Do(() =>
        {
            MechanicBoard.Ensure(manager.field!)
                .FlySprite(game.World.Assets.Sprite("item_01"), Vector2.Zero, Vector2.One, null, 0, () => arrived = true);
            manager.noTip = manager.skipWin = true;
            manager.chaleshRuzane_khersi = 3;
            manager.chaleshBig_rahrah = 2;
            manager.GameStatus = GameState.Map;
            Assert.DoesNotContain(game.World.Scenes.AllComponents<Item>(), piece => piece.IsActive);
        });
        game.Start();
        game.World.Run(3);

        Assert.False(arrived);
        Assert.Empty(manager.animateItems);
        Assert.Single(manager.fieldBoards);
        Assert.Equal((false, false, 0, 0f),
            (manager.noTip, manager.skipWin, manager.chaleshRuzane_khersi, manager.chaleshBig_rahrah));
        game.Swap(1, 1, Up);
        Assert.True(game.WaitForState(GameState.Win), game.StateDescription);
    }

    [Fact]
    public void A_restart_loads_the_scene_anew_and_pays_again()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal StarSweets 3")).Start();
        var old = game.Manager;
        game.Do(old.RestartLevel);
        Assert.True(game.World.RunUntil(() => game.Manager != old && game.Manager.GameStatus == GameState.Playing, 30), game.StateDescription);
        Assert.Equal(3, game.World.Store.Int("Lifes"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Boosters_chosen_before_the_level_lie_on_its_board()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal Hearts 90"));
        game.World.Store.Set("Stripes", 2);
        (game.Manager.BoostStriped, game.Manager.BoostColorfullBomb) = (3, 1);
        game.Start();
        var kinds = game.Do(() => game.Manager.field!.GetItems().Select(piece => piece.currentType).ToList());
        Assert.Equal(3, kinds.Count(kind => kind is ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED));
        Assert.Single(kinds, ItemsTypes.MULTICOLOR);
        Assert.Equal((1, 0, 0), (game.World.Store.Int("Stripes"), game.World.Store.Int("MulticolorCandy"), game.Manager.BoostStriped));
    }

    [Fact]
    public void Boosters_chosen_before_the_level_strike_nothing_yet()
    {
        using var game = new TestLevel("moves 5\ncolours 5\ngoal SugarSquare\n\nboard\ncells  layer\n.....  sssss\n.....  sssss\n.....  sssss\n.....  .....\n\nmechanic 2,3 comb\n");
        game.Manager.BoostStriped = 12;
        game.Start();
        Assert.Equal([15, 1], game.Do(() => game.Data.TargetCounters.Select(static goal => goal.GetCount(false)).ToArray()));
        Assert.Equal(0, game.Do(() => game.Manager.field!.GetSquare(2, 3)!.Mechanic!.State.Progress));
    }

    [Fact]
    public void A_state_set_again_enters_again_without_a_new_revision()
    {
        using var game = new TestLevel(LevelTextWith("moves 5\ngoal Hearts 90")).Start();
        var manager = game.Manager;
        var revision = manager.stateRevision67;
        game.Do(() =>
        {
            manager.GameStatus = GameState.Playing;
            Assert.Equal(revision, manager.stateRevision67);
            Assert.False(manager.findMatchesStarted);
            manager.GameStatus = GameState.PreFailed;
            manager.GameStatus = GameState.Playing;
            Assert.Equal(revision + 2, manager.stateRevision67);
            Assert.True(manager.findMatchesStarted);
        });
    }

    [Fact]
    public void A_cage_takes_the_hit_and_its_piece_falls_on_as_it_is()
    {
        using var game = new TestLevel("""
            moves 9
            colours 5
            stars 10 20 30
            goal Hearts 90

            board
            cells  layer  pieces
            ....   ....   0234
            ....   w...   1012
            ....   ....   1123
            ....   ....   3402
            """).Start();
        // A square of four, one of them caged: the bear is born in another.
        game.Swap(2, 1, new Vector2(-1, 0));
        game.World.Run(1);
        game.WaitUntilSettled();
        Assert.Null(new RandomMovePlayer(game, 1).FindFault());
        var pieces = game.Do(() => game.Manager.field!.GetItems());
        Assert.Single(pieces, piece => piece.currentType == ItemsTypes.MARMALADE);
        Assert.DoesNotContain(pieces, piece => piece.NextType != ItemsTypes.NONE);
    }

    [Fact]
    public void A_swap_lets_go_of_a_piece_that_is_destroyed_and_used_again_meanwhile()
    {
        using var game = new TestLevel(LevelTextWith("moves 9\ngoal Hearts 90")).Start();
        game.Swap(4, 3, new Vector2(0, -1));
        game.World.Run(0.05f);
        game.Do(() => game.Manager.field!.GetSquare(4, 3)!.Item!.DestroyItem());
        game.World.Run(0.5f);
        game.WaitUntilSettled();
        Assert.Null(new RandomMovePlayer(game, 1).FindFault());
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("board", 3)]
    [InlineData("board never-reshuffled", 0)]
    public void A_board_that_never_gets_a_move_again_ends_the_level(string board, int shuffles)
    {
        using var game = new TestLevel($"moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 9\n\n{board}\ncells\n.#.\n.#.");
        var seen = 0;
        game.Do(() => LevelManager.OnLevelLoaded += () => seen++);
        game.Start();
        Assert.True(game.WaitForState(GameState.GameOver, 60), game.StateDescription);
        Assert.Equal(shuffles, seen - 1);
    }
}
