using Tarnvik.Game.Tests.Level;

namespace Tarnvik.Game.Tests.LevelUi;

/// <summary>The states and windows of a level against what a player can do, with the real pointer and keys.</summary>
public sealed class MomentTests
{
    private const string Timed = $"seconds 100\ncolours 5\nstars 1 2 3\ngoal Hearts 90\n\n{PlayedLevel.Board}\n";
    private const string Gear = "btn_setting_gamPlay";

    /// <summary>How each moment is reached from a level in play.</summary>
    private static readonly Dictionary<string, Action<PlayedLevel>> ways = new()
    {
        ["glide"] = static game => Enter(game, GameState.PrepareGame),
        ["play"] = static _ => { },
        ["armed"] = static game => game.Tap("Boost_FreeMove"),
        ["settings"] = static game => game.Tap(Gear),
        ["booster shop"] = static game => game.Tap("Boost_Bomb"),
        ["coin shop"] = static game => game.Tap("Boost_Bomb").Tap("btn_buy"),
        ["notice"] = static game => game.Do(static () => LevelNotice.Show("خبر")),
        ["time is up"] = TimeIsUp,
        ["offer"] = Offer,
        ["receipt"] = static game =>
        {
            Offer(game);
            game.Tap("btn_continue");
        },
        ["lost"] = static game => Enter(game, GameState.GameOver),
        ["celebration"] = static game => Enter(game, GameState.PreWinAnimations),
        ["after the celebration"] = static game => Enter(game, GameState.Win),
        ["stars"] = static game => Enter(game, GameState.Win, seconds: 1),
        ["won"] = static game => Enter(game, GameState.Win, seconds: 5),
    };

    /// <summary>An empty text: nothing changes. The armed booster is the free move, which counts as no move.</summary>
    [Theory]
    // moment, what is seen, after Escape, after the gear, after a drag on the board, does the clock run
    [InlineData("glide", "WaitForPopup", "WaitForPopup Settings still", "WaitForPopup Settings still", "", false)]
    [InlineData("play", "Playing", "Playing Settings still", "Playing Settings still", "Playing moved", true)]
    [InlineData("armed", "Playing armed", "Playing", "Playing Settings armed still", "Playing", true)]
    [InlineData("settings", "Playing Settings still", "Playing", "", "", false)]
    [InlineData("booster shop", "Playing BoostShop still", "Playing", "", "", false)]
    [InlineData("coin shop", "Playing BoostShop GemsShop still", "Playing BoostShop still", null, null, false)]
    [InlineData("notice", "Playing LevelNotice still", "Playing", "", "", false)]
    [InlineData("time is up", "PreFailed", "PreFailed Settings still", "PreFailed Settings still", "", false)]
    [InlineData("offer", "PreFailed PreFailed", "GameOver MenuFailed", "", "", false)]
    [InlineData("receipt", "Playing PaidConfirmation", "", "", "", false)]
    [InlineData("lost", "GameOver MenuFailed", "Map", "", "", false)]
    [InlineData("celebration", "PreWinAnimations", "Win", "Win", "Win", null)]
    [InlineData("after the celebration", "Win", "", "", "", false)]
    [InlineData("stars", "Win Panel_win_levelCompelete", "", "", "", false)]
    [InlineData("won", "Win MenuComplete", "Map", "", "", false)]
    public void Every_input_does_something_sensible_or_nothing(string moment, string seen, string escape, string? gear, string? drag, bool? runs)
    {
        Check(escape, static game => game.Press("Escape"));
        // In the coin shop, wares lie where gear and board are.
        if (gear != null) Check(gear, static game => game.Tap(Gear));
        if (drag != null) Check(drag, static game => game.Hold(1, 1).DragTo(1, 0).LetGo());
        if (runs == null) return;
        using var waiting = Reach(moment);
        var seconds = waiting.Data.limit;
        waiting.World.Run(1.1f);
        Assert.Equal(runs, waiting.Data.limit < seconds);

        void Check(string expected, Action<PlayedLevel> input)
        {
            using var game = Reach(moment);
            Assert.Equal(seen, Look(game));
            input(game);
            Assert.Equal(expected == "" ? seen : expected, Look(game));
            Assert.Empty(game.Errors);
        }
    }

