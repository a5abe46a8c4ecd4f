/*
 * Builds the start button, chests, reward panels and level windows of the main page, and connects
 * their scripts through fields. Build creates the objects first, then fills in the references
 * between them, and adds the scripts to root last. The order matters, because some references are
 * read from objects set up earlier in the method.
 */
using Tarnvik.MainPage;

namespace Tarnvik.Progression;

/// <summary>Furnishes the main page with the way into the levels, the two chests, and the stars that fly to them.</summary>
internal static class LevelsOnPage
{
    public static void Build(SceneObject root, Main_marhaleHA levels, btn_Handeler hub, ui_sound sounds, Element form, Element windows)
    {
        var cards = new new_sandoogh
        {
            OptionGen_new_sandoogh = hub.optionGen_in_btnHandler, ui_sound_in_new_sandoogh = sounds,
            inboxList_in_new_sandoogh = hub.inboxList_in_btnHandler, btn_Handeler_in_new_sandoogh = hub,
        };
        // The lambda reads cards.newGoal__setare only when it runs, so the field can be filled
        // after both panels exist.
        var (starPanel, starCards) = RewardPanel.Build("Panel_kart_setare", "صندوق ستاره", "chest_star_closed", "chest_star_open", () => cards.Continue(cards.newGoal__setare));
        var (levelPanel, levelCards) = RewardPanel.Build("Panel_kart_marhale", "صندوق مرحله", "chest_level_closed", "chest_level_open", () => cards.Continue(cards.newGoal_marhalei));
        (cards.newGoal__setare, cards.newGoal_marhalei, cards.setare_panel) = (starCards, levelCards, starPanel);
        hub.Panels_kart = [starPanel, levelPanel];

        var (starChest, levelChest, flight) = (new SandooghSetare(), new SandooghMarhale(), new StarFlyController());
        var night = new Cover("blackBackgroungStarUI", Color.Hex("#1E0A4A").WithAlpha(0.45f)) { Active = false, Touchable = false, Components = [new FadingIn()] };
        // Creates star_1 to star_3, all hidden. The same three images become children of the
        // "stars" element below, so flight moves what is on the page.
        flight.stars = [.. Enumerable.Range(1, 3).Select(static i => new Image($"star_{i}", "star_lit") { Active = false, Size = (116, 116) })];
        // Must come before flight and BoosterFlight are given levels.btnStart_ui, which they take
        // as non-null.
        form.Add(StartButton.Build(levels, () => hub.Play(btn_Handeler.Start)));
        form.Add(night);
        form.Add(ChestViews.Level(levelChest, cards, levelPanel));
        form.Add(ChestViews.Star(starChest, cards, starPanel));
        form.Add(new Element("stars") { Anchor = Anchor.Stretch, Touchable = false, Children = flight.stars });
        (flight.Main_marhaleHA_script, flight.startButton, flight.starChestIcon) = (levels, levels.btnStart_ui!, starChest.counter!);
        (levels.StarFlyController_script, levels.blackBackgroungStarUI) = (flight, night);
        (levels.SandughSetare_Script, levels.SandughMarhalehale_Script) = (starChest, levelChest);

        // Later children lie in front of earlier ones, so the boosters fly over these windows, and
        // dontTouch and the curtain cover them all.
        foreach (var window in (Element[])[starPanel, levelPanel, LevelPanels.NoHearts(levels, hub), LevelPanels.Cup(levels)]) windows.Add(window);
        cards.boosters = new BoosterFlight(levels.btnStart_ui!) { Anchor = Anchor.Stretch, Touchable = false };
        windows.Add(cards.boosters);
        levels.dontTouch = windows.Add(new Cover("dontTouch", Color.Clear));
        windows.Add(Curtain.Over(levels));

        // What has been won is counted last, when everything that shows it has started.
        root.Add(new SceneObject("Chests") { Components = [starChest, levelChest, cards] });
        root.Add(new SceneObject("Levels") { Components = [new reward_mgr(hub), flight, levels] });
    }
}
