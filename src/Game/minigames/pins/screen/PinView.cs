using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>The screen of the pin game: the workshop around the board, and the cards before it.</summary>
public sealed class PinView : MinigameScreen
{
    private const string BackgroundName = "level_bg_0";

    private readonly CindralPinGame game;
    private readonly LocalizedTexts texts;
    private readonly Label timerLabel, stageLabel, subtitleLabel, statusLabel;
    private readonly Image noTimeLimitIcon;
    private readonly Element boardHolder = Rect("Board Place", 0, 0, 0, 0);
    private readonly PinMessageCard messageCard;
    private PinMovePlayback? playback;
    private int shownSeconds;

    /// <summary>Seconds until the status line gives its advice again; null when it does, or has something better to say.</summary>
    private float? secondsUntilTip;

    /// <summary>Seconds until the card of the result; null before the result and once the card is there.</summary>
    private float? secondsUntilResultCard;

    public PinView(CindralPinGame game) : base("Pin Rescue Screen", (1000, 1810), "pins", "pin_workshop", "duck", BackgroundName)
    {
        this.game = game;
        texts = game.Texts;
        var workshop = World.Current.Assets.FindSprite("BrenmarPins/PinWorkshop")
            ?? throw new InvalidDataException("Missing PinWorkshop sprite.");
        Content = Rect("Pin Content", 0, 0, 960, 1770).With(
            Panel("Workshop Rim", 0, -30, 1006, 1490, Skin.BoardFrame),
            new RoundedImage("Pin Workshop", workshop) { Position = new(0, -30), Size = (960, 1440) },
            Panel("Header", 0, 821, 946, 124, Skin.Plaque),
            Label("Title", 0, 826, 670, 80, 50, TextStyles.Title, T("title")),
            PauseButton(-405, 825, 84, PauseOrClose),
            Picture("Dial", 422, 826, 64, 64, "clock"),
            timerLabel = Label("Timer", 346, 825, 80, 70, 36, TextStyles.Counter),
            noTimeLimitIcon = Picture("Endless", 346, 825, 70, 42, "pin_sign_endless"),
            stageLabel = Label("Stage", 0, 732, 900, 60, 42, TextStyles.Heading),
            subtitleLabel = Label("Practice", 0, 669, 900, 46, 33, TextStyles.Body),
            Panel("Legend Base", 0, 600, 878, 86, Skin.Card),
            CreateLegendLabel("Milk Legend", -284, 210, T("milk"), "#0B66DA"),
            CreateLegendLabel("Plus", -160, 50, "+", "#3D1780"),
            CreateLegendLabel("Hot Legend", -4, 240, T("hot"), "#DB4406"),
            CreateLegendLabel("Equals", 152, 50, "=", "#3D1780"),
            CreateLegendLabel("Bridge Legend", 300, 231, T("solid"), "#08899A"),
            boardHolder,
            Panel("Status Card", 0, -643, 914, 142, Skin.Card),
            statusLabel = Label("Status", 0, -638, 864, 120, 38, TextStyles.Body),
            Button("Hint", 235, -822, 405, 100, Skin.GreenButton, T("hint"), game.Hint),
            Button("Restart", -235, -822, 405, 100, Skin.OrangeButton, T("restart"), game.Retry),
            messageCard = new PinMessageCard(T("back"), game.ReturnToMap));
        AddBackgroundAndContent(BackgroundName);
    }

    public PinBoard? Board { get; private set; }

    /// <summary>A pull is being shown.</summary>
    public bool Busy => playback != null;

    /// <summary>A card lies over the board.</summary>
    public bool IsMessageShown => messageCard.Active;

    public bool InputReady => game.Model?.State == PinState.Playing && !Busy && !messageCard.Active;

    protected override Element Content { get; }

    private PinModel Model => game.Model!;
    private bool IsMotionReduced => game.Settings.reducedMotion;

    public void Open()
    {
        var stage = Model.Stage;
        Active = true;
        secondsUntilResultCard = secondsUntilTip = null;
        shownSeconds = -1;
        Board?.Destroy();
        boardHolder.Add(Board = new PinBoard(Model, game.Settings, texts, game.PullPin));
        texts.SetTextDirection(this);
        noTimeLimitIcon.Active = !Model.Timed;
        timerLabel.Active = Model.Timed;
        stageLabel.Text = $"{texts.Number(game.StageIndex + 1)} / {texts.Number(game.StageCount)}    {T(stage.titleKey)}";
        statusLabel.Text = T(stage.tipKey);
        UpdateMoveCount();
        messageCard.Show(T(stage.titleKey), T(stage.tipKey), IntroRewardText(), T("start"), game.Begin);
        Advance(0);
    }

