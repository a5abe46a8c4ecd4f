namespace Tarnvik.Minigames;

/// <summary>The screen of one attempt. It never changes the model: it asks the hub.</summary>
public sealed class RescueView : FittedScreen
{
    private const string Land = "level_bg_7";
    private const float HintAfter = 6, FirstHintAfter = 0.3f, EnergyPerSecond = 45, ShortestSwipe = 24;

    private static readonly Color Hurry = new(1, 0.78f, 0.32f);

    private readonly BrenmarMiniGameHub hub;
    private readonly RescueModel model;
    private readonly Wording words;
    private readonly RescueBoard board;
    private readonly RescueWorkshop workshop;
    private readonly RescueSparks sparks;
    private readonly RescueCard card;
    private readonly Label task = UiKit.Label("Lift Label", 0, 732, 850, 56, 40, Type.Heading);
    private readonly Label clock = UiKit.Label("Clock", 22, 0, 140, 70, 40, Type.Counter);
    private readonly Bar bar = new("Progress Rim", Skin.GreenBar) { Position = new(0, 98), Size = (894, 74) };
    private readonly Label energyCount = UiKit.Label("Energy Count", 0, 99, 800, 66, 42, Type.Number);
    private readonly Label footer = UiKit.Label("Hint", 0, -892, 930, 50, 35, Type.Heading);

    private RescuePlayback? playback;
    private int? selected;
    private (int A, int B)? hint;
    private float idle = HintAfter - FirstHintAfter;
    private float visualTime;
    private float shownEnergy;
    private int targetEnergy;
    private (int Seconds, int Energy)? written;

    /// <summary>Since the end of the attempt; null before it.</summary>
    private float? resultAge;

    /// <param name="paid">The mission has given its coins already.</param>
    internal RescueView(BrenmarMiniGameHub hub, RescueModel model, bool paid)
        : base("Rescue Screen", (1000, 1870), "workshop", "duck", Land)
    {
        this.hub = hub;
        this.model = model;
        words = new Wording(RescueText.Labels, hub.Settings.usePersian);
        board = new RescueBoard(Tap, Swipe);
        workshop = new RescueWorkshop(IsCalm);
        sparks = new RescueSparks(hub.Settings.effects && !IsCalm);
        card = new RescueCard(words, hub.Leave);
        Content = UiKit.Rect("Rescue Content", 0, 0, 960, 1830).With(
        [
            UiKit.Panel("Title Band", -42, 843, 640, 116, Skin.Plaque),
            UiKit.Label("Title", -42, 846, 540, 76, 43, Type.Title, words.T("title")),
            UiKit.PauseButton(-422, 843, 88, PauseOrClose),
            UiKit.Panel("Clock Well", 380, 843, 180, 78, Skin.Pill).With(UiKit.Picture("Dial", -62, 2, 72, 72, "clock"), clock),
            workshop.Root,
            task,
            UiKit.Label("Practice", 0, 680, 850, 44, 32, Type.Heading, hub.Practice ? words.T("practice") : ""),
            bar,
            energyCount,
            board.Root,
            footer,
            .. sparks.Elements,
            card.Root,
        ]);
        words.Direct(Content);
        Furnish(Land);
        clock.Mode = TextMode.Shaped;
        if (!words.IsPersian) bar.Scale = new(-1, 1);
        task.Text = words.T("lift");
        footer.Text = words.T("match");
        board.Paint(model.Board);
        card.ShowIntro(Promise(paid), hub.Begin);
        Render(0);
    }

    /// <summary>A turn is being played back.</summary>
    public bool Busy => playback != null;

    protected override Element Content { get; }

    protected override float Largest => 1;

    private bool InputReady => !Busy && model.State == RescueState.Playing;

    private bool IsCalm => hub.Settings.reducedMotion;

    private bool IsWon => model.State == RescueState.Won;

    private int Coins => model.Mission.firstWinCoins;

    /// <summary>In pixels of the picture.</summary>
    public Point PlaceOf(int cell) => board.Root.ToWorldPoint(RescueBoard.Centre(cell));

    internal void HideOverlay() => card.Hide();

    internal void ShowPause() => card.ShowPause(hub.TogglePause);

    internal void ShowResult()
    {
        resultAge = 0;
        // The saved duck jumps up to where it stands.
        task.Active = false;
        Touched();
        selected = null;
        if (IsWon) sparks.Burst();
    }

