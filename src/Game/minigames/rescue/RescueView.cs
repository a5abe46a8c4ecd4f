namespace Tarnvik.Minigames;

/// <summary>The screen of the duck rescue, a minigame. The screen only shows the game's state. <see cref="BrenmarMiniGameHub"/> changes the state.</summary>
public sealed class RescueView : MinigameScreen
{
    /// <summary>If the pointer moves less than this, the player has tapped a cell, and hasn't swiped.</summary>
    internal const float MinSwipePixels = 24;

    private const string BackgroundName = "level_bg_7";
    private const float HintDelaySeconds = 6, FirstHintDelaySeconds = 0.3f, DisplayedEnergyPerSecond = 45, DoubleClickSeconds = 0.34f;

    private static readonly Color LowTimeColor = new(1, 0.78f, 0.32f);

    private readonly BrenmarMiniGameHub hub;
    private readonly RescueModel model;
    private readonly LocalizedTexts texts;
    private readonly DuckRescueBoardView board;
    private readonly DuckOnLiftView workshop;
    private readonly DuckRescueSparks sparks;
    private readonly DuckRescueMessageWindow messageCard;
    private readonly Label taskLabel = MinigameUi.Label("Lift Label", 0, 732, 850, 56, 40, TextStyles.Heading);
    private readonly Label clockLabel = MinigameUi.Label("Clock", 22, 0, 140, 70, 40, TextStyles.CounterNumber);
    private readonly ProgressBar energyBar = new("Progress Rim", Skin.GreenBar) { Position = new(0, 98), Size = (894, 74) };
    private readonly Label energyLabel = MinigameUi.Label("Energy Count", 0, 99, 800, 66, 42, TextStyles.Number);
    private readonly Label footerLabel = MinigameUi.Label("Hint", 0, -892, 930, 50, 35, TextStyles.Heading);

    private DuckRescueSwapAnimation? playback;
    private int? selected;
    private (int A, int B)? hintedSwap;
    private float idle = HintDelaySeconds - FirstHintDelaySeconds;
    private float visualTime;
    private float shownEnergy;
    private int targetEnergy;
    private (int Seconds, int Energy)? displayedCounters;

    /// <summary>Seconds since the end of the mission, counted after the animation of the last move. Null until then.</summary>
    private float? resultAge;

    /// <param name="isRewardPaid">True if the player has already received the coins for this mission.</param>
    internal RescueView(BrenmarMiniGameHub hub, RescueModel model, bool isRewardPaid)
        : base("Rescue Screen", (1000, 1870), "workshop", "duck", BackgroundName)
    {
        this.hub = hub;
        this.model = model;
        texts = new LocalizedTexts(RescueText.Labels, hub.Settings.usePersian);
        board = new DuckRescueBoardView(Tap, Swipe);
        workshop = new DuckOnLiftView(IsMotionReduced);
        sparks = new DuckRescueSparks(hub.Settings.effects && !IsMotionReduced);
        messageCard = new DuckRescueMessageWindow(texts, hub.ReturnToMap);
        Content = MinigameUi.Rect("Rescue Content", 0, 0, 960, 1830).WithChildren(
        [
            MinigameUi.Panel("Title Band", -42, 843, 640, 116, Skin.TitlePlaque),
            MinigameUi.Label("Title", -42, 846, 540, 76, 43, TextStyles.Title, texts.Get("title")),
            MinigameUi.CreatePauseButton(-422, 843, 88, PauseOrClose),
            MinigameUi.Panel("Clock Well", 380, 843, 180, 78, Skin.CounterBackground)
                .WithChildren(MinigameUi.Picture("Dial", -62, 2, 72, 72, "clock"), clockLabel),
            workshop.Root,
            taskLabel,
            MinigameUi.Label("Practice", 0, 680, 850, 44, 32, TextStyles.Heading, hub.Practice ? texts.Get("practice") : ""),
            energyBar,
            energyLabel,
            board.Root,
            footerLabel,
            .. sparks.SparkElements,
            messageCard.Root,
        ]);
        texts.SetTextDirection(Content);
        AddBackgroundAndContent(BackgroundName);
        clockLabel.Mode = TextMode.Shaped;
        if (!texts.IsPersian) energyBar.Scale = new(-1, 1);
        taskLabel.Text = texts.Get("lift");
        footerLabel.Text = texts.Get("match");
        board.Paint(model.Board);
        messageCard.ShowIntroMessage(GetIntroRewardText(isRewardPaid), hub.Begin);
        Render(0);
    }

    /// <summary>True while the animation of a move is running.</summary>
    public bool Busy => playback != null;

    protected override Element Content { get; }

    protected override float MaxContentScale => 1;

    private bool InputReady => !Busy && model.State == RescueState.Playing;

    private bool IsMotionReduced => hub.Settings.reducedMotion;

    private bool IsWon => model.State == RescueState.Won;

    private int RewardCoins => model.Mission.firstWinCoins;

    /// <summary>Returns the centre of a cell in pixels of the app window, for simulated touches.</summary>
    public Point GetScreenPosition(int cell) => board.Root.LocalToWorld(DuckRescueBoardView.GetCellCenter(cell));

    internal void HideOverlay() => messageCard.Hide();

    internal void ShowPause() => messageCard.ShowPause(hub.TogglePause);

