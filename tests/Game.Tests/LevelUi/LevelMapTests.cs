/*
 * Tests the level map and the windows around it by driving a whole game world: the stars that
 * unlock levels, the player's pin, scrolling, the cup, chests, boosters and hearts. OpenMap
 * launches the game with a given progress and loads the "game" scene. Tests then write to Storage,
 * set the game status or send pointer input with Tap and Drag, and run the world until the result
 * can be checked. Code that uses the game's static objects, such as LevelManager.THIS, goes
 * through RunInWorld, world.Enter or a RunUntil condition. xUnit creates a new instance for each
 * test case, so each has its own world, which Dispose releases.
 */
namespace Tarnvik.Game.Tests.LevelUi;

public sealed class LevelMapTests : IDisposable
{
    /// <summary>
    /// The SugarSquare goal has no number, because it follows from the layer: two s with one layer
    /// and two S with two make 2 + 4 = 6. The test that reads the goals in the level window expects
    /// this 6 and the 30 hearts.
    /// </summary>
    private const string EasyLevelFileText =
        "moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 30\ngoal SugarSquare\n\nboard\ncells   layer\n......  .ss...\n......  .SS...\n......  ......\n......  ......\n";

    private readonly World world = new(new WorldOptions { Assets = Assets.Open(AssetLoadingMode.NoImages) });

    public LevelMapTests()
    {
        // Only levels 1 to 60 get the easy text. Higher levels that the cup tests play, such as
        // 674 or 761, keep the text from the assets.
        for (var level = 1; level <= 60; level++) world.Assets.OverwriteTextInMemory($"Levels/Level_{level}", EasyLevelFileText);
    }

    private KeyValueStorage Storage => world.Storage;

    private T RunInWorld<T>(Func<T> action) => world.RunAsCurrentWorld(action);

    private void RunInWorld(Action action) => world.RunAsCurrentWorld(action);

    /// <summary>
    /// Won levels count from the start, so the player's pin stands one level further: 7 won levels
    /// put it on level 8.
    /// </summary>
    private void OpenMap(int highestWonLevel)
    {
        GameLauncher.Start(world, new LaunchOptions { HighestWonLevel = highestWonLevel, SavedGameOverrides = [new("start_lvl1_newInstall", "1")] });
        RunInWorld(() => world.Scenes.LoadScene("game"));
        // The scene transition blocks all touches, so wait until it is over.
        world.RunForSeconds(0.3f);
    }

    /// <summary>
    /// Looks the map up again on each access, so it still finds the right one after the scene has
    /// been reloaded. Single throws if there is no map or more than one.
    /// </summary>
    private LevelsMap Map => RunInWorld(() => world.Scenes.GetAllComponents<LevelsMap>().Single());