    [Fact]
    public void A_piece_that_was_pressed_in_time_is_not_swapped_after_it()
    {
        using var game = Reach("play").Hold(1, 1);
        TimeIsUp(game);
        game.DragTo(1, 0).LetGo();
        Assert.Equal("PreFailed", Look(game));
    }

    [Theory]
    [InlineData(0.2f)]
    [InlineData(2)]
    public void The_windows_of_a_win_never_open_over_the_map(float seconds)
    {
        using var game = Reach("play");
        Enter(game, GameState.Win, seconds);
        Enter(game, GameState.Map, seconds: 5);
        Assert.Equal("Map", Look(game));
    }

    [Fact]
    public void Who_leaves_during_the_glide_finds_the_map_where_the_pin_stands()
    {
        using var game = new PlayedLevel(Timed);
        for (var level = 1; level <= 120; level++) game.World.Store.Set(Player.StarsKey(level), 3);
        game.Do(static () => Player.HighestLevel = 120);
        Enter(game, GameState.Map);
        var place = game.Manager.Object.WorldPosition;
        game.Do(GUIUtils.StartGame);
        game.World.Run(0.3f);
        game.Tap(Gear).Tap("btn_leave").World.Run(3);
        Assert.Equal(place, game.Manager.Object.WorldPosition);
    }

    [Theory]
    [InlineData(2, "Playing")]
    [InlineData(0, "Playing Settings LiveShop still")]
    public void Starting_anew_costs_a_heart_and_without_one_the_level_stays(int hearts, string seen)
    {
        using var game = Reach("settings");
        var first = game.Manager;
        game.Do(() => Hearts.Spend(Hearts.Count - hearts));
        game.Tap("btn_again").World.Run(4);
        Assert.Equal((seen, hearts == 0, Math.Max(0, hearts - 1)), (Look(game), game.Manager == first, game.Do(static () => Hearts.Count)));
    }

    [Fact]
    public void A_won_level_is_played_again_without_a_complaint_in_the_log()
    {
        using var game = Reach("play");
        game.World.Store.Set(Player.StarsKey(1), 3);
        Enter(game, GameState.PreWinAnimations, seconds: 12);
        game.Tap("btn_again").World.Run(4);
        Assert.Equal("Playing", Look(game));
        Assert.DoesNotContain(game.World.Log.Lines, static line => line.Level != LogLevel.Info);
    }

    private static PlayedLevel Reach(string moment)
    {
        var game = new PlayedLevel(Timed);
        game.World.Store.Set("FreeMove", 1);
        game.World.Store.Set("Bomb", 0);
        game.World.Store.Set("coinNumber", 20);
        ways[moment](game.Start());
        game.World.Run(0.05f);
        return game;
    }

    private static void Enter(PlayedLevel game, GameState state, float seconds = 0.05f)
    {
        game.Do(() => game.Manager.gameStatus = state);
        game.World.Run(seconds);
    }

    private static void TimeIsUp(PlayedLevel game)
    {
        game.Data.limit = 1;
        Assert.True(game.Reaches(GameState.PreFailed), game.Report);
    }

    private static void Offer(PlayedLevel game)
    {
        TimeIsUp(game);
        game.World.Run(4);
    }

    /// <summary>The state, the windows from back to front, and what else has happened.</summary>
    private static string Look(PlayedLevel game) => game.Do(() =>
    {
        string[] others = ["GemsShop", "LevelNotice", "PaidConfirmation", "Panel_win_levelCompelete"];
        var windows = game.World.Scenes.Everything().Where(thing => thing.ActiveInHierarchy && (thing is Window || others.Contains(thing.Name)));
        List<string> words = [game.State.ToString(), .. windows.Select(static window => window.Name)];
        if (game.Manager.ActivatedBoost != null) words.Add("armed");
        if (game.Manager.moveID > 0) words.Add("moved");
        if (game.World.Clock.TimeScale == 0) words.Add("still");
        return string.Join(' ', words);
    });
}
