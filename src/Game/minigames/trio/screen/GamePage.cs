/*
 * Frames one puzzle: it picks the board for the kind of the run and keeps the counters, stage
 * markers, clock and result panel around it. Show takes a new state of the run, passes it to the
 * board and then decides about the result. Advance drives the board's motion, and the clock from
 * the last state shown. The result panel appears on a Show call, so one must follow when the board
 * stops holding the result back.
 */
using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>What stands around the board of a puzzle: its clock, counters and stages, and the panel of its result.</summary>
internal sealed class GamePage : Element
{
    private readonly PuzzleTrioService service;
    private readonly Action toLobby;
    private readonly Label clock, currency, coins;
    private readonly (Image Ring, Label Number, Image Check)[] stages = [.. Enumerable.Range(0, 3).Select(Marker)];
    /// <summary>
    /// Starts at -1 so that the first Advance writes the clock even with zero seconds left.
    /// </summary>
    private long shownSeconds = -1;
    private (string Run, int Stage, string Phase)? resultKey;
    private Element? result;

    public GamePage(PuzzleTrioView view, RunState run) : base("Game")
    {
        service = view.Service;
        toLobby = () => Curtain.Behind(view.OpenLobby);
        Shown = run;
        Board = run.kind switch
        {
            Kind.Secret => new SecretBoard(view),
            Kind.Memory => new MemoryBoard(view),
            _ => new MapBoard(view),
        };
        this.With([
            Panel("Header", Skin.Plaque, 0, 2, 900, 122).With(Label(Puzzle.Of(run.kind).Title, 46, Type.Title, 140, 16, 620, 80)),
            Button("btn_lobby", Skin.RoundBlue, "", 28, 18, 82, 84, toLobby).With(Icon("arrow_left", 16, 15, 48, 48)),
            Button("btn_help", Skin.RoundBlue, "", 790, 18, 82, 84, view.Help).With(Label("؟", 50, Skin.Blue.Text, 0, 4, 82, 72)),
            Counter("Clock", 35, 250, Icon("clock", 186, 0, 72, 72), out clock),
            Counter("Resource", 320, 270, Icon("ticket", 206, 0, 72, 72), out currency),
            Counter("Coins", 620, 245, Icon("coin", 181, 0, 72, 72), out coins),
            .. stages.Select(static stage => stage.Ring),
            Board,
            Button("btn_settings", Skin.Blue, "تنظیمات", 30, 1446, 225, 86, view.Settings),
            Button("btn_main_game", Skin.Green, "بازی اصلی", 620, 1446, 250, 86, () => Curtain.Behind(service.RequestMainGame))]);
        if (service.demoMode) Add(Button("btn_demo_win", Skin.Violet, "برد آزمایشی +", 285, 1446, 300, 86, () => service.GrantDemoWin()));
        // Shown is this run already, so the first call fills the page without resetting the board.
        Show(run);
    }

    public RunState Shown { get; private set; }

    public TrioBoard Board { get; }

    public void Show(RunState run)
    {
        // Compared before Shown is replaced; a new run or stage drops what the board remembers,
        // such as a selected cell.
        if (run.runId != Shown.runId || run.stage != Shown.stage) Board.Reset();
        Shown = run;
        currency.Text = $"{Puzzle.Of(run.kind).Currency}: {run.currency}";
        coins.Text = "سکه: " + run.coins;
        for (var i = 0; i < stages.Length; i++)
        {
            var (ring, number, check) = stages[i];
            // In stage 1 marker 0 is green with a check, marker 1 is orange and marker 2 is grey,
            // the last two with their numbers.
            var look = i < run.stage ? Skin.RoundGreen : i == run.stage ? Skin.RoundOrange : Skin.RoundGrey;
            ring.Show(look.Picture);
            check.Active = i < run.stage;
            number.Active = !check.Active;
        }
        Board.Show(run);
        ShowResult(run);
    }

    public void Advance(float seconds)
    {
        Board.Advance(seconds);
        var left = TrioCore.TimeLeft(Shown, service.UtcNow) / 1000;
        // Advance may run many times a second, so the label is rewritten just when the whole
        // second changes.
        if (left != shownSeconds) clock.WriteHours((shownSeconds = left) % TimeSpan.SecondsPerDay);
    }

    private static Image Counter(string name, float x, float width, Image icon, out Label label) =>
        Panel(name, Skin.Pill, x, 135, width, 75).With(label = Label("", 32, Type.Counter, 14, 4, width - 78, 64), icon);

    private static (Image, Label, Image) Marker(int stage)
    {
        var number = Label($"{stage + 1}", 32, Type.Counter, 0, 2, 65, 57);
        var check = Icon("check_white", 12, 10, 41, 41);
        return (new Image($"Stage{stage}").At(320 + 94 * stage, 226, 65, 67).With(number, check), number, check);
    }

    private void ShowResult(RunState run)
    {
        (string, int, string)? key = run.phase == Phase.Active || Board.HoldsResult ? null : (run.runId, run.stage, run.phase);
        // An equal key leaves the panel alone, so repeated Show calls don't build it anew. A null
        // key, for an active run or a board that holds the result, removes it.
        if (key == resultKey) return;
        resultKey = key;
        result?.Destroy();
        result = key == null ? null : TrioPanels.Result(service, run, toLobby);
        if (result != null) Add(result);
    }
}
