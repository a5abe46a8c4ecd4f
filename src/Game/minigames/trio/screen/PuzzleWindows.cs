using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The windows over the pages of the puzzles.</summary>
internal static class PuzzleWindows
{
    public static Window CreateHelp(RunState run, Action understood)
    {
        var puzzle = PuzzlePresentation.ForKind(run.kind);
        var perWin = TrioTexts.NumberInWords(run.config.events.Get(run.kind)!.perWin);
        return new Window("Help", Skin.WindowPanel) { Back = understood }.WithBounds(55, 250, 790, 1020).With(
            Picture(puzzle.PresenterImage, 260, 30, 270, 250),
            Label(puzzle.Title, 46, TextStyles.Title, 45, 280, 700, 85),
            Panel("Lines", Skin.InnerPanel, 35, 370, 720, 440).With(
                puzzle.HelpLines.Select((line, i) => Label(string.Format(line, perWin), 31, TextStyles.Body, 10, 25 + 65 * i, 700, 62))),
            Button("btn_understood", Skin.GreenButton, "فهمیدم، بریم بازی!", 80, 846, 630, 106, understood));
    }

    /// <param name="kind">The puzzle that lies under the window, if any.</param>
    public static Window CreateSettings(PuzzleTrioService service, string? kind, Action close)
    {
        var window = new Window("Settings", Skin.WindowPanel).WithBounds(100, 460, 700, service.demoMode ? 640 : 550).With(
            UiKit.TitlePlaque(UiKit.Label("Title", 0, 4, 340, 86, 52, TextStyles.Title, "تنظیمات")),
            CreateToggleButton("btn_sound", "صدای افکتها: ", 120, () => service.SoundEnabled, on => service.SetPreferences(on, service.ReducedMotion)),
            CreateToggleButton("btn_motion", "کاهش حرکت: ", 235, () => service.ReducedMotion, on => service.SetPreferences(service.SoundEnabled, on)),
            Button("btn_back", Skin.GreenButton, "بازگشت", 50, 385, 600, 100, close));
        if (!service.demoMode) return window;
        window.Add(Button("btn_demo_reset", Skin.RedButton, "پاک کردن آزمایش", 50, 505, 295, 76, close + service.ResetDemoProgress));
        if (kind != null) window.Add(Button("btn_demo_expire", Skin.OrangeButton, "پایان زمان", 355, 505, 295, 76, close + Expire));
        return window;

        void Expire() => service.ExpireDemoEvent(kind);
    }

    public static Window CreateResult(PuzzleTrioService service, RunState run, Action toLobby)
    {
        var puzzle = PuzzlePresentation.ForKind(run.kind);
        var reward = run.phase == RunPhase.StageWon ? run.rewards.Find(static one => !one.claimed) : null;
        var headline = run.phase switch { RunPhase.StageWon => puzzle.WinHeadline, RunPhase.Complete => "ماجرا کامل شد!", _ => "زمان این دوره تمام شد" };
        var window = new Window("Result", Skin.WindowPanel).WithBounds(70, 380, 760, reward == null ? 800 : 730);
        if (run.phase != RunPhase.Expired) window.Add(CreateRays());
        window.With(Picture(puzzle.ResultImage, 240, 30, 280, 270), Label(headline, 48, TextStyles.Title, 30, 302, 700, 100));
        if (reward != null)
        {
            return window.With(
                Panel("Reward", Skin.Tray, 170, 406, 420, 112).With(
                    Label($"{reward.coins} سکه", 54, TextStyles.Amount, 20, 10, 290, 90), Icon("coin", 300, 11, 90, 90)),
                Button("btn_claim", Skin.GreenButton, "دریافت جایزه و ادامه", 70, 550, 620, 106,
                    () => service.ClaimStageReward(run.kind, reward.id)));
        }
        window.Add(Label("جایزههای گرفتهشده محفوظاند.", 33, TextStyles.Pale, 30, 412, 700, 80));
        // Who comes for a puzzle presses the green button.
        return service.demoMode
            ? window.With(
                Button("btn_adventures", Skin.GreenButton, "بازگشت به ماجراها", 75, 540, 610, 100, toLobby),
                Button("btn_new_period", Skin.BlueButton, "دورهٔ تازهٔ آزمایشی", 75, 655, 610, 86, Again))
            : window.With(
                Button("btn_new_period", Skin.GreenButton, "دورهٔ تازه", 75, 540, 610, 100, Again),
                Button("btn_adventures", Skin.BlueButton, "بازگشت به ماجراها", 75, 655, 610, 86, toLobby));

        void Again() => service.StartNewOccurrence(run.kind);
    }

    private static Image CreateRays() => new Image("Rays", "shine_rays") { Color = Gold, Components = [new SpinAnimation()] }.WithBounds(190, -20, 380, 380);

    private static Button CreateToggleButton(string name, string words, float y, Func<bool> isOn, Action<bool> set)
    {
        var button = Button(name, Skin.BlueButton, Text(), 50, y, 600, 96, () => set(!isOn()));
        button.Clicked.Add(() => button.Text = Text());
        button.IsSwitch = true;
        return button;

        string Text() => words + (isOn() ? "روشن" : "خاموش");
    }
}
