/*
 * Plays through the level map as a player would: the pin's way, the offer of the next level, cups,
 * chests, hearts, boosters and drags. Most tests call OpenMap, act through Tap, Drag or a state
 * set by hand, let the world run, and then read the store, the menus and the level manager. Posted
 * input takes effect only when the world steps, and game objects are touched inside Do, so the
 * order of posting, stepping and reading matters. The world belongs to one test and goes with it
 * in Dispose.
 */
namespace Tarnvik.Game.Tests.LevelUi;

public sealed class MapTests : IDisposable
{
    /// <summary>
    /// The left block holds the cells, the right one the sugar: s is one layer and S two. The
    /// SugarSquare goal names no number, so it is counted from the board: 2 × 1 + 2 × 2 = 6.
    /// </summary>
    private const string EasyLevel = "moves 9\ncolours 5\nstars 1 2 3\ngoal Hearts 30\ngoal SugarSquare\n\nboard\ncells   layer\n......  .ss...\n......  .SS...\n......  ......\n......  ......\n";

    private readonly World world = new(new WorldSetup { Assets = Assets.Open(AssetMode.NoPictures) });

    public MapTests()
    {
        // Replaced before the game starts. Levels above 60, such as the cups' 674, keep their own
        // text.
        for (var level = 1; level <= 60; level++) world.Assets.ReplaceText($"Levels/Level_{level}", EasyLevel);
    }

    private Store Store => world.Store;

    private T Do<T>(Func<T> action) => world.Do(action);

    private void Do(Action action) => world.Do(action);

    /// <summary>
    /// Starts the game with that many levels won and shows the map, so the level after them is the
    /// open one: 7 won puts the pin on level 8. Lines added to the settings must come before this
    /// call, stored values that the map reads later may follow it.
    /// </summary>
    private void OpenMap(int won)
    {
        TarnvikGame.Start(world, new LaunchOptions { WonLevels = won, StoreValues = [new("start_lvl1_newInstall", "1")] });
        Do(() => world.Scenes.Load("game"));
        // The curtain takes every touch until it has risen.
        world.Run(0.3f);
    }

    /// <summary>
    /// Looked up anew at each use, since loading the scene builds another map. Single throws unless
    /// there is exactly one.
    /// </summary>
    private LevelsMap Map => Do(() => world.Scenes.AllComponents<LevelsMap>().Single());

    [Theory]
    [InlineData("settings/MapSwitcher", "staticMap = true", "StaticMapPlay/btn_next_level")]
    [InlineData("settings/RollingMap", "enabled = true", "Level 1/disc")]
    public void Who_has_left_the_first_level_finds_it_on_the_other_maps_too(string settings, string line, string button)
    {
        world.Assets.AppendTextLine(settings, line);
        OpenMap(won: 0);
        world.Run(0.5f);
        Do(() => ((Button)world.Scenes.Find(button.Split('/')[0])!.Find(button.Split('/')[1])!).Press());
        Assert.Equal((1, true), (Store.Int("OpenLevel"), Do(() => MenuReference.THIS!.MenuPlay!.Active)));
    }

    [Fact]
    public void Stars_open_the_road_one_level_after_the_other()
    {
        using var _ = world.Enter();
        var progress = new StoredMapProgressManager();
        // Level 0 answers with one star although nothing was saved. So level 1 has a won level
        // before it and is open, while level 2 is locked.
        Assert.Equal((1, 1, false, true),
            (progress.GetLastLevel(), progress.LoadLevelStarsCount(0), LevelsMap.IsLevelLocked(1), LevelsMap.IsLevelLocked(2)));
        for (var level = 1; level <= 5; level++) progress.SaveLevelStarsCount(level, 3);
        // Leaves a gap at 6 to 8. GetLastLevel stops at the gap and gives 6, whereas the stored
        // LastLevel is the highest number saved, 9.
        progress.SaveLevelStarsCount(9, 1);
        Assert.Equal((6, 9, 3), (progress.GetLastLevel(), Store.Int("LastLevel"), Store.Int("Level.005.StarsCount")));
        // The number is padded to at least three digits, and a longer one is not cut.
        Assert.Equal(("Level.007.StarsCount", "Level.1000.StarsCount"), (progress.GetLevelKey(7), progress.GetLevelKey(1000)));

        // Two stars are accepted without a word, but the better three stay. Four stars are
        // refused, and so is level 8, as level 7 has none; only these two calls leave a line in
        // the log.
        LevelsMap.CompleteLevel(5, 2);
        LevelsMap.CompleteLevel(5, 4);
        LevelsMap.CompleteLevel(8, 1);
        Assert.Equal((3, 0), (Store.Int("Level.005.StarsCount"), Store.Int("Level.008.StarsCount")));
        Assert.Equal(["Can't complete level 5. Invalid stars count 4.", "Can't complete locked level 8."], world.Log.Lines.Select(line => line.Text));
    }

