/*
 * Plays the timed heart-collecting level from start to win, loss, restart or exit, and checks what
 * it pays, shows and saves. StartEscapeLevel seeds the store, records one baseline save and waits
 * until play begins; CollectHearts then feeds hearts straight into the level's script.
 * SaveRecorder keeps the distinct values written at each save, so a test can tell whether ordinary
 * progress was changed along the way. The last test checks the offer rule alone, without a game.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class EscapeTests
{
    /// <summary>Knows what a kill after any of its saves would leave behind.</summary>
    private sealed class SaveRecorder : Store
    {
        private static readonly string[] keys = ["OpenLevel", "akharinMarhale", "akharinMarhaleCUP", "Lifes", "Stripes", WinStreak.Key];

        public HashSet<string> SavedValues { get; } = [];

        /// <summary>
        /// The values are joined in the fixed order of the keys, so two saves give equal text only
        /// if all the values agree.
        /// </summary>
        public string CurrentValues => string.Join(' ', keys.Select(key => Int(key)));

        /// <summary>
        /// Being a set, SavedValues grows only when a save differs from the earlier ones. A single
        /// entry therefore means that no save changed the watched values.
        /// </summary>
        protected override void Write() => SavedValues.Add(CurrentValues);
    }

    /// <param name="ofEvent">Two won levels in a row count toward an event's flag.</param>
    private static TestLevel StartEscapeLevel(SaveRecorder store, bool ofEvent = false)
    {
        var game = new TestLevel(SpecialPieceBoard.LevelFileText, store: store);
        store.Set("akharinMarhale", 20);
        store.Set("coinNumber", 100);
        store.Set(WinStreak.Key, 2);
        // Stripes is one of the recorded keys, so using up this booster during the escape would
        // show as a second entry in SavedValues.
        store.Set("Stripes", 1);
        game.Manager.BoostStriped = 2;
        if (ofEvent)
        {
            game.Manager.ConfigureCashChallenge(true, "cup", static () => 7);
            store.Set(CashChallengeSession.FlagKey("cup"), 2);
        }
        // Setting up may already have caused saves. Clearing first and saving once afterwards
        // makes the seeded values the only baseline; the other order would lose it.
        store.SavedValues.Clear();
        store.Save();
        game.Do(FindEscape(game).load_step_farar);
        Assert.True(game.WaitForState(GameState.Playing, 8));
        return game;
    }

    private static farar_zur FindEscape(TestLevel game) => (farar_zur)game.Manager.farar_zur_script!;

    private static bool IsVisible(TestLevel game, string name) => game.Do(() => game.World.Scenes.Find(name) is { ActiveInHierarchy: true });

    private static void CollectHearts(TestLevel game, int hearts)
    {
        for (var i = 0; i < hearts; i++) game.Do(FindEscape(game).afzayesh_ghalb);
    }

    /// <summary>
    /// With 0 hearts the level is lost after 30 to 50 seconds. With 49 it is still lost, but only
    /// after about 90 to 110, so hearts buy time. With 70 it is won within 12 seconds and the coins
    /// go from 100 to 105.
    /// </summary>
    [Theory]
    [InlineData(0, "Panel_timeOver", 100, 30, 50)]
    [InlineData(49, "Panel_timeOver", 100, 89.9f, 110.1f)]
    [InlineData(70, "Panel_payanBazi", 105, 5, 12)]
    public void It_ends_in_one_panel_pays_once_and_touches_nothing_else(int hearts, string panel, int coins, float earliest, float latest)
    {
        var store = new SaveRecorder();
        using var game = StartEscapeLevel(store);
        var start = game.World.Clock.Time;
        CollectHearts(game, hearts);
        Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        Assert.InRange(game.World.Clock.Time - start, earliest, latest);

        // Enough hearts for another win arrive after the level has ended. If they still counted, a
        // second panel would open or the coins would pass the expected sum.
        CollectHearts(game, EscapeRules.HeartsToEscape);
        game.World.Run(320);
        // Filtering all four end panels by visibility proves that the expected one is open and the
        // other three are not, including those of ordinary levels.
        Assert.Equal([panel], ((string[])["Panel_timeOver", "Panel_payanBazi", "PreFailed", "MenuComplete"]).Where(name => IsVisible(game, name)));
        Assert.Equal((coins, false), (store.Int("coinNumber"), game.Manager.chalesh_fararZur_Active));
        Assert.Equal(coins > 100, store.Int("level_zurFarar_random") == -1);
        // The baseline save is in the set, so equality means both that the later saves matched it
        // and that the current values still do.
        Assert.Equal([store.CurrentValues], store.SavedValues);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void It_begins_with_the_gift_for_wins_in_a_row()
    {
        using var game = StartEscapeLevel(new SaveRecorder());
        // The store was seeded with a streak of 2, which is worth three pieces, as in the ordinary
        // gift tests.
        Assert.Equal(3, game.Do(() => game.World.Scenes.AllComponents<BrenmarStartGift>().Single()).PlacedCount);
    }

    [Theory]
    [InlineData(ItemsTypes.NONE, 0, 1)]
    [InlineData(ItemsTypes.NONE, 1, 0)]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, 0, 0)]
    [InlineData(ItemsTypes.MARMALADE, 0, 0)]
    public void Plain_hearts_count_and_nothing_that_is_made_of_them(ItemsTypes kind, int color, int hearts)
    {
        using var game = StartEscapeLevel(new SaveRecorder());
        var counted = game.Do(() =>
        {
            var piece = game.Manager.field!.GetItems().First(piece => piece.currentType == ItemsTypes.NONE && piece.color == color);
            Item? heir = piece;
            if (kind != ItemsTypes.NONE)
            {
                piece.NextType = kind;
                // The heart test must see the new piece, not the one it replaced. The callback
                // hands it over, and heir is read straight after, so it has to run before
                // ChangeType returns.
                piece.ChangeType(made => heir = made, destroyBlock: false);
            }
            ChallengeProgress.Record(heir, heir!.GetSprite());
            return ((Label)game.World.Scenes.Find("txt_hearts")!).Text;
        });
        Assert.Equal($"{hearts}/{EscapeRules.HeartsToEscape}", counted);
    }

    [Fact]
    public void The_last_heart_wins_in_the_last_second()
    {
        using var game = StartEscapeLevel(new SaveRecorder());
        CollectHearts(game, EscapeRules.HeartsToEscape - 1);
        // One heart is missing and 0.2 seconds of the total time are left, so the win depends on
        // the last heart beating the clock.
        game.World.Run(EscapeRules.TimesOf(game.Manager.currentLevel).TotalSeconds - 0.2f);
        CollectHearts(game, 1);
        game.World.Run(5);
        Assert.True(IsVisible(game, "Panel_payanBazi"));
    }

    [Fact]
    public void A_restart_plays_the_same_escape_for_nothing_and_the_map_ends_it()
    {
        var store = new SaveRecorder();
        using var game = StartEscapeLevel(store);
        var (level, hero) = (game.Manager.currentLevel, store.Int("chEntekhabShode_fararZur"));
        game.Do(game.Manager.RestartLevel);
        game.World.Run(5);
        Assert.Equal((level, hero), (game.Manager.currentLevel, store.Int("chEntekhabShode_fararZur")));
        Assert.True(IsVisible(game, "obj_fararZur"));

        game.Do(() => game.Manager.GameStatus = GameState.Map);
        // An escape without hearts is lost within 50 seconds, so a timer that survived the return
        // to the map would show its panel well before these 120 are over.
        game.World.Run(120);
        Assert.False(IsVisible(game, "Panel_timeOver") || IsVisible(game, "btn_escape"));
        Assert.Equal([store.CurrentValues], store.SavedValues);

        // An ordinary level started afterwards must have its own top panel back and nothing left
        // of the escape.
        game.Start();
        Assert.Equal((TestLevel.LevelNumber, true, false), (game.Manager.currentLevel, IsVisible(game, "TopPanel"), IsVisible(game, "obj_fararZur")));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void After_a_loss_again_means_this_escape_and_at_once()
    {
        using var game = StartEscapeLevel(new SaveRecorder());
        var level = game.Manager.currentLevel;
        // No hearts are collected, so waiting is enough to lose.
        Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        game.Tap("btn_escape_retry").World.Run(3);
        Assert.Equal((level, true, 0), (game.Manager.currentLevel, IsVisible(game, "obj_fararZur"), game.Store.Int("retry_fararZur")));
    }

    [Theory]
    [InlineData("btn_leave", 0, 0)]
    [InlineData("btn_again", 0, 0)]
    [InlineData("btn_escape_retry", 0, 0)]
    [InlineData("btn_escape_done", EscapeRules.HeartsToEscape, 2)]
    public void Who_is_caught_or_gives_up_loses_the_wins_toward_a_flag_and_the_pause_says_so(string way, int hearts, int left)
    {
        using var game = StartEscapeLevel(new SaveRecorder(), ofEvent: true);
        CollectHearts(game, hearts);
        // The btn_escape buttons belong to the end panels, so the level must finish first. The
        // other two are reached through the pause, which has to show the streak warning before one
        // is tapped.
        if (way.StartsWith("btn_escape", StringComparison.Ordinal)) Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        else Assert.True(IsVisible(game.PressKey("Escape"), "streak_warning"));
        game.Tap(way).World.Run(1);
        // The flag count starts at 2. Being caught or giving up sets it to 0, while winning the
        // escape leaves it at 2 and does not raise it to 3.
        Assert.Equal(left, game.Store.Int(CashChallengeSession.FlagKey("cup")));
    }

    /// <summary>
    /// Today is day 100. Level 14 is too low even with 9 wins. At level 15 a last day of 99 is
    /// enough without wins, but on day 100 itself 2 wins are too few and 3 bring the offer back.
    /// </summary>
    [Theory]
    [InlineData(14, 9, 0, false)]
    [InlineData(15, 0, 99, true)]
    [InlineData(15, 2, 100, false)]
    [InlineData(15, 3, 100, true)]
    public void It_is_offered_once_a_day_and_after_three_wins(int highest, int wins, int lastDay, bool offered) =>
        Assert.Equal(offered, EscapeRules.IsOffered(highest, wins, lastDay, today: 100));
}
