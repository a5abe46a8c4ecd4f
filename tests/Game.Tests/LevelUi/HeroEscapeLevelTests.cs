/*
 * Tests the timed escape level, in which collected hearts save the hero, together with its effects
 * on coins, win streaks and saved progress. StartHeroEscapeLevel writes known values into a
 * SaveRecorder, takes one reference save and launches the level; the tests then collect hearts,
 * let time run or press buttons. Afterwards they compare visible windows, stored numbers and the
 * distinct saves with what was expected. The rule for offering the level is tested separately with
 * plain numbers.
 */
using Tarnvik.Game.Tests.Level;
using Tarnvik.Game.Tests.Specials;

namespace Tarnvik.Game.Tests.LevelUi;

public class HeroEscapeLevelTests
{
    /// <summary>At each save, records the values that would remain if the game were killed right afterwards.</summary>
    private sealed class SaveRecorder : KeyValueStorage
    {
        /// <summary>
        /// These are values of ordinary play that an escape level must leave alone. Coins are not
        /// among them, because the escape itself may pay some out.
        /// </summary>
        private static readonly string[] recordedKeys = ["OpenLevel", "akharinMarhale", "akharinMarhaleCUP", "Lifes", "Stripes", WinStreak.Key];

        public HashSet<string> DistinctSavedValues { get; } = [];

        public string CurrentValuesText => string.Join(' ', recordedKeys.Select(key => GetInt(key)));

        /// <summary>
        /// Called when the storage writes its changes. Equal states collapse into one entry, so a
        /// second entry reveals a save that differed, even if the values were put back later.
        /// </summary>
        protected override void WriteChanges() => DistinctSavedValues.Add(CurrentValuesText);
    }

    /// <param name="hasFlagEvent">If true, an event is running that gives a flag for every third win in a row. The event has counted two wins so far.</param>
    private static TestLevel StartHeroEscapeLevel(SaveRecorder storage, bool hasFlagEvent = false)
    {
        var game = new TestLevel(SpecialPieceTestBoard.LevelFileText, storage: storage);
        storage.Set("akharinMarhale", 20);
        storage.Set("coinNumber", 100);
        storage.Set(WinStreak.Key, 2);
        storage.Set("Stripes", 1);
        game.Manager.BoostStriped = 2;
        if (hasFlagEvent)
        {
            game.Manager.ConfigureCashChallenge(true, "cup", static () => 7);
            storage.Set(CashChallengeSession.FlagKey("cup"), 2);
        }
        // Drops whatever the setup saved, then saves once on purpose. Without that save the set
        // could stay empty and the later comparison would have no reference.
        storage.DistinctSavedValues.Clear();
        storage.Save();
        game.RunInWorld(GetHeroEscapeLevel(game).load_step_farar);
        // Returns only once the level is in play, so the tests can collect hearts or measure time
        // straight away.
        Assert.True(game.WaitForState(GameState.Playing, 8));
        return game;
    }

    private static farar_zur GetHeroEscapeLevel(TestLevel game) => (farar_zur)game.Manager.farar_zur_script!;

    private static bool IsVisible(TestLevel game, string objectName) =>
        game.RunInWorld(() => game.World.Scenes.FindObject(objectName) is { IsActiveInHierarchy: true });

    private static void CollectHearts(TestLevel game, int count)
    {
        for (var i = 0; i < count; i++) game.RunInWorld(GetHeroEscapeLevel(game).afzayesh_ghalb);
    }

