/*
 * Shows one run of a puzzle: counters, stage markers, the board for its kind and, when needed, a
 * result window. The view calls Show with a new snapshot after the service reports a change, and
 * Advance to move the board's animation and the clock. DisplayedPuzzleState holds the latest
 * snapshot, from which Advance works out the time left. Show passes the run to the board before it
 * decides on the result window, because the board can delay that window.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The page on which the player plays one of the three puzzles. It shows the board, several counters and the result.</summary>
internal sealed class PuzzlePage : Element
{
    private readonly PuzzleTrioService service;
    private readonly Action openLobby;
    private readonly Label clockLabel, triesOrEnergyLabel, coinsLabel;
    private readonly (Image Ring, Label Number, Image Check)[] stageMarkers = [.. Enumerable.Range(0, 3).Select(CreateStageMarker)];
    /// <summary>
    /// Starts at -1 so that the first Advance writes the clock even if 0 seconds are left.
    /// </summary>
    private long displayedSecondsLeft = -1;
    /// <summary>
    /// Identifies the result whose window is open. Null means that there is no such window.
    /// </summary>
    private (string Run, int Stage, string Phase)? displayedResultId;
    private Element? resultWindow;

    public PuzzlePage(PuzzleTrioView view, RunState run) : base("Game")
    {
        service = view.Service;
        openLobby = () => SceneTransition.ChangeSceneWhileCovered(view.OpenLobby);
        DisplayedPuzzleState = run;
        // The board must exist before the list of children below and the call of Show, which both
        // use it. Any other kind gets the rescue board, matching the fallback in
        // PuzzlePresentation.ForKind.
        Board = run.kind switch
        {
            PuzzleKind.SecretRecipe => new SecretRecipeBoard(view),
            PuzzleKind.Memory => new MemoryGameBoard(view),
            _ => new FriendRescueBoard(view),
        };
        this.WithChildren([
            Panel("Header", Skin.TitlePlaque, 0, 2, 900, 122)
                .WithChildren(Label(PuzzlePresentation.ForKind(run.kind).Title, 46, TextStyles.Title, 140, 16, 620, 80)),
            Button("btn_lobby", Skin.RoundBlueButton, "", 28, 18, 82, 84, openLobby).WithChildren(Icon("arrow_left", 16, 15, 48, 48)),
            Button("btn_help", Skin.RoundBlueButton, "", 790, 18, 82, 84, view.Help).WithChildren(Label("؟", 50, Skin.BlueButton.TextStyle, 0, 4, 82, 72)),
            CreateCounter("Clock", 35, 250, Icon("clock", 186, 0, 72, 72), out clockLabel),
            CreateCounter("Resource", 320, 270, Icon("ticket", 206, 0, 72, 72), out triesOrEnergyLabel),
            CreateCounter("Coins", 620, 245, Icon("coin", 181, 0, 72, 72), out coinsLabel),
            .. stageMarkers.Select(static stage => stage.Ring),
            Board,
            Button("btn_settings", Skin.BlueButton, "تنظیمات", 30, 1446, 225, 86, view.Settings),
            Button("btn_main_game", Skin.GreenButton, "بازی اصلی", 620, 1446, 250, 86,
                () => SceneTransition.ChangeSceneWhileCovered(service.RequestMainGame))]);
        if (service.demoMode) Add(Button("btn_demo_win", Skin.VioletButton, "برد آزمایشی +", 285, 1446, 300, 86, () => service.GrantDemoWin()));
        Show(run);
    }

    public RunState DisplayedPuzzleState { get; private set; }

    public PuzzleBoard Board { get; }

    public void Show(RunState run)
    {
        // Compares with the previous snapshot, so this must come before DisplayedPuzzleState is
        // replaced. A selection made in one stage must not carry over to the next.
        if (run.runId != DisplayedPuzzleState.runId || run.stage != DisplayedPuzzleState.stage) Board.Reset();
        DisplayedPuzzleState = run;
        triesOrEnergyLabel.Text = $"{PuzzlePresentation.ForKind(run.kind).CurrencyName}: {run.currency}";
        coinsLabel.Text = "سکه: " + run.coins;
        for (var i = 0; i < stageMarkers.Length; i++)
        {
            var (ring, number, check) = stageMarkers[i];
            // run.stage is the index of the current stage. With stage 1, marker 0 is green with a
            // check mark, marker 1 is orange and marker 2 is grey.
            var panelStyle = i < run.stage ? Skin.RoundGreenButton : i == run.stage ? Skin.RoundOrangeButton : Skin.RoundGreyButton;
            ring.ShowSprite(panelStyle.SpriteName);
            check.Active = i < run.stage;
            number.Active = !check.Active;
        }
        Board.Show(run);
        ShowResult(run);
    }

    public void Advance(float seconds)
    {
        Board.Advance(seconds);
        // Whole seconds, rounded down: 1999 ms gives 1. The label is therefore rewritten only when
        // the second changes, not in every frame.
        var secondsLeft = TrioCore.GetMillisecondsLeft(DisplayedPuzzleState, service.UtcNow) / 1000;
        if (secondsLeft != displayedSecondsLeft) clockLabel.ShowHoursOrDays((displayedSecondsLeft = secondsLeft) % TimeSpan.SecondsPerDay);
    }

    /// <summary>
    /// The label ends where the icon begins: with a width of 250 it runs from 14 to 186, the x of
    /// the clock icon. The icon's x must therefore be the width minus 64.
    /// </summary>
    private static Image CreateCounter(string name, float x, float width, Image icon, out Label label) =>
        Panel(name, Skin.CounterBackground, x, 135, width, 75).WithChildren(label = Label("", 32, TextStyles.CounterNumber, 14, 4, width - 78, 64), icon);

    /// <summary>
    /// Number and check mark occupy the same ring, and Show activates exactly one of them.
    /// </summary>
    private static (Image, Label, Image) CreateStageMarker(int stage)
    {
        var number = Label($"{stage + 1}", 32, TextStyles.CounterNumber, 0, 2, 65, 57);
        var check = Icon("check_white", 12, 10, 41, 41);
        return (new Image($"Stage{stage}").WithBounds(320 + 94 * stage, 226, 65, 67).WithChildren(number, check), number, check);
    }

    private void ShowResult(RunState run)
    {
        (string, int, string)? key = run.phase == PuzzleRunPhase.Active || Board.ShouldDelayResultWindow ? null : (run.runId, run.stage, run.phase);
        // Show also runs for changes that leave the result as it is. Returning here keeps the open
        // window instead of rebuilding it.
        if (key == displayedResultId) return;
        displayedResultId = key;
        // When the key changes, the old window goes first. A new stage in the active phase has a
        // null key, so its window is only removed.
        resultWindow?.Destroy();
        resultWindow = key == null ? null : PuzzleWindows.CreateResultWindow(service, run, openLobby);
        if (resultWindow != null) Add(resultWindow);
    }
}