    protected override void Advance(float dt)
    {
        if (model.State == RescueState.Paused) return;
        Replay(dt);
        Render(dt);
        sparks.Advance(dt);
        resultAge += dt;
        if (resultAge > (IsCalm ? 0.15f : 1) && !card.Root.Active) card.ShowResult(IsWon, Outcome(), hub.Retry);
    }

    // ---- the player's hand

    /// <summary>The pause button, and Escape. The result comes before the way out.</summary>
    internal void PauseOrClose()
    {
        if (model.State is RescueState.Playing or RescueState.Paused) hub.TogglePause();
        else if (card.Root.Active) hub.Leave();
    }

    private void Tap(int cell)
    {
        if (!InputReady) return;
        Touched();
        if (selected is { } first && RescueModel.Adjacent(first, cell)) Play(first, cell);
        else
        {
            selected = selected == cell ? null : cell;
            Audio.Play("tap");
        }
    }

    private void Swipe(int cell, Point way)
    {
        if (!InputReady || way.Length < ShortestSwipe) return;
        selected = null;
        var to = cell + (MathF.Abs(way.X) > MathF.Abs(way.Y) ? MathF.Sign(way.X) : -MathF.Sign(way.Y) * RescueModel.Width);
        if (RescueModel.Adjacent(cell, to)) Play(cell, to);
    }

    private void Play(int a, int b)
    {
        selected = null;
        if (hub.Swap(a, b) is not { } turn) return;
        Touched();
        playback = new RescuePlayback(board, turn, IsCalm, WaveBegins);
    }

    private void Touched()
    {
        idle = 0;
        hint = null;
    }

    // ---- what is seen

    private void Replay(float dt)
    {
        playback?.Advance(dt);
        if (playback is not { Done: true, Turn: var turn }) return;
        playback = null;
        if (!turn.accepted) footer.Text = words.T("noMatch");
        if (turn.shuffled) footer.Text = words.T("shuffle");
    }

    private void WaveBegins(RescueWave wave, int number)
    {
        targetEnergy += wave.energy;
        Audio.Play(DuckGame.MoveSound, pitch: Notes.Pitch(Math.Min(number, 5)));
        sparks.Emit(wave.removed);
        footer.Text = number == 0 ? words.T("match") : $"{words.T("cascade")} ×{words.N(number + 1)}";
    }

    private void Render(float dt)
    {
        visualTime += dt;
        shownEnergy = MathF.Min(targetEnergy, shownEnergy + EnergyPerSecond * dt);
        bar.Value = shownEnergy / model.Mission.goal;
        workshop.Show(model, bar.Value, visualTime, IsWon ? resultAge : null);
        // Near the end the duck's head comes up to the words, which it needs no more.
        task.Alpha = Math.Clamp(10 * (0.85f - bar.Value), 0, 1);
        Write((int)Math.Ceiling(model.Remaining), (int)shownEnergy);

        if (InputReady) idle += dt;
        if (idle >= HintAfter) hint ??= model.Hint();
        board.Mark(selected, hint, 0.5f + 0.5f * MathF.Sin(5 * visualTime));
    }

    private void Write(int seconds, int energy)
    {
        if (written == (seconds, energy)) return;
        written = (seconds, energy);
        clock.Text = words.N(seconds) + (words.IsPersian ? "" : " s");
        clock.Color = seconds <= 10 ? Hurry : Color.White;
        energyCount.Text = $"{words.N(energy)} / {words.N(model.Mission.goal)}";
    }

    private string Promise(bool paid)
    {
        if (hub.Practice) return words.T("practiceReward");
        if (Coins == 0) return words.T("freeRetry");
        if (paid) return words.T("alreadyReward");
        return words.T("firstReward").Replace(words.T("coins"), $"{words.N(Coins)} {words.T("coins")}");
    }

    private string Outcome()
    {
        if (hub.LastError != null) return words.T("rewardError");
        if (!IsWon) return words.T("freeRetry");
        if (hub.Practice) return words.T("practiceReward");
        if (Coins == 0) return words.T("freeRetry");
        return hub.RewardAdded ? $"+{words.N(Coins)}  {words.T("coins")}" : words.T("alreadyReward");
    }
}