    /// <summary>
    /// No hearts means a loss after 30 to 50 seconds. 49 hearts stretch that to roughly 90 to 110
    /// but do not save the hero. 70 are enough, so the level ends within 12 seconds and pays 5
    /// coins on top of the 100.
    /// </summary>
    [Theory]
    [InlineData(0, "Panel_timeOver", 100, 30, 50)]
    [InlineData(49, "Panel_timeOver", 100, 89.9f, 110.1f)]
    [InlineData(70, "Panel_payanBazi", 105, 5, 12)]
    public void The_escape_level_ends_with_one_result_window_and_pays_its_reward_once(
        int collectedHearts, string expectedWindow, int expectedCoins, float minSeconds, float maxSeconds)
    {
        var storage = new SaveRecorder();
        using var game = StartHeroEscapeLevel(storage);
        var start = game.World.Clock.GameTime;
        CollectHearts(game, collectedHearts);
        Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        Assert.InRange(game.World.Clock.GameTime - start, minSeconds, maxSeconds);

        // Collects a full set of hearts after the end and waits over five minutes. A level that
        // was still listening would pay again or open a second window.
        CollectHearts(game, EscapeLevelRules.HeartsToEscape);
        game.World.RunForSeconds(320);
        Assert.Equal([expectedWindow], ((string[])["Panel_timeOver", "Panel_payanBazi", "PreFailed", "MenuComplete"]).Where(name => IsVisible(game, name)));
        Assert.Equal((expectedCoins, false), (storage.GetInt("coinNumber"), game.Manager.chalesh_fararZur_Active));
        // The stored level number is reset to -1 only after a win; after a loss it must be kept.
        Assert.Equal(expectedCoins > 100, storage.GetInt("level_zurFarar_random") == -1);
        // One entry equal to the current values means that no save during or after the escape held
        // different progress. Closing the game at any of those saves would have cost the player
        // nothing.
        Assert.Equal([storage.CurrentValuesText], storage.DistinctSavedValues);
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void The_escape_level_starts_with_the_special_pieces_for_a_win_streak()
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder());
        // Two stored wins are worth three pieces, so the escape gives the same gift as an ordinary
        // level.
        Assert.Equal(3, game.RunInWorld(() => game.World.Scenes.GetAllComponents<BrenmarStartGift>().Single()).PlacedCount);
    }

    /// <summary>
    /// Only a plain piece of colour 0 counts. The same colour turned into a striped piece or a
    /// marmalade gives 0, and so does a plain piece of colour 1.
    /// </summary>
    [Theory]
    [InlineData(ItemsTypes.NONE, 0, 1)]
    [InlineData(ItemsTypes.NONE, 1, 0)]
    [InlineData(ItemsTypes.HORIZONTAL_STRIPED, 0, 0)]
    [InlineData(ItemsTypes.MARMALADE, 0, 0)]
    public void Only_plain_heart_pieces_help_the_hero_escape(ItemsTypes pieceType, int color, int expectedHearts)
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder());
        var counterText = game.RunInWorld(() =>
        {
            var piece = game.Manager.field!.GetItems().First(piece => piece.currentType == ItemsTypes.NONE && piece.color == color);
            Item? collectedPiece = piece;
            if (pieceType != ItemsTypes.NONE)
            {
                piece.NextType = pieceType;
                // ChangeType passes the new piece to the callback. Recording the old one instead
                // would count a plain heart and hide a mistake in the rule.
                piece.ChangeType(newPiece => collectedPiece = newPiece, destroyBlock: false);
            }
            ChallengeProgress.Record(collectedPiece, collectedPiece!.GetSprite());
            return ((Label)game.World.Scenes.FindObject("txt_hearts")!).Text;
        });
        Assert.Equal($"{expectedHearts}/{EscapeLevelRules.HeartsToEscape}", counterText);
    }

    [Fact]
    public void Collecting_the_last_heart_in_the_last_second_wins_the_escape_level()
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder());
        CollectHearts(game, EscapeLevelRules.HeartsToEscape - 1);
        // Stops 0.2 seconds short of the level's full time with one heart missing, so the last
        // heart must be accepted right up to the end.
        game.World.RunForSeconds(EscapeLevelRules.GetTimeLimits(game.Manager.currentLevel).TotalSeconds - 0.2f);
        CollectHearts(game, 1);
        game.World.RunForSeconds(5);
        Assert.True(IsVisible(game, "Panel_payanBazi"));
    }

    [Fact]
    public void Restarting_repeats_the_same_escape_level_for_free_and_opening_the_map_ends_it()
    {
        var storage = new SaveRecorder();
        using var game = StartHeroEscapeLevel(storage);
        // The level and the stored animal number are noted before the restart, because a restart
        // that drew new ones would be a different escape.
        var (level, animalNumber) = (game.Manager.currentLevel, storage.GetInt("chEntekhabShode_fararZur"));
        game.RunInWorld(game.Manager.RestartLevel);
        game.World.RunForSeconds(5);
        Assert.Equal((level, animalNumber), (game.Manager.currentLevel, storage.GetInt("chEntekhabShode_fararZur")));
        Assert.True(IsVisible(game, "obj_fararZur"));

        game.RunInWorld(() => game.Manager.GameStatus = GameState.Map);
        // Far longer than an escape without hearts can last, so a countdown still running behind
        // the map would have opened its window by now.
        game.World.RunForSeconds(120);
        Assert.False(IsVisible(game, "Panel_timeOver") || IsVisible(game, "btn_escape"));
        Assert.Equal([storage.CurrentValuesText], storage.DistinctSavedValues);

        game.Start();
        // The next ordinary level must use its own number and top panel, with the escape's object
        // hidden again.
        Assert.Equal((TestLevel.LevelNumber, true, false), (game.Manager.currentLevel, IsVisible(game, "TopPanel"), IsVisible(game, "obj_fararZur")));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Retrying_after_a_loss_restarts_the_same_escape_level_immediately()
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder());
        var level = game.Manager.currentLevel;
        // With no hearts collected the time runs out by itself, which brings up the window with
        // the retry button.
        Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        game.Tap("btn_escape_retry").World.RunForSeconds(3);
        Assert.Equal((level, true, 0), (game.Manager.currentLevel, IsVisible(game, "obj_fararZur"), game.Storage.GetInt("retry_fararZur")));
    }

    [Theory]
    [InlineData("btn_leave", 0, 0)]
    [InlineData("btn_again", 0, 0)]
    [InlineData("btn_escape_retry", 0, 0)]
    [InlineData("btn_escape_done", EscapeLevelRules.HeartsToEscape, 2)]
    public void Losing_or_leaving_an_escape_level_resets_the_win_streak_that_earns_a_flag(string buttonName, int collectedHearts, int expectedWins)
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder(), hasFlagEvent: true);
        CollectHearts(game, collectedHearts);
        // The escape buttons appear only when the level is over. For the pause buttons, Escape is
        // pressed and the warning must be visible before the player can give up the streak.
        if (buttonName.StartsWith("btn_escape", StringComparison.Ordinal)) Assert.True(game.WaitForState(GameState.BlockedGame, 120));
        else Assert.True(IsVisible(game.PressKey("Escape"), "streak_warning"));
        game.Tap(buttonName).World.RunForSeconds(1);
        // The event had counted 2 wins. A loss, a restart or leaving brings it to 0. A won escape
        // keeps it at 2, so it protects the streak but does not earn the third win.
        Assert.Equal(expectedWins, game.Storage.GetInt(CashChallengeSession.FlagKey("cup")));
    }

    [Fact]
    public void Closing_the_game_on_the_map_after_leaving_an_escape_level_keeps_the_win_streak()
    {
        using var game = StartHeroEscapeLevel(new SaveRecorder());
        // Pretends that a move was made, since in an ordinary level leaving after the first move
        // ends the streak.
        game.Manager.moveID = 1;
        game.PressKey("Escape").Tap("btn_leave");
        // Choosing an ordinary level on the map makes it the current one while the escape's move
        // count may still be there. Quitting now must not treat that move as an abandoned ordinary
        // level, so the streak stays at 2.
        game.RunInWorld(() => InitScript.OnLevelClicked(TestLevel.LevelNumber));
        game.World.NotifyQuitAndSave();
        Assert.Equal((GameState.Map, TestLevel.LevelNumber, 2), (game.State, game.Manager.currentLevel, game.Storage.GetInt(WinStreak.Key)));
    }

    /// <summary>
    /// The first row fails on the level, as 14 is below 15 whatever the wins. In the second the
    /// last escape was on day 99 and today is 100, so no wins are needed. The last two were played
    /// today, where 2 wins are not enough and 3 are.
    /// </summary>
    [Theory]
    [InlineData(14, 9, 0, false)]
    [InlineData(15, 0, 99, true)]
    [InlineData(15, 2, 100, false)]
    [InlineData(15, 3, 100, true)]
    public void An_escape_level_is_offered_once_a_day_and_only_after_three_wins(int highestWonLevel, int wins, int lastPlayedDay, bool isOffered) =>
        Assert.Equal(isOffered, EscapeLevelRules.IsEscapeOffered(highestWonLevel, wins, lastPlayedDay, today: 100));
}
