/*
 * Builds the help, settings and result windows that lie over the puzzle pages. Each public method
 * returns a new window whose buttons are wired to the service or to callbacks from the caller, and
 * no state is kept here between calls. Settings and Result change their layout with the demo mode,
 * and Result also depends on the run's phase and on whether a reward is still unclaimed.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The windows over the pages of the puzzles.</summary>
internal static class TrioPanels
{
    public static Window Help(RunState run, Action understood)
    {
        var puzzle = Puzzle.Of(run.kind);
        // The moves earned per win are written as a word and inserted wherever a help line
        // contains {0}. The run's configuration must have an entry for its own kind.
        var perWin = TrioTexts.InWords(run.config.events.Get(run.kind)!.perWin);
        return new Window("Help", Skin.Window) { Back = understood }.At(55, 250, 790, 1020).With(
            Picture(puzzle.Host, 260, 30, 270, 250),
            Label(puzzle.Title, 46, Type.Title, 45, 280, 700, 85),
            Panel("Lines", Skin.Inner, 35, 370, 720, 440).With(
                puzzle.Help.Select((line, i) => Label(string.Format(line, perWin), 31, Type.Body, 10, 25 + 65 * i, 700, 62))),
            Button("btn_understood", Skin.Green, "فهمیدم، بریم بازی!", 80, 846, 630, 106, understood));
    }

    /// <param name="kind">The puzzle that lies under the window, if any.</param>
    public static Window Settings(PuzzleTrioService service, string? kind, Action close)
    {
        // The demo window is taller because its extra buttons reach down to y = 581, beyond the
        // normal height of 550. SetPreferences takes both settings at once, so each switch passes
        // the other's current value along unchanged.
        var window = new Window("Settings", Skin.Window).At(100, 460, 700, service.demoMode ? 640 : 550).With(
            UiKit.Plaque(UiKit.Label("Title", 0, 4, 340, 86, 52, Type.Title, "تنظیمات")),
            Switch("btn_sound", "صدای افکتها: ", 120, () => service.SoundEnabled, on => service.SetPreferences(on, service.ReducedMotion)),
            Switch("btn_motion", "کاهش حرکت: ", 235, () => service.ReducedMotion, on => service.SetPreferences(service.SoundEnabled, on)),
            Button("btn_back", Skin.Green, "بازگشت", 50, 385, 600, 100, close));
        if (!service.demoMode) return window;
        // Combined delegates run in order, so the window closes before the progress is reset. The
        // button that ends the event does the same.
        window.Add(Button("btn_demo_reset", Skin.Red, "پاک کردن آزمایش", 50, 505, 295, 76, close + service.ResetDemoProgress));
        // Without a puzzle under the window there is no event to end, so the button is left out.
        if (kind != null) window.Add(Button("btn_demo_expire", Skin.Orange, "پایان زمان", 355, 505, 295, 76, close + Expire));
        return window;

        void Expire() => service.ExpireDemoEvent(kind);
    }

    public static Window Result(PuzzleTrioService service, RunState run, Action toLobby)
    {
        var puzzle = Puzzle.Of(run.kind);
        // The claim button appears only for a won stage with an unclaimed reward. If no such
        // reward is found, the window falls through to the buttons for a new period and the lobby.
        var reward = run.phase == Phase.StageWon ? run.rewards.Find(static one => !one.claimed) : null;
        var headline = run.phase switch { Phase.StageWon => puzzle.Won, Phase.Complete => "ماجرا کامل شد!", _ => "زمان این دوره تمام شد" };
        var window = new Window("Result", Skin.Window).At(70, 380, 760, reward == null ? 800 : 730);
        if (run.phase != Phase.Expired) window.Add(Rays());
        window.With(Picture(puzzle.Judge, 240, 30, 280, 270), Label(headline, 48, Type.Title, 30, 302, 700, 100));
        if (reward != null)
        {
            // The claim names the reward by its ID, so the button stays tied to the reward whose
            // coins are shown.
            return window.With(
                Panel("Reward", Skin.Tray, 170, 406, 420, 112).With(
                    Label($"{reward.coins} سکه", 54, Type.Amount, 20, 10, 290, 90), Icon("coin", 300, 11, 90, 90)),
                Button("btn_claim", Skin.Green, "دریافت جایزه و ادامه", 70, 550, 620, 106,
                    () => service.ClaimStageReward(run.kind, reward.id)));
        }
        window.Add(Label("جایزههای گرفتهشده محفوظاند.", 33, Type.Pale, 30, 412, 700, 80));
        // Who comes for a puzzle presses the green button.
        return service.demoMode
            ? window.With(
                Button("btn_adventures", Skin.Green, "بازگشت به ماجراها", 75, 540, 610, 100, toLobby),
                Button("btn_new_period", Skin.Blue, "دورهٔ تازهٔ آزمایشی", 75, 655, 610, 86, Again))
            : window.With(
                Button("btn_new_period", Skin.Green, "دورهٔ تازه", 75, 540, 610, 100, Again),
                Button("btn_adventures", Skin.Blue, "بازگشت به ماجراها", 75, 655, 610, 86, toLobby));

        // The service refuses this while the run is not over, for example when a stage is won but
        // the run goes on.
        void Again() => service.StartNewOccurrence(run.kind);
    }

    private static Image Rays() => new Image("Rays", "shine_rays") { Color = Gold, Components = [new Turning()] }.At(190, -20, 380, 380);

    private static Button Switch(string name, string words, float y, Func<bool> isOn, Action<bool> set)
    {
        var button = Button(name, Skin.Blue, Text(), 50, y, 600, 96, () => set(!isOn()));
        // This handler has to run after the click action that changes the setting, or the label
        // would show the old state. It reads the setting again instead of flipping the word, so a
        // change that did not take effect is not shown as done.
        button.Click.Add(() => button.Text = Text());
        button.IsSwitch = true;
        return button;

        string Text() => words + (isOn() ? "روشن" : "خاموش");
    }
}
