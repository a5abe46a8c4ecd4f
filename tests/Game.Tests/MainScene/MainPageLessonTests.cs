/*
 * Tests when the main page's lessons appear, how they are closed and how the progress in
 * "eventEg_arr.done" moves on. Most tests give CreatePageAtLevel a small lesson table, so that
 * they don't depend on the real one; others start a game with a local server and use the default
 * table. CloseWindowsUntilVisible then clears away other windows until the expected lesson is
 * there. The waiting times matter: a lesson treats a tap or key shortly after its appearance
 * differently from one after about half a second.
 */
using Tarnvik.Game.Tests.Football;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.MainScene;

/// <summary>Tests the main page's lessons: one-time hints that point at a button and explain it.</summary>
public sealed class MainPageLessonTests
{
    /// <summary>
    /// The window's name can't be derived from the lesson's name in each case: three lessons share
    /// Panel_unlock_new_option, and like_market has a name of its own.
    /// </summary>
    [Theory]
    [InlineData("btn_marhalei", "Panel_Amoozesh_btn_marhalei")]
    [InlineData("Amoozesh_online", "Panel_Amoozesh_Amoozesh_online")]
    [InlineData("SandughSetare_Eg", "Panel_Amoozesh_SandughSetare_Eg")]
    [InlineData("sandugh_marhaleii", "Panel_Amoozesh_sandugh_marhaleii")]
    [InlineData("baazKardan_sanugh_setare", "Panel_Amoozesh_baazKardan_sanugh_setare")]
    [InlineData("btn_chalesh_zur", "Panel_Amoozesh_btn_chalesh_zur")]
    [InlineData("Amoozesh_Daryaft_heart_in_inbox", "Panel_Amoozesh_Amoozesh_Daryaft_heart_in_inbox")]
    [InlineData("Eshare_be_join_group_btn", "Panel_Amoozesh_Eshare_be_join_group_btn")]
    [InlineData("btn_tournament", "Panel_Amoozesh_btn_tournament")]
    [InlineData("like_market", "Panel_like_in_market")]
    [InlineData("Separ_sade1", "Panel_unlock_new_option")]
    [InlineData("Separ_ghodrati1", "Panel_unlock_new_option")]
    [InlineData("darvazeban_hang", "Panel_unlock_new_option")]
    [InlineData("Unlock_lig_jadid", "Panel_Unlock_lig_jadid")]
    public void Each_main_page_lesson_appears_only_once_and_can_be_closed(string lessonName, string expectedWindow)
    {
        // This lesson depends on a full star chest and not on a level, so its table entry has the
        // level -1 and the chest gets 99 stars.
        var isFullChestLesson = lessonName == "baazKardan_sanugh_setare";
        using var game = CreatePageAtLevel(25, $"{(isFullChestLesson ? -1 : 25)} mainScreen_stp {lessonName} 1", starsInChest: isFullChestLesson ? 99 : 0,
            hasFootballTeam: false);
        Assert.True(CloseWindowsUntilVisible(game, expectedWindow));
        // The player has no football team here, so no football sprite may be in the scene, not
        // even in a hidden object.
        Assert.DoesNotContain(game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Image>().ToArray()),
            static image => image.Sprite?.Name.StartsWith("fb_", StringComparison.Ordinal) == true);
        if (game.IsVisible($"{expectedWindow}/btn_ok")) game.PressButton($"{expectedWindow}/btn_ok");
        else
        {
            // A tap just after the lesson has appeared was meant for the page behind the lesson, so the lesson ignores this tap.
            game.Tap(360, 330);
            game.World.RunForSeconds(0.6f);
            Assert.True(game.IsVisible(expectedWindow));
            game.Tap(360, 330);
        }
        game.World.RunForSeconds(3);
        Assert.False(game.IsVisible(expectedWindow));
        Assert.Equal(1, game.Storage.GetInt("eventEg_arr.done"));
        Assert.Empty(game.LoggedErrors);
    }

    [Fact]
    public void Missed_lessons_are_shown_later_and_unknown_lessons_are_skipped()
    {
        // The player has won level 9, but lessons were last checked at level 4, so the entries for
        // 5 and 6 were missed. The entry for 5 names no known lesson and must not block the one
        // for 6.
        using var game = CreatePageAtLevel(
            9, "2 mainScreen_stp like_market 1 | 5 mainScreen_stp nothing 2 | 6 mainScreen_stp btn_marhalei 3", lastCheckedLevel: 4);
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_marhalei"));
    }

    [Fact]
    public void Using_a_button_before_its_lesson_appears_skips_that_lesson()
    {
        using var game = CreatePageAtLevel(1, "1 mainScreen_stp btn_marhalei 1 | 1 mainScreen_stp btn_dastan 2");
        // The shop tab has nothing to do with the lesson, so the progress must stay at 0. The
        // start button is the one that the lesson would explain.
        game.PressButton("tab_shop", 0);
        Assert.Equal(0, game.Storage.GetInt("eventEg_arr.done"));
        game.PressButton("btnStart", 0);
        Assert.Equal((1, false), (game.Storage.GetInt("eventEg_arr.done"), game.IsVisible("Panel_Amoozesh_btn_marhalei")));
    }

    [Fact]
    public void Lessons_that_announce_a_feature_are_skipped_if_the_player_already_uses_it()
    {
        // A visit shows one lesson as a rule, so the third can appear within this visit only if
        // the first two were skipped. The group code is stored before any lesson has had time to
        // open.
        using var game = CreatePageAtLevel(
            25, "25 mainScreen_stp Amoozesh_online 1 | 25 mainScreen_stp Eshare_be_join_group_btn 2 | 25 mainScreen_stp btn_marhalei 3");
        game.Storage.Set(Player.GroupCodeKey, "7");
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_marhalei"));
    }

    [Fact]
    public void A_lesson_can_open_the_list_of_football_levels()
    {
        // This entry opens a list window of its own instead of a hint that points at a button, so
        // the usual Panel_Amoozesh_ name doesn't apply.
        using var game = CreatePageAtLevel(9, "9 mainScreen_stp vorood_be_bazi_marhaleii_sai 1");
        Assert.True(CloseWindowsUntilVisible(game, "listMamuruat"));
    }

    [Fact]
    public void Missed_lessons_appear_in_order_one_per_visit_and_the_back_key_closes_only_the_lesson()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 51, prepareStorage: static storage =>
        {
            // With 0 as the last checked level, the lessons up to level 51 count as missed. The 99
            // stars are needed for the lesson about the full chest.
            storage.Set("eventEg_arr.level", 0);
            storage.Set("SandughSetare_Number", 99);
        });
        // The order is part of the test: each visit must bring the next name in this list.
        string[] lessonNames =
        [
            "btn_marhalei", "kart_ruzane", "baazKardan_sanugh_setare", "btn_dastan", "btn_chalesh_zur", "Amoozesh_online", "btn_news",
            "Eshare_be_join_group_btn", "Amoozesh_Daryaft_heart_in_inbox", "btn_tournament", "btn_battle", "icon_iranCup", "btn_club",
        ];
        foreach (var lesson in lessonNames)
        {
            Assert.True(CloseWindowsUntilVisible(game, $"Panel_Amoozesh_{lesson}"), lesson);
            game.World.RunForSeconds(0.6f);
            // The key is held for a frame so that the game sees both the press and the release.
            // The wait before it is long enough for the lesson to accept the key.
            game.RunInWorld(() => game.World.Input.PostKey("Escape", true));
            game.World.RunFrame();
            game.RunInWorld(() => game.World.Input.PostKey("Escape", false));
            game.World.RunForSeconds(0.5f);
            Assert.False(game.IsVisible($"Panel_Amoozesh_{lesson}"));
            // The inbox lesson lies over an open window, which must survive the back key. After
            // the other lessons no window may be left.
            Assert.Equal(lesson == "Amoozesh_Daryaft_heart_in_inbox", !game.Page.Windows.HasNoOpenWindow);
            if (lesson == "kart_ruzane") continue; // The next lesson, about the full star chest, appears during the same visit.
            var progress = game.Storage.GetInt("eventEg_arr.done");
            // No object has this name, so the helper closes windows for its full ten seconds. That
            // gives a second lesson the chance to appear, and the unchanged progress shows that
            // none did.
            CloseWindowsUntilVisible(game, "another lesson");
            Assert.Equal(progress, game.Storage.GetInt("eventEg_arr.done"));
            game.ReopenMainPage();
        }
        // The loop went through the tournament lesson, which must have started the star tournament
        // as well.
        Assert.Equal("true", game.Storage.GetText("timer_on_turnoment_star"));
    }

    [Fact]
    public void A_lesson_waits_until_its_icon_is_visible_without_delaying_other_lessons()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 10, prepareStorage: static storage =>
        {
            // The first six lessons are done, so the one about the daily challenge is next. As it
            // has to wait, the following one, Amoozesh_online, must appear in its place.
            storage.Set("eventEg_arr.level", 6);
            storage.Set("eventEg_arr.done", 6);
            // Pretend that the player has already received today's prize of the daily challenge. The challenge's icon is then hidden until tomorrow, so the
            // lesson about this icon must wait.
            foreach (var key in (string[])["last_Daily_chalesh", "numChalesh_done"]) storage.Set(key, World.Current.Clock.LocalTime.DayOfYear);
        });
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_Amoozesh_online"));
        // A day later the stored day of the year no longer matches, so the challenge's icon is
        // back and its lesson can be shown.
        game.SkipHours(24);
        game.ReopenMainPage();
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_chalesh_zur"));
        // The player leaves at once, so the lesson appears again.
        foreach (var isLessonExpected in (bool[])[true, false])
        {
            game.ReopenMainPage();
            Assert.Equal(isLessonExpected, CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_chalesh_zur"));
            game.World.RunForSeconds(0.6f);
            game.Tap(360, 330);
        }
        // Six lessons were done at the start; the online lesson and the challenge lesson make
        // eight.
        Assert.Equal(8, game.Storage.GetInt("eventEg_arr.done"));
    }

    /// <summary>
    /// After 0.1 seconds the player can't have read the lesson, so it comes back on the next visit,
    /// whichever button was tapped. After 0.6 seconds it counts as seen.
    /// </summary>
    [Theory]
    [InlineData(0.1f, "btnStart", true)]
    [InlineData(0.1f, "tab_shop", true)]
    [InlineData(0.6f, "tab_shop", false)]
    public void A_lesson_appears_again_if_the_player_left_the_page_before_noticing_it(float secondsBeforeTap, string tappedButton, bool appearsAgain)
    {
        using var game = CreatePageAtLevel(2, "2 mainScreen_stp kart_ruzane 1");
        Assert.True(game.World.RunUntil(() => game.IsVisible("Panel_Amoozesh_kart_ruzane"), 10));
        game.World.RunForSeconds(secondsBeforeTap);
        // The tap goes to the button's place on the screen, so the open lesson can take it first.
        // PressButton would reach the button directly and pass over the lesson.
        var button = game.RunInWorld(() => ((Element)game.World.Scenes.FindObject(tappedButton)!).ScreenCentre);
        game.Tap(button.X, button.Y);
        game.World.RunForSeconds(2);
        game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
        game.World.RunFrame();
        Assert.Equal(appearsAgain, game.World.RunUntil(() => game.IsVisible("Panel_Amoozesh_kart_ruzane"), 10));
    }

    [Fact]
    public void A_player_who_always_leaves_quickly_sees_each_lesson_twice_at_most()
    {
        using var game = CreatePageAtLevel(4, "4 mainScreen_stp btn_marhalei 1 | 4 mainScreen_stp btn_dastan 2");
        // The player leaves as soon as a lesson is visible. The first lesson is repeated once; on
        // the third visit the next one must come, or a hurried player would never get past the
        // first.
        foreach (var lesson in (string[])["btn_marhalei", "btn_marhalei", "btn_dastan"])
        {
            Assert.True(game.World.RunUntil(() => game.IsVisible($"Panel_Amoozesh_{lesson}"), 10));
            game.RunInWorld(() => game.World.Scenes.LoadScene(SceneIndex.Main));
            game.World.RunFrame();
        }
    }

    [Fact]
    public void Reminders_and_queued_windows_wait_until_the_lesson_is_closed()
    {
        using var game = CreatePageAtLevel(15, "15 mainScreen_stp btn_marhalei 1");
        // The delay of 0 makes the reminder due at once, so the lesson is what holds it back.
        game.RunInWorld(static () => Reminders.Schedule("title", "chest", "message", 0));
        Assert.True(game.World.RunUntil(() => game.IsVisible("Panel_Amoozesh_btn_marhalei"), 10));
        game.Page.Windows.EnqueueWindow(static () => WindowBuilder.CreateMessageWindow("news", "title", "message"));
        game.World.RunForSeconds(5);
        // Five seconds would be enough for both windows to open if the lesson didn't block them.
        Assert.Equal((true, false, false), (game.IsVisible("Panel_Amoozesh_btn_marhalei"), game.IsVisible("news"), game.IsVisible("panel_reminder")));
        game.Tap(360, 330);
        // After the lesson, the queued window comes first. The reminder follows when that window
        // has been closed.
        Assert.True(game.World.RunUntil(() => game.IsVisible("news"), 5));
        game.PressButton("btn_ok");
        Assert.True(game.World.RunUntil(() => game.IsVisible("panel_reminder"), 5));
    }

    [Fact]
    public void The_introduction_of_the_ten_steps_ignores_a_tap_and_a_key_that_were_meant_for_the_page()
    {
        // MainPage marks the introduction as shown before it calls prepareStorage. Storing 0 here
        // undoes that, so the introduction can open.
        using var game = new MainPage(prepareStorage: static storage =>
        {
            storage.Set("akharinMarhale", 12);
            storage.Set("chBig_MoarrefiShode", 0);
        });
        Assert.True(game.World.RunUntil(() => game.IsVisible("moarrefi_chBig"), 10));
        game.World.Input.PostKey("Escape", true);
        game.World.RunFrame();
        game.World.Input.PostKey("Escape", false);
        game.Tap(176, 922);
        game.World.RunForSeconds(0.6f);
        Assert.True(game.IsVisible("moarrefi_chBig"));
        // This is the same tap at the same place as before. Just the time since the window
        // appeared has changed, and now it closes the window.
        game.Tap(176, 922);
        game.World.RunForSeconds(0.6f);
        Assert.False(game.IsVisible("moarrefi_chBig"));
    }

    [Fact]
    public void A_quick_player_also_gets_the_gift_of_the_ten_steps_introduction()
    {
        using var game = new MainPage(prepareStorage: static storage =>
        {
            storage.Set("akharinMarhale", 12);
            storage.Set("chBig_MoarrefiShode", 0);
        });
        // The player presses the button before the introduction has opened by itself, and must
        // still receive the full ten tickets.
        game.PressButton("btn_ten_steps");
        // No time may pass after this press, because the next line checks a state that holds just
        // briefly after the backdrop was hidden.
        game.PressButton("btn_introduced", secondsAfter: 0);
        Assert.True(game.RunInWorld(() => BackdropFadeIn.WasBackdropJustHidden), "the page flashes before the window's backdrop appears");
        Assert.Equal("10/10", game.GetLabelText("txt_tedadTicket"));
    }

    [Fact]
    public void The_introduction_of_the_ten_steps_waits_for_the_next_season_if_the_server_has_ended_this_one()
    {
        using var game = new MainPage(prepareStorage: static storage =>
        {
            storage.Set("akharinMarhale", 12);
            storage.Set("chBig_MoarrefiShode", 0);
            storage.Set("ch_big_status", 25);
        });
        // The introduction would normally open by itself within this time. With the status 25 it
        // must stay away, and after the status has become 1, the button must still be able to open
        // it.
        Assert.False(game.World.RunUntil(() => game.IsVisible("moarrefi_chBig"), 3));
        game.Storage.Set("ch_big_status", 1);
        game.PressButton("btn_ten_steps");
        Assert.True(game.IsVisible("moarrefi_chBig"));
    }

    [Fact]
    public void The_tournament_lesson_starts_a_tournament_if_none_is_running()
    {
        using var game = new TestGameWithLocalServer(wonLevels: 26);
        // One request for the tournament's players loses its connection; later requests are
        // answered normally again.
        game.ReplaceResponse(Endpoints.displayUsersForTur, new ServerResponse("") { DropsConnection = true }, requestCount: 1);
        game.Storage.Set("eventEg_arr.done", 11);
        game.SkipHours(70);
        game.ReopenMainPage();
        // The result is ignored on purpose. The stored progress and the timer entry show whether
        // the lesson did its work.
        CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_tournament");
        Assert.Equal((13, "true"), (game.Storage.GetInt("eventEg_arr.done"), game.Storage.GetText("timer_on_turnoment_star")));
    }

    [Fact]
    public void The_default_lesson_table_starts_no_lessons() =>
        Assert.All(Engage_mgr.eventEg_arr, static entry => Assert.Equal(0, entry.done));

    /// <summary>Closes windows that open automatically, until the given object is visible. Returns false if this takes more than ten seconds.</summary>
    private static bool CloseWindowsUntilVisible(MainPage game, string objectName)
    {
        // At most 40 steps of 0.25 seconds make the ten seconds. The condition is checked before
        // windows are closed, so the wanted window is never hidden by this loop once it is
        // visible.
        for (var step = 0; step < 40 && !game.IsVisible(objectName); step++)
        {
            // Windows are switched off directly, without their buttons, so nothing that a button
            // does takes place. ToList makes a copy, because hiding a window may change the list
            // of children during the loop.
            game.RunInWorld(() => game.World.Scenes.FindObject("CanvasGlobal")!.Children.ToList().ForEach(static window => window.Active = false));
            game.World.RunForSeconds(0.25f);
        }
        return game.IsVisible(objectName);
    }

    /// <summary>
    /// The table has entries separated by "|", each with the level, the place, the lesson's name
    /// and its number. In these tests, closing or skipping lesson 1 sets "eventEg_arr.done" to 1.
    /// Without lastCheckedLevel, that entry in the storage is left as it is.
    /// </summary>
    private static MainPage CreatePageAtLevel(int highestWonLevel, string lessonTable, int? lastCheckedLevel = null, int starsInChest = 0,
        bool hasFootballTeam = true) =>
        StadiumTestActions.CreateMainPageForStadium(storage =>
    {
        // The stadium setup comes with a team, so a test without one has to remove it here.
        if (!hasFootballTeam) storage.DeleteKey("football_team");
        storage.Set("akharinMarhale", highestWonLevel);
        storage.Set("SandughSetare_Number", starsInChest);
        if (lastCheckedLevel is { } last) storage.Set("eventEg_arr.level", last);
    }, $"MainPage = {lessonTable}");
}
