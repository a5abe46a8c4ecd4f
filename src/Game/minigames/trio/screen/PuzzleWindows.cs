/*
 * Builds windows from the state passed in and returns them without adding them to a page; the
 * caller adds and later destroys them. Buttons call the service or the callbacks they were given.
 * The help and result windows are not updated after creation, so a new state needs a new window,
 * whereas the toggles in the settings window refresh their own text.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>Creates the help, settings and result windows of the three puzzles.</summary>
internal static class PuzzleWindows
{
    public static Window CreateHelpWindow(RunState run, Action onClose)
    {
        var puzzle = PuzzlePresentation.ForKind(run.kind);
        // The kind must have an entry in the run's configuration, since the result of Get is used
        // without a null check.
        var perWin = PuzzleTexts.FormatNumberInWords(run.config.events.Get(run.kind)!.perWin);
        // The back key runs the same callback as the button, so either way of closing also marks
        // the tutorial as seen.
        return new Window("Help", Skin.WindowPanel) { BackKeyAction = onClose }.WithBounds(55, 250, 790, 1020).WithChildren(
            Picture(puzzle.PresenterSpriteName, 260, 30, 270, 250),
            Label(puzzle.Title, 46, TextStyles.Title, 45, 280, 700, 85),
            Panel("Lines", Skin.InnerPanel, 35, 370, 720, 440).WithChildren(
                puzzle.HelpLines.Select((line, i) => Label(string.Format(line, perWin), 31, TextStyles.BodyText, 10, 25 + 65 * i, 700, 62))),
            Button("btn_understood", Skin.GreenButton, "فهمیدم، بریم بازی!", 80, 846, 630, 106, onClose));
    }

    /// <param name="kind">The puzzle that is open behind the window. Null if the list of puzzles (the lobby) is open.</param>
    public static Window CreateSettingsWindow(PuzzleTrioService service, string? kind, Action close)
    {
        // The demo mode needs 90 more units of height for a second row of buttons, which ends at
        // 581. SetPreferences takes both settings at once, so each toggle passes the current value
        // of the other one along.
        var window = new Window("Settings", Skin.WindowPanel).WithBounds(100, 460, 700, service.demoMode ? 640 : 550).WithChildren(
            MinigameUi.CreateTitlePlaque(MinigameUi.Label("Title", 0, 4, 340, 86, 52, TextStyles.Title, "تنظیمات")),
            CreateToggleButton("btn_sound", "صدای افکتها: ", 120, () => service.SoundEnabled, isOn => service.SetPreferences(isOn, service.ReducedMotion)),
            CreateToggleButton("btn_motion", "کاهش حرکت: ", 235, () => service.ReducedMotion, isOn => service.SetPreferences(service.SoundEnabled, isOn)),
            Button("btn_back", Skin.GreenButton, "بازگشت", 50, 385, 600, 100, close));
        if (!service.demoMode) return window;
        // Combined delegates run in order: the window closes first, then the progress is reset.
        window.Add(Button("btn_demo_reset", Skin.RedButton, "پاک کردن آزمایش", 50, 505, 295, 76, close + service.ResetDemoProgress));
        // Only added with a puzzle open, so ExpirePuzzle never runs with a null kind.
        if (kind != null) window.Add(Button("btn_demo_expire", Skin.OrangeButton, "پایان زمان", 355, 505, 295, 76, close + ExpirePuzzle));
        return window;

        void ExpirePuzzle() => service.ExpireDemoEvent(kind);
    }

    public static Window CreateResultWindow(PuzzleTrioService service, RunState run, Action openLobby)
    {
        var puzzle = PuzzlePresentation.ForKind(run.kind);
        // Takes the first unclaimed reward, and only after a won stage. Null selects the layout
        // without a claim button, also for a won stage whose rewards are all claimed.
        var reward = run.phase == PuzzleRunPhase.StageWon ? run.rewards.Find(static candidate => !candidate.claimed) : null;
        var headline = run.phase switch
        {
            PuzzleRunPhase.StageWon =>
            puzzle.WinHeadline,
            PuzzleRunPhase.Complete => "ماجرا کامل شد!",
            _ => "زمان این دوره تمام شد"
        };
        // The layout without a reward is taller because it has two buttons, the lower of which
        // ends at 741. The claim button ends at 656.
        var window = new Window("Result", Skin.WindowPanel).WithBounds(70, 380, 760, reward == null ? 800 : 730);
        // An expired run is no success, so it gets no rays.
        if (run.phase != PuzzleRunPhase.Expired) window.Add(CreateLightRays());
        window.WithChildren(Picture(puzzle.ResultSpriteName, 240, 30, 280, 270), Label(headline, 48, TextStyles.Title, 30, 302, 700, 100));
        if (reward != null)
        {
            // The button claims by id the very reward whose coins are shown. The window does not
            // close itself; the page replaces or removes it when a later Show brings a different
            // stage or phase.
            return window.WithChildren(
                Panel("Reward", Skin.GoalBackground, 170, 406, 420, 112).WithChildren(
                    Label($"{reward.coins} سکه", 54, TextStyles.LargeAmount, 20, 10, 290, 90), Icon("coin", 300, 11, 90, 90)),
                Button("btn_claim", Skin.GreenButton, "دریافت جایزه و ادامه", 70, 550, 620, 106,
                    () => service.ClaimStageReward(run.kind, reward.id)));
        }
        window.Add(Label("جایزههای گرفتهشده محفوظاند.", 33, TextStyles.TextOnViolet, 30, 412, 700, 80));
        // The green button is the one that most players need next: in the demo mode, the way back to the list of puzzles, and otherwise a new game.
        return service.demoMode
            ? window.WithChildren(
                Button("btn_adventures", Skin.GreenButton, "بازگشت به ماجراها", 75, 540, 610, 100, openLobby),
                Button("btn_new_period", Skin.BlueButton, "دورهٔ تازهٔ آزمایشی", 75, 655, 610, 86, StartAgain))
            : window.WithChildren(
                Button("btn_new_period", Skin.GreenButton, "دورهٔ تازه", 75, 540, 610, 100, StartAgain),
                Button("btn_adventures", Skin.BlueButton, "بازگشت به ماجراها", 75, 655, 610, 86, openLobby));

        // Starts a new occurrence of the same kind. The page notices the new run by its runId and
        // resets the board.
        void StartAgain() => service.StartNewOccurrence(run.kind);
    }

    /// <summary>
    /// Centred at x = 380, the middle of the 760 wide result window and of the picture in it.
    /// </summary>
    private static Image CreateLightRays() =>
        new Image("Rays", "shine_rays") { Color = Gold, Components = [new SpinAnimation()] }.WithBounds(190, -20, 380, 380);

    /// <summary>
    /// Keeps no state of its own: isOn is asked again at each click and for each text, so the
    /// button follows the service.
    /// </summary>
    private static Button CreateToggleButton(string name, string labelText, float y, Func<bool> isOn, Action<bool> setValue)
    {
        var button = Button(name, Skin.BlueButton, GetText(), 50, y, 600, 96, () => setValue(!isOn()));
        // Added after the handler that changes the setting, so that the text is read from the new
        // value. In the reverse order it would show the old one.
        button.OnClicked.Add(() => button.Text = GetText());
        button.IsToggleButton = true;
        return button;

        string GetText() => labelText + (isOn() ? "روشن" : "خاموش");
    }
}