    [Theory]
    [InlineData("settings/MapSwitcher", "staticMap = true", "StaticMapPlay/btn_next_level")]
    [InlineData("settings/RollingMap", "enabled = true", "Level 1/disc")]
    public void A_new_player_can_open_level_1_on_the_alternative_maps(string settingsFile, string settingsLine, string buttonPath)
    {
        // The setting has to be added before OpenMap, so that it is already there when the game
        // launches and the map is loaded.
        world.Assets.AppendLineInMemory(settingsFile, settingsLine);
        OpenMap(highestWonLevel: 0);
        world.RunForSeconds(0.5f);
        // The first half of the path names an object in the scene and the second half a descendant
        // of it. The button is clicked directly, without pointer input, so this test doesn't
        // depend on where the button is on the screen.
        RunInWorld(() => ((Button)world.Scenes.FindObject(buttonPath.Split('/')[0])!.Find(buttonPath.Split('/')[1])!).ClickIfUsable());
        Assert.Equal((1, true), (Storage.GetInt("OpenLevel"), RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active)));
    }

    [Fact]
    public void Earning_stars_unlocks_the_levels_one_after_the_other()
    {
        // Keeps the world current until the end of the test, so the static LevelsMap methods can
        // be called without RunInWorld.
        using var _ = world.Enter();
        var progress = new StoredMapProgressManager();
        // Without any saved stars, the level before the first, 0, reports one star. Level 1 is
        // open and level 2 is locked.
        Assert.Equal((1, 1, false, true),
            (progress.GetLastLevel(), progress.LoadLevelStarsCount(0), LevelsMap.IsLevelLocked(1), LevelsMap.IsLevelLocked(2)));
        for (var level = 1; level <= 5; level++) progress.SaveLevelStarsCount(level, 3);
        // Leaves a gap at levels 6 to 8. GetLastLevel stops at the gap and returns 6, while the
        // stored "LastLevel" is the highest saved level, 9.
        progress.SaveLevelStarsCount(9, 1);
        Assert.Equal((6, 9, 3), (progress.GetLastLevel(), Storage.GetInt("LastLevel"), Storage.GetInt("Level.005.StarsCount")));
        // Level numbers are padded to three digits, and longer numbers are kept whole.
        Assert.Equal(("Level.007.StarsCount", "Level.1000.StarsCount"), (progress.GetLevelKey(7), progress.GetLevelKey(1000)));

        // Two stars must not replace the three that level 5 already has, and this call logs
        // nothing. The next two calls change nothing either, but each logs a line: four stars are
        // too many, and level 8 is still locked although level 9 has a star.
        LevelsMap.CompleteLevel(5, 2);
        LevelsMap.CompleteLevel(5, 4);
        LevelsMap.CompleteLevel(8, 1);
        Assert.Equal((3, 0), (Storage.GetInt("Level.005.StarsCount"), Storage.GetInt("Level.008.StarsCount")));
        Assert.Equal(["Can't complete level 5. Invalid stars count 4.", "Can't complete locked level 8."], world.Log.Lines.Select(line => line.Text));
    }

    /// <summary>
    /// Cup rounds start at 1 in the game tests, but 0 and -1 must give a level too instead of
    /// failing. Players would get other levels if these numbers changed.
    /// </summary>
    [Theory]
    [InlineData(0, 321)]
    [InlineData(1, 674)]
    [InlineData(5, 73)]
    [InlineData(-1, 639)]
    public void Each_round_of_the_cup_repeats_a_different_old_level(int cupRound, int expectedLevel) =>
        Assert.Equal(expectedLevel, cup_select_level.GetNormalStage(cupRound));

    [Fact]
    public void The_player_pin_on_the_map_does_not_cover_the_next_level()
    {
        OpenMap(highestWonLevel: 0);
        for (var level = 1; level <= 60; level++)
        {
            // The star is written straight to the storage, so UpdateMapLevels has to run before
            // the pin is placed. For level 60, only the position of level 61 is needed, not its
            // text.
            Storage.Set($"Level.{level:000}.StarsCount", 1);
            var (pinPosition, nextLevelPosition) = RunInWorld(() =>
            {
                Map.UpdateMapLevels();
                Map.TeleportToLevelInternal(level, isQuietly: true);
                return (Map.WaypointsMover.Object.Find("pin/map_marker")!.WorldPosition, MapLandscape.GetLevelPosition(level + 1));
            });
            Assert.True(Vector2.Distance(pinPosition, nextLevelPosition) > 0.72f, $"level {level}: the pin at {pinPosition} covers {nextLevelPosition}");
        }
    }

    [Fact]
    public void After_a_win_the_player_pin_moves_from_the_won_level_to_the_next()
    {
        OpenMap(highestWonLevel: 7);
        Assert.Equal(8, Map.CharacterLevel!.Number);

        // Sets up a win of level 8 without playing it: first the star and the win flag, then the
        // Map status, which makes the map react to both.
        Storage.Set("Level.008.StarsCount", 1);
        RunInWorld(() =>
        {
            CrosssceneData.win = true;
            LevelManager.THIS.GameStatus = GameState.Map;
        });
        // No frame has run since the status changed, so the pin must still be at the won level.
        // Two seconds later it has arrived at level 9, and the camera has followed it at its fixed
        // offset.
        Assert.Equal(8, Map.CharacterLevel.Number);
        Assert.Equal(MapLandscape.GetLevelPosition(8), Map.WaypointsMover.Object.Position);
        world.RunForSeconds(2);
        Assert.Equal((9, MapLandscape.GetLevelPosition(9)), (Map.CharacterLevel.Number, Map.WaypointsMover.Object.Position));
        var cameraY = RunInWorld(() => Camera.Main!.Object.WorldPosition.Y);
        Assert.Equal(Map.WaypointsMover.Object.WorldPosition.Y + LevelsMap.CameraOffsetY, cameraY, 2);

        // The pin moves only once. When the map is shown again, the pin is already at level 9.
        RunInWorld(() => LevelManager.THIS.GameStatus = GameState.Map);
        Assert.Equal(9, Map.CharacterLevel.Number);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_win_the_next_level_window_opens_unless_the_player_is_touching_the_map(bool isTouched)
    {
        OpenMap(highestWonLevel: 7);
        // The button state is posted before the map is shown, so the finger is already down when
        // the map would start to move.
        world.Input.PostButton(PointerButton.Primary, isTouched);
        RunInWorld(() =>
        {
            CrosssceneData.win = true;
            LevelManager.THIS.GameStatus = GameState.Map;
        });
        var cameraY = RunInWorld(() => Camera.Main!.Object.WorldPosition.Y);
        world.RunForSeconds(4);
        // No star is saved for level 8 here, so 8 is still the next level. While the map is
        // touched, no level is chosen and "OpenLevel" stays 0, the value of a missing key.
        Assert.Equal((!isTouched, isTouched ? 0 : 8), (RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active), Storage.GetInt("OpenLevel")));
        // The map follows the player's pin, but not while the player is touching the map.
        Assert.Equal(isTouched, RunInWorld(() => Camera.Main!.Object.WorldPosition.Y) == cameraY);
    }

    [Fact]
    public void A_double_click_does_not_prevent_the_next_level_window_from_opening()
    {
        OpenMap(highestWonLevel: 7);
        // The window is requested while the button is down, and the button is released 0.1 seconds
        // later. The window must be open after another 0.1 seconds, so neither the press nor the
        // release may cancel it.
        world.Input.PostButton(PointerButton.Primary, true);
        world.RunFrame();
        RunInWorld(static () => LevelsMap.ScheduleLevelStartMenu());
        world.RunForSeconds(0.1f);
        world.Input.PostButton(PointerButton.Primary, false);
        world.RunForSeconds(0.1f);
        Assert.True(RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active));
    }

    [Fact]
    public void Winning_a_round_of_the_cup_offers_the_next_round()
    {
        OpenMap(highestWonLevel: 760);
        // The second pass depends on the first: the stored cup round is 2 only if winning round 1
        // has advanced it.
        foreach (var cupRound in (int[])[1, 2])
        {
            Assert.Equal(cupRound, Storage.GetInt("akharinMarhaleCUP"));
            RunInWorld(static () => LevelsMap.ScheduleLevelStartMenu());
            Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuPlay!.Active, 2));
            Assert.Equal((true, cup_select_level.GetNormalStage(cupRound)),
                (RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active), Storage.GetInt("OpenLevel")));
            Tap("MenuPlay/btn_play");
            Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
            // Skips the actual play: this status starts the win sequence, which ends with the
            // MenuComplete window.
            RunInWorld(() => LevelManager.THIS.GameStatus = GameState.PreWinAnimations);
            Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuComplete!.Active, 60));
            RunInWorld(() => MenuReference.THIS!.MenuComplete!.Active = false);
            RunInWorld(() => LevelManager.THIS.GameStatus = GameState.Map);
            world.RunForSeconds(0.3f);
            // The map must already offer the level of the following round, for example 356 after
            // round 1.
            Assert.Equal(cup_select_level.GetNormalStage(cupRound + 1),
                RunInWorld(() => world.Scenes.GetAllComponents<cup_select_level>().Single().Number_cup));
        }
    }

    /// <summary>The first round of the cup repeats level 674, and the second round repeats level 356.</summary>
    [Theory]
    [InlineData(1, 0, 1, 674)]
    [InlineData(674, 1, 2, 356)]
    [InlineData(761, 1, 1, 762)]
    public void After_level_760_only_new_levels_and_cup_rounds_count_as_new_wins(int level, int expectedNewWins, int expectedCupRound, int expectedNextLevel)
    {
        OpenMap(highestWonLevel: 760);
        // A level chest that is ready to open would lead from the win to the main page, as the
        // chest test below shows. Then "btn_next" would not open the next level's window, so the
        // chest index is first adjusted to the won levels.
        RunInWorld(LevelChest.AdjustNextRewardIndexToLevel);
        RunInWorld(() => InitScript.OnLevelClicked(level));
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        RunInWorld(() => LevelManager.THIS.GameStatus = GameState.PreWinAnimations);
        Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuComplete!.Active, 60));
        // Level 1 is an old level and changes neither number. Level 674 belongs to cup round 1, so
        // it counts as a win and starts round 2. Level 761 is new, so it counts as a win but
        // leaves the cup at round 1.
        Assert.Equal((expectedNewWins, expectedCupRound), (Storage.GetInt("show_iconFararZur_inMainScene"), Storage.GetInt("akharinMarhaleCUP")));
        Tap("MenuComplete/btn_next");
        Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuPlay!.Active, 8));
        Assert.Equal(expectedNextLevel, Storage.GetInt("OpenLevel"));
    }

    /// <summary>
    /// With five stars, the star chest is full. With 759 won levels, the level chest can be opened
    /// at index 35 but not at 36.
    /// </summary>
    [Theory]
    [InlineData(3, 0, 4, true)]
    [InlineData(3, 0, 5, false)]
    [InlineData(730, 35, 0, false)] // The last level chest can be opened. It would disappear when the cup begins.
    [InlineData(759, 35, 0, false)]
    [InlineData(759, 36, 0, true)]
    public void After_a_win_a_full_chest_leads_to_the_main_page_instead_of_the_map(
        int highestWonLevel, int levelChestIndex, int starsInChest, bool shouldOpenMap)
    {
        OpenMap(highestWonLevel);
        Storage.Set("numberMatris_sandughLevels", levelChestIndex);
        Storage.Set("SandughSetare_Number", starsInChest);
        foreach (var button in (string[])["btn_again", "btn_next"])
        {
            // The scene is loaded again for each button, because the first button may have left
            // it. The reload also comes after the chest values were stored.
            RunInWorld(() => world.Scenes.LoadScene("game"));
            world.RunForSeconds(0.4f);
            RunInWorld(() => MenuReference.THIS!.MenuComplete!.Active = true);
            world.RunForSeconds(1);
            Tap(button);
            world.RunForSeconds(0.5f);
            // LevelManager doesn't exist on the main page. "btn_again" opens the main page if the star chest is full (5 stars), and otherwise restarts the
            // level.
            Assert.Equal(shouldOpenMap || (button == "btn_again" && starsInChest < 5), RunInWorld(() => LevelManager.THIS.Exists()));
        }
    }

    [Fact]
    public void Dragging_moves_the_map_within_its_edges_without_choosing_a_level()
    {
        OpenMap(highestWonLevel: 20);
        var chosenLevel = 0;
        RunInWorld(() => LevelsMap.LevelSelected += level => chosenLevel = level);
        var startCameraY = RunInWorld(() => Camera.Main!.Object.WorldPosition.Y);
        // The drag starts right on the button of level 20, so the map has to tell a drag from a
        // tap. Dragging down by 300 pixels moves the camera up.
        Drag(RunInWorld(() => Camera.Main!.WorldToScreen(MapLandscape.GetLevelPosition(20))), 300);
        Assert.Equal((0, false), (chosenLevel, RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active)));
        Assert.True(RunInWorld(() => Camera.Main!.Object.WorldPosition.Y) > startCameraY + 2);

        // Eight drags of 700 pixels, from Y 1000 up to 300, are meant to go further than the map
        // reaches. After two seconds, the lower edge of the view must be exactly at the lower edge
        // of the map.
        for (var i = 0; i < 8; i++) Drag(new Vector2(360, 1000), -700);
        world.RunForSeconds(2);
        Assert.Equal(Map.Bounds.Low.Y, RunInWorld(() => Camera.Main!.VisibleWorldArea.Low.Y), 3);
    }

    [Fact]
    public void A_drag_that_starts_and_ends_in_one_frame_still_moves_the_map()
    {
        OpenMap(highestWonLevel: 20);
        var startPosition = RunInWorld(() => Camera.Main!.WorldToScreen(MapLandscape.GetLevelPosition(20)));
        // All four inputs are posted before the next frame runs, so the map can't rely on seeing
        // the pointer held down between two frames. The level must move by 700 - 500 = 200 pixels,
        // with a tolerance of 1.
        world.Input.PostPointerPosition(new Vector2(360, 500));
        world.Input.PostButton(PointerButton.Primary, true);
        world.Input.PostPointerPosition(new Vector2(360, 700));
        world.Input.PostButton(PointerButton.Primary, false);
        world.RunForSeconds(1);
        Assert.Equal(200, RunInWorld(() => Camera.Main!.WorldToScreen(MapLandscape.GetLevelPosition(20))).Y - startPosition.Y, 1f);
    }

    /// <summary>
    /// The player taps level 18 as soon as the map appears. Level 18 opens only after a loss. Otherwise, the game opens the next level (21) by itself.
    /// </summary>
    [Theory]
    [InlineData("start", 0, 21)]
    [InlineData("start", 1, 21)]
    [InlineData("win", 0, 21)]
    [InlineData("loss", 0, 18)]
    public void Tapping_an_old_level_does_not_replace_the_next_level_that_is_about_to_open(string previousEvent, float heldSeconds, int expectedLevel)
    {
        OpenMap(highestWonLevel: 20);
        RunInWorld(() =>
        {
            // The flags are set before the scene is loaded, so that the new map finds them. For
            // "loss", both are false, and no level opens by itself.
            total_script.HalateMarhaleii_overScene = previousEvent == "start";
            CrosssceneData.win = previousEvent == "win";
            world.Scenes.LoadScene("game");
        });
        world.RunForSeconds(0.35f);
        Tap("Level_18", heldSeconds: heldSeconds);
        world.RunForSeconds(2);
        Assert.Equal((true, expectedLevel), (RunInWorld(() => MenuReference.THIS!.MenuPlay!.Active), Storage.GetInt("OpenLevel")));
    }

    [Fact]
    public void Choosing_a_level_shows_its_goals_and_starting_it_costs_a_heart()
    {
        OpenMap(highestWonLevel: 20);
        Tap("Level_21");
        var menu = RunInWorld(() => MenuReference.THIS!.MenuPlay!);
        var texts = RunInWorld(() => menu.GetSelfAndDescendants().OfType<Label>().Where(label => label.IsActiveInHierarchy).Select(label => label.Text)
            .ToList());
        Assert.Contains("مرحله 21", texts);
        Assert.Contains("30", texts);
        Assert.Contains("6", texts); // Two cells have one layer of sugar, and two cells have two.

        Storage.Set("Stripes", 1);
        // The first tap selects the booster, which sets BoostStriped to 2, and the second tap
        // deselects it. The booster is therefore still in the storage after the level has started,
        // and only one of the five hearts is gone.
        Tap("Boost_Stripes");
        Assert.Equal(2, RunInWorld(() => LevelManager.THIS.BoostStriped));
        Tap("Boost_Stripes");
        Assert.Equal(0, RunInWorld(() => LevelManager.THIS.BoostStriped));
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Assert.Equal((4, 1, false), (RunInWorld(() => Hearts.Count), Storage.GetInt("Stripes"), menu.Active));
    }

    [Theory]
    [InlineData("btn_close", 1)]
    [InlineData("btn_play", 0)]
    public void Boosters_chosen_on_the_map_apply_to_one_level_only(string closingButton, int expectedBoosters)
    {
        OpenMap(highestWonLevel: 20);
        Storage.Set("Stripes", 1);
        Tap("Level_21");
        Tap("Boost_Stripes");
        Tap("MenuPlay/" + closingButton);
        // The expected number of boosters also tells which button was tapped: closing the window
        // keeps the booster and stays on the map, and playing uses it up.
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == (expectedBoosters > 0 ? GameState.Map : GameState.Playing), 20));
        if (expectedBoosters == 0) RunInWorld(() => LevelManager.THIS.GameStatus = GameState.Map);
        world.RunForSeconds(1);
        Tap("Level_21");
        // Last chooses the same object as Tap does when several active ones share the name.
        var card = RunInWorld(() => world.Scenes.GetAllObjects()
            .Last(static sceneObject => sceneObject.Name == "Boost_Stripes" && sceneObject.IsActiveInHierarchy).Get<BoostIcon>()!);
        Assert.Equal((expectedBoosters, false, 0), (Storage.GetInt("Stripes"), card.checkOn, RunInWorld(() => LevelManager.THIS.BoostStriped)));
    }

    [Fact]
    public void A_level_chosen_without_hearts_starts_when_the_next_heart_is_refilled()
    {
        OpenMap(highestWonLevel: 20);
        RunInWorld(() => Hearts.SpendHearts(5));
        Tap("Level_21");
        Tap("MenuPlay/btn_play");
        Assert.True(RunInWorld(() => MenuReference.THIS!.LiveShop!.Active));
        // Twenty minutes are enough for one heart. The waiting level takes it at once, so the
        // count is 0 again when the level has started and the shop has closed.
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(20));
        world.RunForSeconds(1);
        Assert.Equal((false, false, 0),
            RunInWorld(() => (LevelManager.THIS.GameStatus == GameState.Map, MenuReference.THIS!.LiveShop!.Active, Hearts.Count)));
    }

    [Fact]
    public void A_level_chosen_without_hearts_starts_with_a_heart_from_the_inbox()
    {
        OpenMap(highestWonLevel: 20);
        RunInWorld(() =>
        {
            Hearts.SpendHearts(5);
            // The heart waits in an inbox slot and isn't counted among the player's hearts, so
            // "btn_play" still opens the heart shop.
            ReceivedHeartSlots.save_heart_in_myGame_sandoogh("a friend");
        });
        Tap("Level_21");
        Tap("MenuPlay/btn_play");
        Tap("LiveShop/btn_inbox");
        world.RunForSeconds(0.3f);
        // The slot is empty and the count is still 0, because the starting level has used the
        // heart from the inbox.
        Assert.Equal((false, false, 0, 0),
            RunInWorld(() => (LevelManager.THIS.GameStatus == GameState.Map, MenuReference.THIS!.LiveShop!.Active, Hearts.Count,
                ReceivedHeartSlots.FilledSlotCount)));
    }

    [Fact]
    public void The_heart_price_of_a_level_is_hidden_while_hearts_are_unlimited()
    {
        OpenMap(highestWonLevel: 20);
        Tap("Level_21");
        var menus = RunInWorld(() => MenuReference.THIS!);
        var heartPriceIcon = menus.MenuPlay!.Find("btn_play/heart")!.Children[0];
        // Switches back and forth twice, because the icon has to follow each change while the
        // window stays open. The last value is true, so the level is then started with unlimited
        // hearts.
        foreach (var isEndless in (bool[])[false, true, false, true])
        {
            SetUnlimitedHearts(isEndless);
            Assert.Equal(!isEndless, heartPriceIcon.Active);
        }
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Tap("btn_setting_gamPlay");
        // Unlimited hearts end only after the level has started. The text in the settings must
        // still say that this level took no heart, so it depends on the start and not on the
        // present state.
        SetUnlimitedHearts(isEndless: false);
        Assert.Equal("این مرحله قلبی از تو نگرفته است", ((Label)menus.Settings!.Find("txt_warning")!).Text);

        void SetUnlimitedHearts(bool isEndless)
        {
            // Unlimited hearts last one hour, so moving the clock by 1.1 hours ends them. If they
            // weren't active, as in the first pass, they simply stay off.
            if (isEndless) RunInWorld(static () => Hearts.HeartInfinityTimer_instatiate(hours: 1));
            else world.Clock.ShiftWallClock(TimeSpan.FromHours(1.1));
            world.RunForSeconds(0.1f);
        }
    }

    /// <summary>The player has no hearts. Tapping the heart counter ("hearts") or the start button ("btn_play") opens the heart shop.</summary>
    [Theory]
    [InlineData("Level_21", "hearts")]
    [InlineData("Level_21 Boost_Stripes", "hearts")]
    [InlineData("lost", "hearts")]
    [InlineData("Level_21", "MenuPlay/btn_play", "coins")] // "coins" opens the coin shop. The level must not start while this shop is open.
    public void Buying_hearts_does_not_start_a_level_without_the_start_button_or_while_the_coin_shop_is_open(
        string buttonsBefore, string heartShopButton, string? buttonAfter = null)
    {
        OpenMap(highestWonLevel: 20);
        RunInWorld(() => Hearts.SpendHearts(5));
        if (buttonsBefore == "lost") RunInWorld(() => LevelManager.THIS.GameStatus = GameState.GameOver);
        else foreach (var button in buttonsBefore.Split(' ')) Tap(button);
        // The status is remembered just before the heart shop opens. It is Map or GameOver,
        // depending on the case, and the purchase must not change it.
        var state = RunInWorld(() => LevelManager.THIS.GameStatus);
        Tap(heartShopButton);
        // Waits only 0.1 seconds, so that "coins" is tapped soon after the purchase, while the
        // heart shop is still open.
        Tap("LiveShop/btn_fill", 0.1f);
        if (buttonAfter != null) Tap(buttonAfter);
        world.RunForSeconds(3);
        // The hearts are full again in each case. The heart shop closes by itself after the
        // purchase, but stays open if the coin shop was opened from it.
        Assert.Equal((state, 5, buttonAfter != null), RunInWorld(() => (LevelManager.THIS.GameStatus, Hearts.Count, MenuReference.THIS!.LiveShop!.Active)));
    }

    [Fact]
    public void Retrying_a_lost_level_returns_to_the_map_where_boosters_can_be_chosen()
    {
        OpenMap(highestWonLevel: 20);
        Storage.Set("Stripes", 1);
        Tap("Level_19");
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        RunInWorld(() => LevelManager.THIS.GameStatus = GameState.GameOver);
        world.RunForSeconds(1);
        Tap("MenuFailed/btn_again");
        world.RunForSeconds(1);
        // The first start has cost one of five hearts, and returning to the map costs nothing. The
        // window must show level 19 again, not 21, which is the next level for this player.
        Assert.Equal((GameState.Map, true, 19, 4),
            RunInWorld(() => (LevelManager.THIS.GameStatus, MenuReference.THIS!.MenuPlay!.Active, LevelManager.THIS.levelData!.levelNum, Hearts.Count)));
        Tap("Boost_Stripes");
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        // The second start costs another heart, and this time the chosen booster is used up as
        // well.
        Assert.Equal((3, 0), (RunInWorld(() => Hearts.Count), Storage.GetInt("Stripes")));
    }

    [Fact]
    public void Each_loaded_level_scene_finds_its_own_canvas_object()
    {
        OpenMap(highestWonLevel: 1);
        var first = RunInWorld(ReferenceRestorer.FindLevelCanvasObject);
        RunInWorld(() => world.Scenes.LoadScene("game"));
        var second = RunInWorld(ReferenceRestorer.FindLevelCanvasObject);
        // A reference that was kept from the first scene would be equal to the first object or no
        // longer exist, so both are checked.
        Assert.True(first != null && second != null && first != second && second.Exists());
    }

    /// <summary>
    /// A path is either a name or "parent/name", where only the direct parent is compared. If
    /// several active objects match, the last one is tapped, and if none does, Last throws.
    /// Interface elements are tapped at their centre on the screen, and objects of the map at their
    /// position as the camera sees it.
    /// </summary>
    private void Tap(string objectPath, float secondsAfter = 0.6f, float heldSeconds = 0)
    {
        var position = RunInWorld(() =>
        {
            var path = objectPath.Split('/');
            var sceneObject = world.Scenes.GetAllObjects()
                .Last(candidate => candidate.Name == path[^1] && candidate.IsActiveInHierarchy && (path.Length == 1 || candidate.Parent!.Name == path[0]));
            return sceneObject is Element element ? element.ScreenCentre : (Point)Camera.Main!.WorldToScreen(sceneObject.WorldPosition);
        });
        world.Input.PostPointerPosition(position);
        // Position, press and release are handled in separate frames, like a real tap. The
        // position is determined only once, so an object that moves afterwards can be missed.
        world.RunFrame();
        world.Input.PostButton(PointerButton.Primary, true);
        world.RunFrame();
        world.RunFrame();
        world.RunForSeconds(heldSeconds);
        world.Input.PostButton(PointerButton.Primary, false);
        world.RunForSeconds(secondsAfter);
    }

    /// <summary>
    /// Moves the pointer in ten equal steps with one frame for each, so a drag of 300 pixels
    /// advances by 30 per frame. A positive distance goes down the screen.
    /// </summary>
    private void Drag(Vector2 startPosition, float distanceY)
    {
        world.Input.PostPointerPosition(startPosition);
        world.RunFrame();
        world.Input.PostButton(PointerButton.Primary, true);
        for (var i = 1; i <= 10; i++)
        {
            // The frame comes before the move, so the press is handled at the start position. The
            // last move is handled in the half second after the loop, in which the pointer rests
            // before it is released.
            world.RunFrame();
            world.Input.PostPointerPosition(startPosition + new Vector2(0, distanceY * i / 10));
        }
        world.RunForSeconds(0.5f);
        world.Input.PostButton(PointerButton.Primary, false);
        world.RunForSeconds(0.1f);
    }

    public void Dispose() => world.Dispose();
}