    /// <summary>
    /// A count below zero must lead to a level as well, not to an exception.
    /// </summary>
    [Theory]
    [InlineData(0, 321)]
    [InlineData(1, 674)]
    [InlineData(5, 73)]
    [InlineData(-1, 639)]
    public void Each_cup_leads_to_another_old_level(int cups, int level) => Assert.Equal(level, cup_select_level.GetNormalStage(cups));

    [Fact]
    public void The_pin_leaves_the_next_level_in_sight()
    {
        OpenMap(won: 0);
        for (var level = 1; level <= 60; level++)
        {
            // The stars go straight into the store, so the map has to read them again before the
            // pin is moved, or the level would not count as won.
            Store.Set($"Level.{level:000}.StarsCount", 1);
            var (head, next) = Do(() =>
            {
                Map.UpdateMapLevels();
                Map.TeleportToLevelInternal(level, isQuietly: true);
                return (Map.WaypointsMover.Object.Find("pin/map_marker")!.WorldPosition, MapLands.LevelPosition(level + 1));
            });
            Assert.True(Vector2.Distance(head, next) > 0.72f, $"level {level}: {head} is before {next}");
        }
    }

    [Fact]
    public void After_a_win_the_pin_comes_from_the_level_before()
    {
        OpenMap(won: 7);
        Assert.Equal(8, Map.CharacterLevel!.Number);

        // Does by hand what a win leaves behind: the stars of level 8 saved first, then the flag,
        // then the change to the map, which starts the pin's walk.
        Store.Set("Level.008.StarsCount", 1);
        Do(() =>
        {
            CrosssceneData.win = true;
            LevelManager.THIS.GameStatus = GameState.Map;
        });
        // The pin still stands on 8 although 9 is open already; within two seconds it has walked
        // there and the camera has followed.
        Assert.Equal(8, Map.CharacterLevel.Number);
        Assert.Equal(MapLands.LevelPosition(8), Map.WaypointsMover.Object.Position);
        world.Run(2);
        Assert.Equal((9, MapLands.LevelPosition(9)), (Map.CharacterLevel.Number, Map.WaypointsMover.Object.Position));
        var seen = Do(() => Camera.Main!.Object.WorldPosition.Y);
        // A whole number as third argument counts decimal places, so the two heights must agree to
        // two of them.
        Assert.Equal(Map.WaypointsMover.Object.WorldPosition.Y + LevelsMap.CameraOffsetY, seen, 2);

        // It went once; the next look at the map finds it at rest.
        Do(() => LevelManager.THIS.GameStatus = GameState.Map);
        Assert.Equal(9, Map.CharacterLevel.Number);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_win_the_next_level_offers_itself_unless_the_map_is_held(bool held)
    {
        OpenMap(won: 7);
        // Posted before the map state is set, so a held button is already down when the offer
        // falls due, and it stays down for the four seconds. With held false this changes nothing.
        world.Input.PostButton(PointerButton.Primary, held);
        Do(() =>
        {
            CrosssceneData.win = true;
            LevelManager.THIS.GameStatus = GameState.Map;
        });
        world.Run(4);
        // No stars were saved for level 8 here, so 8 itself is offered; under a held button
        // OpenLevel keeps its 0.
        Assert.Equal((!held, held ? 0 : 8), (Do(() => MenuReference.THIS!.MenuPlay!.Active), Store.Int("OpenLevel")));
    }

    [Fact]
    public void The_rest_of_a_double_click_does_not_keep_the_next_level_away()
    {
        OpenMap(won: 7);
        // The button is down before the offer is scheduled and goes up 0.1 s later. The menu must
        // still open 0.1 s after that, so a short press delays the offer and does not cancel it.
        world.Input.PostButton(PointerButton.Primary, true);
        world.Step();
        Do(static () => LevelsMap.ScheduleLevelEntryMenu());
        world.Run(0.1f);
        world.Input.PostButton(PointerButton.Primary, false);
        world.Run(0.1f);
        Assert.True(Do(() => MenuReference.THIS!.MenuPlay!.Active));
    }

    [Fact]
    public void Each_won_cup_offers_the_next()
    {
        OpenMap(won: 760);
        foreach (var step in (int[])[1, 2])
        {
            // Past level 760 the stored round picks the level: round 1 offers 674, and winning it
            // leads to round 2 with 356.
            Assert.Equal(step, Store.Int("akharinMarhaleCUP"));
            Do(static () => LevelsMap.ScheduleLevelEntryMenu());
            Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuPlay!.Active, 2));
            Assert.Equal((true, cup_select_level.GetNormalStage(step)), (Do(() => MenuReference.THIS!.MenuPlay!.Active), Store.Int("OpenLevel")));
            Tap("MenuPlay/btn_play");
            Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
            // Stands in for playing the level to its end. The game goes on from here to the window
            // of the win by itself, which takes a while, hence the long limit.
            Do(() => LevelManager.THIS.GameStatus = GameState.PreWinAnimations);
            Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuComplete!.Active, 60));
            // The window is closed before the map returns, since the map is looked at here without
            // pressing btn_next.
            Do(() => MenuReference.THIS!.MenuComplete!.Active = false);
            Do(() => LevelManager.THIS.GameStatus = GameState.Map);
            world.Run(0.3f);
            Assert.Equal(cup_select_level.GetNormalStage(step + 1), Do(() => world.Scenes.AllComponents<cup_select_level>().Single().Number_cup));
        }
    }

    /// <summary>Whoever plays along the road is led on along it; an old level is no round, however often it is won.</summary>
    [Theory]
    [InlineData(1, 0, 1, 674)]
    [InlineData(674, 1, 2, 356)]
    [InlineData(761, 1, 1, 762)]
    public void Far_up_the_road_only_new_levels_and_the_cups_own_are_new_wins(int level, int newWins, int round, int offered)
    {
        // With 760 won, level 1 is an old one: no new win, still round 1, and the cup's 674 is
        // offered. Level 674 belongs to round 1, so it counts and leads to round 2 with 356. Level
        // 761 is the next on the road: it counts, leaves the round alone and offers 762.
        OpenMap(won: 760);
        Do(LevelChest.RepairIndex);
        Do(() => InitScript.OnLevelClicked(level));
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Do(() => LevelManager.THIS.GameStatus = GameState.PreWinAnimations);
        Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuComplete!.Active, 60));
        Assert.Equal((newWins, round), (Store.Int("show_iconFararZur_inMainScene"), Store.Int("akharinMarhaleCUP")));
        Tap("MenuComplete/btn_next");
        Assert.True(world.RunUntil(() => MenuReference.THIS!.MenuPlay!.Active, 8));
        Assert.Equal(offered, Store.Int("OpenLevel"));
    }

    [Theory]
    [InlineData(3, 0, 4, true)]
    [InlineData(3, 0, 5, false)]
    [InlineData(730, 35, 0, false)] // the last level chest, which the cup would take away
    [InlineData(759, 35, 0, false)]
    [InlineData(759, 36, 0, true)]
    public void A_win_leads_past_a_full_chest_before_the_map_or_another_try(int won, int levelChests, int stars, bool toMap)
    {
        OpenMap(won);
        Store.Set("numberMatris_sandughLevels", levelChests);
        Store.Set("SandughSetare_Number", stars);
        foreach (var button in (string[])["btn_again", "btn_next"])
        {
            // Loaded afresh for each button, because the first tap may have led out of this scene.
            Do(() => world.Scenes.Load("game"));
            world.Run(0.4f);
            Do(() => MenuReference.THIS!.MenuComplete!.Active = true);
            world.Run(1);
            Tap(button);
            world.Run(0.5f);
            // Another try costs no level chest.
            Assert.Equal(toMap || (button == "btn_again" && stars < 5), Do(() => LevelManager.THIS.Exists()));
        }
    }

    [Fact]
    public void A_drag_moves_the_map_within_its_edges_and_chooses_nothing()
    {
        OpenMap(won: 20);
        var chosen = 0;
        Do(() => LevelsMap.LevelSelected += level => chosen = level);
        var start = Do(() => Camera.Main!.Object.WorldPosition.Y);
        // The drag starts right on the open level 20, where a mere tap would choose it. Screen
        // heights grow downwards, so pulling down by 300 moves the camera up.
        Drag(Do(() => Camera.Main!.ToScreen(MapLands.LevelPosition(20))), 300);
        Assert.Equal((0, false), (chosen, Do(() => MenuReference.THIS!.MenuPlay!.Active)));
        Assert.True(Do(() => Camera.Main!.Object.WorldPosition.Y) > start + 2);

        // Eight pulls of 700 are far more than the way down from level 20, so the camera must end
        // with the lower edge of its view on that of the map.
        for (var i = 0; i < 8; i++) Drag(new Vector2(360, 1000), -700);
        world.Run(2);
        Assert.Equal(Map.Bounds.Low.Y, Do(() => Camera.Main!.View.Low.Y), 3);
    }

    [Fact]
    public void A_drag_within_one_frame_takes_the_map_along()
    {
        OpenMap(won: 20);
        var start = Do(() => Camera.Main!.ToScreen(MapLands.LevelPosition(20)));
        // Press, movement and release are posted without a step between them, so one frame
        // receives them together. The map must still follow the whole 200 pixels, give or take
        // one.
        world.Input.PostPointer(new Vector2(360, 500));
        world.Input.PostButton(PointerButton.Primary, true);
        world.Input.PostPointer(new Vector2(360, 700));
        world.Input.PostButton(PointerButton.Primary, false);
        world.Run(1);
        Assert.Equal(200, Do(() => Camera.Main!.ToScreen(MapLands.LevelPosition(20))).Y - start.Y, 1f);
    }

    /// <summary>A slow press holds it up, but not for good. After a loss none is on its way.</summary>
    [Theory]
    [InlineData("start", 0, 21)]
    [InlineData("start", 1, 21)]
    [InlineData("win", 0, 21)]
    [InlineData("loss", 0, 18)]
    public void While_the_next_level_is_on_its_way_no_press_chooses_another(string from, float held, int offered)
    {
        OpenMap(won: 20);
        // Both flags are set before the scene loads, so that the new map finds them when it
        // starts.
        Do(() =>
        {
            total_script.HalateMarhaleii_overScene = from == "start";
            CrosssceneData.win = from == "win";
            world.Scenes.Load("game");
        });
        // Long enough for the curtain to rise, too short for the offer to have opened. The tap on
        // level 18 thus falls into the wait; only after a loss, with no offer coming, does it
        // choose.
        world.Run(0.35f);
        Tap("Level_18", held: held);
        world.Run(2);
        Assert.Equal((true, offered), (Do(() => MenuReference.THIS!.MenuPlay!.Active), Store.Int("OpenLevel")));
    }

    [Fact]
    public void A_chosen_level_shows_what_it_wants_and_costs_a_heart()
    {
        OpenMap(won: 20);
        Tap("Level_21");
        var menu = Do(() => MenuReference.THIS!.MenuPlay!);
        var texts = Do(() => menu.SelfAndDescendants().OfType<Label>().Where(label => label.ActiveInHierarchy).Select(label => label.Text).ToList());
        // The title reads "level 21" in Persian, and 30 is the number of the Hearts goal.
        Assert.Contains("مرحله 21", texts);
        Assert.Contains("30", texts);
        Assert.Contains("6", texts); // two cells hold two layers of sugar

        Store.Set("Stripes", 1);
        Tap("Boost_Stripes");
        // Choosing the one booster in stock gives two striped pieces; a second tap gives the
        // choice back.
        Assert.Equal(2, Do(() => LevelManager.THIS.BoostStriped));
        Tap("Boost_Stripes");
        Assert.Equal(0, Do(() => LevelManager.THIS.BoostStriped));
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        // One of the five hearts is gone. The booster was put back before the start, so it is
        // still in stock.
        Assert.Equal((4, 1, false), (Do(() => Hearts.Count), Store.Int("Stripes"), menu.Active));
    }

    [Theory]
    [InlineData("btn_close", 1)]
    [InlineData("btn_play", 0)]
    public void Boosters_are_chosen_for_one_level(string way, int left)
    {
        OpenMap(won: 20);
        Store.Set("Stripes", 1);
        Tap("Level_21");
        Tap("Boost_Stripes");
        Tap("MenuPlay/" + way);
        // Closing the window leaves the map state as it was, so this returns at once; playing has
        // to wait for the level to start.
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == (left > 0 ? GameState.Map : GameState.Playing), 20));
        if (left == 0) Do(() => LevelManager.THIS.GameStatus = GameState.Map);
        world.Run(1);
        Tap("Level_21");
        // Several cards may bear this name, so the last active one is taken. It must show no
        // choice after either way, and only playing has used up the booster.
        var card = Do(() => world.Scenes.AllObjects().Last(static one => one.Name == "Boost_Stripes" && one.ActiveInHierarchy).Get<BoostIcon>()!);
        Assert.Equal((left, false, 0), (Store.Int("Stripes"), card.checkOn, Do(() => LevelManager.THIS.BoostStriped)));
    }

    [Fact]
    public void Without_a_heart_the_level_waits_for_the_next_one()
    {
        OpenMap(won: 20);
        // Hearts start at five, so none is left and btn_play opens the shop of hearts instead of
        // the level.
        Do(() => Hearts.Spend(5));
        Tap("Level_21");
        Tap("MenuPlay/btn_play");
        Assert.True(Do(() => MenuReference.THIS!.LiveShop!.Active));
        // Twenty minutes bring one heart. The waiting level takes it at once, so the count is 0
        // again while the shop has closed and the map state is left.
        world.Clock.ShiftWallClock(TimeSpan.FromMinutes(20));
        world.Run(1);
        Assert.Equal((false, false, 0),
            Do(() => (LevelManager.THIS.GameStatus == GameState.Map, MenuReference.THIS!.LiveShop!.Active, Hearts.Count)));
    }

    [Fact]
    public void Hearts_of_the_inbox_are_at_hand_where_hearts_are_sold()
    {
        OpenMap(won: 20);
        Do(() =>
        {
            Hearts.Spend(5);
            HeartSlots.save_heart_in_myGame_sandoogh("a friend");
        });
        Tap("Level_21");
        Tap("MenuPlay/btn_play");
        Tap("LiveShop/btn_inbox");
        world.Run(0.3f);
        // FilledCount 0 shows that the heart left the inbox, and Count 0 that the waiting level
        // spent it straight away.
        Assert.Equal((false, false, 0, 0),
            Do(() => (LevelManager.THIS.GameStatus == GameState.Map, MenuReference.THIS!.LiveShop!.Active, Hearts.Count, HeartSlots.FilledCount)));
    }

    [Fact]
    public void What_is_said_of_a_levels_heart_stays_true_while_an_endless_hour_begins_and_ends()
    {
        OpenMap(won: 20);
        Tap("Level_21");
        var menus = Do(() => MenuReference.THIS!);
        var price = menus.MenuPlay!.Find("btn_play/heart")!.Children[0];
        // Goes through both changes twice and ends with an endless hour running, which the level
        // started below relies on.
        foreach (var isEndless in (bool[])[false, true, false, true])
        {
            Turn(isEndless);
            Assert.Equal(!isEndless, price.Active);
        }
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Tap("btn_setting_gamPlay");
        Turn(isEndless: false);
        // The level began within the endless hour, which is over by now. The text must go by what
        // was paid at the start and still say that this level took no heart.
        Assert.Equal("این مرحله قلبی از تو نگرفته است", ((Label)menus.Settings!.Find("txt_warning")!).Text);

        void Turn(bool isEndless)
        {
            if (isEndless) Do(static () => Hearts.HeartInfinityTimer_instatiate(hours: 1));
            else world.Clock.ShiftWallClock(TimeSpan.FromHours(1.1));
            world.Run(0.1f);
        }
    }

    /// <summary>The counter above a window leads to the shop, too. And above the shop, that of the coins to theirs.</summary>
    [Theory]
    [InlineData("Level_21", "hearts")]
    [InlineData("Level_21 Boost_Stripes", "hearts")]
    [InlineData("lost", "hearts")]
    [InlineData("Level_21", "MenuPlay/btn_play", "coins")]
    public void Bought_hearts_begin_no_level_that_nobody_asked_for_or_could_see(string places, string shop, string? then = null)
    {
        OpenMap(won: 20);
        Do(() => Hearts.Spend(5));
        // Either the level is lost by setting the state, or the names are tapped one after the
        // other, such as Level_21 and then its booster, whose window lies on top.
        if (places == "lost") Do(() => LevelManager.THIS.GameStatus = GameState.GameOver);
        else foreach (var place in places.Split(' ')) Tap(place);
        // Noted before the shop opens; three seconds after the purchase the state must be the same
        // and the five hearts untouched.
        var state = Do(() => LevelManager.THIS.GameStatus);
        Tap(shop);
        Tap("LiveShop/btn_fill", 0.1f);
        // Comes only 0.1 s after the purchase. In this row btn_play did ask for the level, but the
        // window of the coins now covers it, so it must not begin and the shop stays open.
        if (then != null) Tap(then);
        world.Run(3);
        Assert.Equal((state, 5, then != null), Do(() => (LevelManager.THIS.GameStatus, Hearts.Count, MenuReference.THIS!.LiveShop!.Active)));
    }

    [Fact]
    public void A_lost_level_is_offered_again_on_the_map_where_boosters_can_be_taken_along()
    {
        OpenMap(won: 20);
        Store.Set("Stripes", 1);
        Tap("Level_19");
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Do(() => LevelManager.THIS.GameStatus = GameState.GameOver);
        world.Run(1);
        Tap("MenuFailed/btn_again");
        world.Run(1);
        // Neither the loss nor btn_again costs a further heart: 5 - 1 = 4. The level offered is
        // the lost 19, not 21, the next on the road.
        Assert.Equal((GameState.Map, true, 19, 4),
            Do(() => (LevelManager.THIS.GameStatus, MenuReference.THIS!.MenuPlay!.Active, LevelManager.THIS.levelData!.levelNum, Hearts.Count)));
        Tap("Boost_Stripes");
        Tap("MenuPlay/btn_play");
        Assert.True(world.RunUntil(() => LevelManager.THIS.GameStatus == GameState.Playing, 20));
        Assert.Equal((3, 0), (Do(() => Hearts.Count), Store.Int("Stripes")));
    }

    [Fact]
    public void Each_visit_finds_its_own_things()
    {
        OpenMap(won: 1);
        var first = Do(ReferenceRestorer.FindLevelCanvasObject);
        Do(() => world.Scenes.Load("game"));
        var second = Do(ReferenceRestorer.FindLevelCanvasObject);
        // A reference kept from the first visit would give the same object twice, or one that no
        // longer exists.
        Assert.True(first != null && second != null && first != second && second.Exists());
    }

    /// <summary>
    /// Presses the thing of that name. "MenuPlay/btn_play" asks for a btn_play directly below a
    /// MenuPlay, and of several active matches the last is taken; with none, Last throws and the
    /// test ends here. Held lengthens the press, pause is the time given to what follows.
    /// </summary>
    private void Tap(string name, float pause = 0.6f, float held = 0)
    {
        var place = Do(() =>
        {
            var path = name.Split('/');
            var thing = world.Scenes.AllObjects()
                .Last(one => one.Name == path[^1] && one.ActiveInHierarchy && (path.Length == 1 || one.Parent!.Name == path[0]));
            // Elements know their place on the screen, while things of the map, such as Level_21,
            // are converted through the camera and must be in its view.
            return thing is Element element ? element.ScreenCentre : (Point)Camera.Main!.ToScreen(thing.WorldPosition);
        });
        // The pointer arrives one frame before the button goes down, and the press lasts at least
        // two frames, so the game sees them as separate events.
        world.Input.PostPointer(place);
        world.Step();
        world.Input.PostButton(PointerButton.Primary, true);
        world.Step();
        world.Step();
        world.Run(held);
        world.Input.PostButton(PointerButton.Primary, false);
        world.Run(pause);
    }

    /// <summary>
    /// Pulls from a point up or down in ten equal parts, one a frame: 300 becomes 30 at a time. A
    /// positive value goes down the screen.
    /// </summary>
    private void Drag(Vector2 from, float by)
    {
        world.Input.PostPointer(from);
        world.Step();
        world.Input.PostButton(PointerButton.Primary, true);
        for (var i = 1; i <= 10; i++)
        {
            world.Step();
            world.Input.PostPointer(from + new Vector2(0, by * i / 10));
        }
        // The pointer rests for half a second before the button goes up, so the release itself
        // adds no swing.
        world.Run(0.5f);
        world.Input.PostButton(PointerButton.Primary, false);
        world.Run(0.1f);
    }

    public void Dispose() => world.Dispose();
}
