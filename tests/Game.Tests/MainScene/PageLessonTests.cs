/*
 * Checks the lessons that the main page shows from a table of entries, each with a level, a place,
 * a name and a number, parted by bars. CreatePageAtLevel supplies a small table of its own, while
 * the tests on TestGameWithTown run without one. Progress lives in the store: eventEg_arr.level
 * holds the last level looked at, and eventEg_arr.done how far the lessons have come.
 * CloseWindowsUntilVisible is the shared way to a lesson, since other features open windows too. A
 * lesson is then ended by button, tap or Escape, and the tests compare the stored progress.
 */
using Tarnvik.Game.Tests.Football;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.MainScene;

/// <summary>The lessons that point at the controls of the main page.</summary>
public sealed class PageLessonTests
{
    /// <summary>
    /// The panel is given beside the name because it does not always follow from it: three of the
    /// names share Panel_unlock_new_option.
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
    public void A_lesson_of_the_page_comes_once_needs_no_football_picture_and_closes(string name, string shown)
    {
        var atFullChest = name == "baazKardan_sanugh_setare";
        // The chest lesson has -1 in place of a level and gets 99 stars in the store. The others
        // carry the page's own level, 25, and no stars.
        using var game = CreatePageAtLevel(25, $"{(atFullChest ? -1 : 25)} mainScreen_stp {name} 1", stars: atFullChest ? 99 : 0);
        Assert.True(CloseWindowsUntilVisible(game, shown));
        Assert.DoesNotContain(game.Do(() => game.World.Scenes.AllObjects().OfType<Image>().ToArray()),
            static image => image.Sprite?.Name.StartsWith("fb_", StringComparison.Ordinal) == true);
        // A panel with an OK button closes by it; the others close by a tap on the screen.
        if (game.IsVisible($"{shown}/btn_ok")) game.PressButton($"{shown}/btn_ok");
        else
        {
            // That press was meant for what the lesson has covered.
            game.Tap(360, 330);
            // The first tap must leave the lesson open. Only the tap that follows this wait closes
            // it, so dropping the wait changes what is tested.
            game.World.Run(0.6f);
            Assert.True(game.IsVisible(shown));
            game.Tap(360, 330);
        }
        game.World.Run(3);
        Assert.False(game.IsVisible(shown));
        // The table's one entry has number 1, so a finished lesson leaves the progress at 1.
        Assert.Equal(1, game.Store.Int("eventEg_arr.done"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Levels_that_were_won_on_the_map_get_their_lessons_and_unknown_ones_are_passed_over()
    {
        // The last level seen is 4 and the page stands at 9, so the entries for 5 and 6 belong to
        // levels won since. The unknown name at 5 must not hold back the lesson at 6.
        using var game = CreatePageAtLevel(9, "2 mainScreen_stp like_market 1 | 5 mainScreen_stp nothing 2 | 6 mainScreen_stp btn_marhalei 3", seen: 4);
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_marhalei"));
    }

    [Fact]
    public void Who_is_quicker_than_the_lesson_of_a_control_is_not_told_of_it_later()
    {
        using var game = CreatePageAtLevel(1, "1 mainScreen_stp btn_marhalei 1 | 1 mainScreen_stp btn_dastan 2");
        // Pressing a control that no entry names leaves the progress at 0.
        game.PressButton("tab_shop", 0);
        Assert.Equal(0, game.Store.Int("eventEg_arr.done"));
        game.PressButton("btnStart", 0);
        // Pressing btnStart counts the first lesson as done without its panel being shown. The
        // progress is 1 and not 2, so the entry for btn_dastan still stands.
        Assert.Equal((1, false), (game.Store.Int("eventEg_arr.done"), game.IsVisible("Panel_Amoozesh_btn_marhalei")));
    }

    [Fact]
    public void A_lesson_can_lead_into_the_football_levels()
    {
        using var game = CreatePageAtLevel(9, "9 mainScreen_stp vorood_be_bazi_marhaleii_sai 1");
        // This lesson is recognised by the list it opens, not by a panel of its own.
        Assert.True(CloseWindowsUntilVisible(game, "listMamuruat"));
    }

    [Fact]
    public void After_a_long_stay_on_the_map_all_shipped_lessons_come_in_order_one_at_each_visit_and_the_back_key_ends_only_them()
    {
        using var game = new TestGameWithTown(won: 51, prepare: static store =>
        {
            // With 51 levels won and none marked as looked at, the lessons of all those levels are
            // still to come. The 99 stars are there for the lesson of the full chest.
            store.Set("eventEg_arr.level", 0);
            store.Set("SandughSetare_Number", 99);
        });
        // The order is part of the test: the loop below waits for exactly this lesson before it
        // goes on to the next.
        string[] shipped =
        [
            "btn_marhalei", "kart_ruzane", "baazKardan_sanugh_setare", "btn_dastan", "btn_chalesh_zur", "Amoozesh_online", "btn_news",
            "Eshare_be_join_group_btn", "Amoozesh_Daryaft_heart_in_inbox", "btn_tournament", "btn_battle", "icon_iranCup", "btn_club",
        ];
        foreach (var lesson in shipped)
        {
            Assert.True(CloseWindowsUntilVisible(game, $"Panel_Amoozesh_{lesson}"), lesson);
            game.World.Run(0.6f);
            // Press and release are posted with a step between them, so the world sees the key
            // held down for one step.
            game.Do(() => game.World.Input.PostKey("Escape", true));
            game.World.Step();
            game.Do(() => game.World.Input.PostKey("Escape", false));
            game.World.Run(0.5f);
            Assert.False(game.IsVisible($"Panel_Amoozesh_{lesson}"));
            // Escape must leave no window open, except after the inbox lesson, where one has to
            // remain.
            Assert.Equal(lesson == "Amoozesh_Daryaft_heart_in_inbox", !game.Page.Windows.IsEmpty);
            if (lesson == "kart_ruzane") continue; // the full chest says so at the same visit
            var progress = game.Store.Int("eventEg_arr.done");
            // No window has this name, so the helper runs all its 40 rounds, 10 seconds of game
            // time, closing whatever opens. Unchanged progress then shows that a visit brings no
            // second lesson.
            CloseWindowsUntilVisible(game, "another lesson");
            Assert.Equal(progress, game.Store.Int("eventEg_arr.done"));
            game.ReopenMainPage();
        }
        Assert.Equal("true", game.Store.Text("timer_on_turnoment_star"));
    }

    [Fact]
    public void A_lesson_whose_icon_is_away_comes_with_it_and_keeps_no_other_waiting()
    {
        using var game = new TestGameWithTown(won: 10, prepare: static store =>
        {
            store.Set("eventEg_arr.level", 6);
            store.Set("eventEg_arr.done", 6);
            // The day's prize was taken, and the icon has gone with it.
            foreach (var key in (string[])["last_Daily_chalesh", "numChalesh_done"]) store.Set(key, World.Current.Clock.LocalNow.DayOfYear);
        });
        // The lesson of btn_chalesh_zur has no icon to point at, so the one for Amoozesh_online
        // must come without waiting for it.
        Assert.True(CloseWindowsUntilVisible(game, "Panel_Amoozesh_Amoozesh_online"));
        // A day later the stored day of the year no longer matches, so the icon is back. The first
        // visit must show its lesson and the second must not.
        game.SkipHours(24);
        foreach (var isNew in (bool[])[true, false])
        {
            game.ReopenMainPage();
            Assert.Equal(isNew, CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_chalesh_zur"));
        }
        // The progress began at 6, and the two lessons shown have brought it to 8.
        Assert.Equal(8, game.Store.Int("eventEg_arr.done"));
    }

    [Fact]
    public void The_lesson_of_the_tournament_begins_one_where_none_runs()
    {
        using var game = new TestGameWithTown(won: 26);
        // Only the first request for the tournament's users loses its connection; later ones are
        // answered.
        game.ReplaceReply(Endpoints.displayUsersForTur, new Reply("") { DropsConnection = true }, times: 1);
        game.Store.Set("eventEg_arr.done", 11);
        game.SkipHours(70);
        game.ReopenMainPage();
        // The result of the wait is not used here. What counts is the stored progress, moved from
        // 11 to 13, and the tournament timer being on.
        CloseWindowsUntilVisible(game, "Panel_Amoozesh_btn_tournament");
        Assert.Equal((13, "true"), (game.Store.Int("eventEg_arr.done"), game.Store.Text("timer_on_turnoment_star")));
    }

    [Fact]
    public void The_built_in_table_fires_nothing() =>
        Assert.All(Engage_mgr.eventEg_arr, static entry => Assert.Equal(0, entry.done));

    /// <summary>Waits for something, and meanwhile takes away the windows that the page's other features open.</summary>
    private static bool CloseWindowsUntilVisible(MainPage game, string name)
    {
        // At most 40 rounds of a quarter second are spent, which is 10 seconds of game time.
        // Visibility is checked before each round closes windows, so the wanted window is left
        // open once it is seen.
        for (var step = 0; step < 40 && !game.IsVisible(name); step++)
        {
            // ToList takes a copy of the children, so hiding a window cannot disturb the list
            // being walked.
            game.Do(() => game.World.Scenes.Find("CanvasGlobal")!.Children.ToList().ForEach(static window => window.Active = false));
            game.World.Run(0.25f);
        }
        return game.IsVisible(name);
    }

    private static MainPage CreatePageAtLevel(int level, string steps, int? seen = null, int stars = 0) => FootballActions.CreateMainPage(store =>
    {
        store.Set("akharinMarhale", level);
        store.Set("SandughSetare_Number", stars);
        // Without a value for seen the key is left unset, which is not the same as storing 0.
        if (seen is { } last) store.Set("eventEg_arr.level", last);
    }, $"MainPage = {steps}");
}