    public void Close()
    {
        playback = null;
        Active = false;
    }

    public void Animate(PinMove move)
    {
        Board!.Highlight(null);
        playback = new PinMovePlayback(Board, move, IsMotionReduced, OnCindralCooled);
        UpdateMoveCount();
    }

    public void Highlight(int gate)
    {
        if (gate < 0) return;
        secondsUntilTip = null;
        Board!.Highlight(Board.Pins[gate]);
        statusLabel.Text = $"{T("hintMessage")} {texts.Number(gate + 1)}";
    }

    public void ShowPause() => messageCard.Show(T("paused"), T("pauseBody"), T("free"), T("resume"), game.TogglePause);

    public void HideOverlay() => messageCard.Active = false;

    public void ShowResult()
    {
        var won = Model.State == PinState.Won;
        secondsUntilResultCard = IsMotionReduced ? 0.35f : 1.8f;
        HideOverlay();
        Board!.Duck.ShowPose(won ? DuckPose.Happy : DuckPose.Sad);
        if (!won) return;
        Board.BurstSparks(new(0, -230), PinSparks.MaxSparks);
        secondsUntilTip = null;
        statusLabel.Text = T("winBody");
    }

    protected override void Advance(float seconds)
    {
        if (Board == null || Model.State == PinState.Paused) return;
        playback?.Advance(seconds);
        if (playback is { IsDone: true })
        {
            playback = null;
            secondsUntilTip ??= 0;
        }
        if (!Busy && (secondsUntilTip -= seconds) < 0)
        {
            secondsUntilTip = null;
            statusLabel.Text = T(Model.BridgeReady ? "readyBridge" : Model.Stage.tipKey);
        }
        if (Model.State == PinState.Playing && !Busy) Board.Duck.ShowPose(Model.BridgeReady ? DuckPose.Idle : DuckPose.Worried);
        Board.Advance(seconds);
        UpdateTimer();
        if ((secondsUntilResultCard -= seconds) < 0) ShowResultCard();
    }

    /// <summary>A part of the recipe, which is read in the direction of the language.</summary>
    private Label CreateLegendLabel(string name, float x, float width, string text, string color) =>
        Label(name, texts.IsPersian ? -x : x, 604, width, 66, text.Length == 1 ? 44 : 37, TextStyles.Body with { Color = Color.Hex(color) }, text);

    private string T(string key) => texts.Get(key);

    /// <summary>The pause button, and Escape. The result comes before the way out.</summary>
    internal void PauseOrClose()
    {
        if (Model.State is PinState.Playing or PinState.Paused) game.TogglePause();
        else if (IsMessageShown) game.ReturnToMap();
    }

    private void OnCindralCooled()
    {
        Audio.Play(DuckGame.WinSound);
        statusLabel.Text = T("cooled");
        secondsUntilTip = 1.2f;
    }

    private void UpdateMoveCount() => subtitleLabel.Text = $"{T(game.Practice ? "practice" : "free")}   •   {T("moves")} {texts.Number(Model.Moves)}";

    private void UpdateTimer()
    {
        var left = (int)Math.Ceiling(Model.Remaining);
        if (left != shownSeconds) timerLabel.Text = texts.Number(shownSeconds = left);
    }

    private void ShowResultCard()
    {
        secondsUntilResultCard = null;
        var won = Model.State == PinState.Won;
        var goesOn = won && game.HasNext;
        var body = Model.Failure switch
        {
            PinFailure.None => "winBody",
            PinFailure.HotSpill => "lostHot",
            PinFailure.IngredientsLost => "lostIngredients",
            PinFailure.Timeout => "lostTime",
            _ => "lostBridge",
        };
        messageCard.Show(T(won ? "win" : "lost"), T(body), ResultRewardText(won), T(goesOn ? "next" : "retry"), goesOn ? game.NextStage : game.Retry,
            won ? DuckPose.Happy : DuckPose.Sad);
    }

    private string IntroRewardText()
    {
        if (game.Practice) return T("practiceReward");
        return game.Completed(game.StageIndex, practice: false) ? T("already") : $"{T("firstReward")}  {texts.Number(Model.Stage.firstWinCoins)}";
    }

    private string ResultRewardText(bool won)
    {
        if (game.LastError != null) return T("rewardError");
        if (game.Practice) return T("practiceReward");
        if (!won) return T("free");
        return game.RewardAdded ? $"+{texts.Number(Model.Stage.firstWinCoins)} {T("coins")}" : T("already");
    }
}