    internal void ShowResult()
    {
        resultAge = 0;
        // Hide the task text, because it would overlap the duck when the duck jumps after a win.
        taskLabel.Active = false;
        ResetHint();
        selected = null;
        if (IsWon) sparks.Burst();
    }

    protected override void Advance(float dt)
    {
        if (model.State == RescueState.Paused) return;
        AdvancePlayback(dt);
        Render(dt);
        sparks.Advance(dt);
        resultAge += dt;
        if (resultAge > (IsMotionReduced ? 0.15f : 1) && !messageCard.Root.Active) messageCard.ShowResult(IsWon, GetResultRewardText(), hub.Retry);
    }

    // ---- input

    /// <summary>
    /// Pauses or continues the game. Returns to the map if the game hasn't started yet, or if its result is shown. Called by the pause button and the Escape
    /// key.
    /// </summary>
    internal void PauseOrClose()
    {
        if (model.State is RescueState.Playing or RescueState.Paused) hub.TogglePause();
        else if (messageCard.Root.Active) hub.ReturnToMap();
    }

    private void Tap(int cell)
    {
        // Ignore the second click of a double click, which would deselect the cell at once.
        if (!InputReady || selected == cell && idle < DoubleClickSeconds) return;
        ResetHint();
        if (selected is { } first && RescueModel.Adjacent(first, cell)) PlaySwap(first, cell);
        else
        {
            selected = selected == cell ? null : cell;
            Audio.Play("tap");
        }
    }

    private void Swipe(int cell, Point swipeOffset)
    {
        if (!InputReady || swipeOffset.Length < MinSwipePixels) return;
        selected = null;
        var targetCell = cell + (MathF.Abs(swipeOffset.X) > MathF.Abs(swipeOffset.Y)
            ? MathF.Sign(swipeOffset.X)
            : -MathF.Sign(swipeOffset.Y) * RescueModel.Width);
        if (RescueModel.Adjacent(cell, targetCell)) PlaySwap(cell, targetCell);
    }

    private void PlaySwap(int a, int b)
    {
        selected = null;
        if (hub.Swap(a, b) is not { } turn) return;
        ResetHint();
        playback = new DuckRescueSwapAnimation(board, turn, IsMotionReduced, OnStepBegan);
    }

    private void ResetHint()
    {
        idle = 0;
        hintedSwap = null;
    }

    // ---- display

    private void AdvancePlayback(float dt)
    {
        playback?.Advance(dt);
        if (playback is not { IsDone: true, AnimatedSwap: var turn }) return;
        playback = null;
        if (!turn.accepted) footerLabel.Text = texts.Get("noMatch");
        if (turn.shuffled) footerLabel.Text = texts.Get("shuffle");
    }

    private void OnStepBegan(RescueWave wave, int waveIndex)
    {
        targetEnergy += wave.energy;
        Audio.Play(DuckMinigame.MoveSoundName, pitch: PentatonicScale.Pitch(Math.Min(waveIndex, 5)));
        sparks.EmitFromCells(wave.removed);
        footerLabel.Text = waveIndex == 0 ? texts.Get("match") : $"{texts.Get("cascade")} ×{texts.Number(waveIndex + 1)}";
    }

    private void Render(float dt)
    {
        visualTime += dt;
        shownEnergy = MathF.Min(targetEnergy, shownEnergy + DisplayedEnergyPerSecond * dt);
        energyBar.Progress = shownEnergy / model.Mission.goal;
        workshop.Show(model, energyBar.Progress, visualTime, IsWon ? resultAge : null);
        // In the picture above the board, a lift raises the duck as the player collects energy. Fade out the task text before the duck reaches it.
        taskLabel.Alpha = Math.Clamp(10 * (0.85f - energyBar.Progress), 0, 1);
        UpdateCounters((int)Math.Ceiling(model.Remaining), (int)shownEnergy);

        if (InputReady) idle += dt;
        if (idle >= HintDelaySeconds) hintedSwap ??= model.Hint();
        board.HighlightCells(selected, hintedSwap, 0.5f + 0.5f * MathF.Sin(5 * visualTime));
    }

    private void UpdateCounters(int seconds, int energy)
    {
        if (displayedCounters == (seconds, energy)) return;
        displayedCounters = (seconds, energy);
        clockLabel.Text = texts.Number(seconds) + (texts.IsPersian ? "" : " s");
        clockLabel.Color = seconds <= 10 ? LowTimeColor : Color.White;
        energyLabel.Text = $"{texts.Number(energy)} / {texts.Number(model.Mission.goal)}";
    }

    private string GetIntroRewardText(bool isRewardPaid)
    {
        if (hub.Practice) return texts.Get("practiceReward");
        if (RewardCoins == 0) return texts.Get("freeRetry");
        if (isRewardPaid) return texts.Get("alreadyReward");
        return texts.Get("firstReward").Replace(texts.Get("coins"), $"{texts.Number(RewardCoins)} {texts.Get("coins")}");
    }

    private string GetResultRewardText()
    {
        if (hub.LastError != null) return texts.Get("rewardError");
        if (!IsWon) return texts.Get("freeRetry");
        if (hub.Practice) return texts.Get("practiceReward");
        if (RewardCoins == 0) return texts.Get("freeRetry");
        return hub.RewardAdded ? $"+{texts.Number(RewardCoins)}  {texts.Get("coins")}" : texts.Get("alreadyReward");
    }
}
