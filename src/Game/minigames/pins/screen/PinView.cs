/*
 * Connects the pin game to its screen: buttons and pins call the game, and the game calls back
 * here to open a stage, animate a move, show a hint or show the result. Open builds a new board
 * for the current model and must come before the other calls that use the board. Advance then runs
 * each frame and drives the move animation, the status line, the duck, the timer and the delayed
 * result card. The two nullable countdowns decide when the tip and the result card appear.
 */
using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>The screen of the pin minigame, in which the player pulls pins to build a bridge for a duck.</summary>
public sealed class PinView : MinigameScreen
{
    private const string BackgroundName = "level_bg_0";

    private readonly CindralPinGame game;
    private readonly LocalizedTexts texts;
    private readonly Label timerLabel, stageLabel, subtitleLabel, statusLabel;
    private readonly Image noTimeLimitIcon;
    /// <summary>
    /// Keeps the board's place among the other elements, because Open adds a new board after the
    /// rest of the content was built.
    /// </summary>
    private readonly Element boardContainer = Rect("Board Place", 0, 0, 0, 0);
    private readonly PinPuzzleMessageWindow messageCard;
    private PinMoveAnimation? playback;
    /// <summary>
    /// The number the timer label shows now, kept so that the text is only rebuilt when the whole
    /// second changes.
    /// </summary>
    private int displayedSeconds;

    /// <summary>Seconds until the status line shows a tip again instead of a short message. Null if no change is planned.</summary>
    private float? secondsUntilTip;

    /// <summary>Seconds until the result is shown. Null before the end of the stage, and after the result was shown.</summary>
    private float? secondsUntilResultCard;

    public PinView(CindralPinGame game) : base("Pin Rescue Screen", (1000, 1810), "pins", "pin_workshop", "duck", BackgroundName)
    {
        this.game = game;
        texts = game.Texts;
        var workshopSprite = World.Current.Assets.FindSprite("BrenmarPins/PinWorkshop")
            ?? throw new InvalidDataException("Missing PinWorkshop sprite.");
        Content = Rect("Pin Content", 0, 0, 960, 1770).WithChildren(
            Panel("Workshop Rim", 0, -30, 1006, 1490, Skin.BoardFrame),
            new RoundedImage("Pin Workshop", workshopSprite) { Position = new(0, -30), Size = (960, 1440) },
            Panel("Header", 0, 821, 946, 124, Skin.TitlePlaque),
            Label("Title", 0, 826, 670, 80, 50, TextStyles.Title, GetText("title")),
            CreatePauseButton(-405, 825, 84, PauseOrClose),
            Picture("Dial", 422, 826, 64, 64, "clock"),
            timerLabel = Label("Timer", 346, 825, 80, 70, 36, TextStyles.CounterNumber),
            noTimeLimitIcon = Picture("Endless", 346, 825, 70, 42, "pin_sign_endless"),
            stageLabel = Label("Stage", 0, 732, 900, 60, 42, TextStyles.Heading),
            subtitleLabel = Label("Practice", 0, 669, 900, 46, 33, TextStyles.BodyText),
            Panel("Legend Base", 0, 600, 878, 86, Skin.Card),
            CreateLegendLabel("Milk Legend", -284, 210, GetText("milk"), "#0B66DA"),
            CreateLegendLabel("Plus", -160, 50, "+", "#3D1780"),
            CreateLegendLabel("Hot Legend", -4, 240, GetText("hot"), "#DB4406"),
            CreateLegendLabel("Equals", 152, 50, "=", "#3D1780"),
            CreateLegendLabel("Bridge Legend", 300, 231, GetText("solid"), "#08899A"),
            boardContainer,
            Panel("Status Card", 0, -643, 914, 142, Skin.Card),
            statusLabel = Label("Status", 0, -638, 864, 120, 38, TextStyles.BodyText),
            Button("Hint", 235, -822, 405, 100, Skin.GreenButton, GetText("hint"), game.Hint),
            Button("Restart", -235, -822, 405, 100, Skin.OrangeButton, GetText("restart"), game.Retry),
            messageCard = new PinPuzzleMessageWindow(GetText("back"), game.ReturnToMap));
        AddBackgroundAndContent(BackgroundName);
    }

    /// <summary>
    /// Null until the first Open. Close leaves the board in place, and the next Open destroys it.
    /// </summary>
    public PinAndPipeBoard? Board { get; private set; }

    /// <summary>True while the animation of a pulled pin is running.</summary>
    public bool Busy => playback != null;

    public bool IsMessageShown => messageCard.Active;

    /// <summary>
    /// A pin can be pulled only during play, with no animation running and no message on top. It is
    /// false when the game has no model.
    /// </summary>
    public bool InputReady => game.Model?.State == PinState.Playing && !Busy && !messageCard.Active;

    protected override Element Content { get; }

    /// <summary>
    /// Members that use this need a model in the game, so the game must have one before it calls
    /// Open.
    /// </summary>
    private PinModel Model => game.Model!;
    private bool IsMotionReduced => game.Settings.reducedMotion;

    /// <summary>
    /// Resets what the last stage left behind, builds the board and shows the intro card, whose
    /// main button calls game.Begin.
    /// </summary>
    public void Open()
    {
        var stage = Model.Stage;
        Active = true;
        secondsUntilResultCard = secondsUntilTip = null;
        // A time that isn't negative never rounds up to -1, so the next UpdateTimer is sure to
        // write the label.
        displayedSeconds = -1;
        Board?.Destroy();
        boardContainer.Add(Board = new PinAndPipeBoard(Model, game.Settings, texts, game.PullPin));
        texts.SetTextDirection(this);
        noTimeLimitIcon.Active = !Model.Timed;
        timerLabel.Active = Model.Timed;
        stageLabel.Text = $"{texts.Number(game.StageIndex + 1)} / {texts.Number(game.StageCount)}    {GetText(stage.titleKey)}";
        statusLabel.Text = GetText(stage.tipKey);
        ShowMoveCount();
        messageCard.Show(GetText(stage.titleKey), GetText(stage.tipKey), GetIntroRewardText(), GetText("start"), game.Begin);
        // Sets the timer text right away without letting any time pass.
        Advance(0);
    }

    public void Close()
    {
        // Drops a running animation without finishing it, so it can't continue on the board of the
        // next stage.
        playback = null;
        Active = false;
    }

    /// <summary>
    /// Call this after the model has made the move: the move count is read from the model at once,
    /// while the board catches up through the animation.
    /// </summary>
    public void Animate(PinMove move)
    {
        Board!.Highlight(null);
        playback = new PinMoveAnimation(Board, move, IsMotionReduced, OnSyrupSolidified);
        ShowMoveCount();
    }

    public void Highlight(int gate)
    {
        // A negative gate means there is no pin to point at, and the screen stays as it is.
        if (gate < 0) return;
        // Stops a planned change of the status line, which would otherwise replace the hint with
        // the tip.
        secondsUntilTip = null;
        Board!.Highlight(Board.PinHandles[gate]);
        statusLabel.Text = $"{GetText("hintMessage")} {texts.Number(gate + 1)}";
    }

    public void ShowPause() => messageCard.Show(GetText("paused"), GetText("pauseBody"), GetText("free"), GetText("resume"), game.TogglePause);

    public void HideOverlay() => messageCard.Active = false;

    public void ShowResult()
    {
        var hasWon = Model.State == PinState.Won;
        // Leaves time to see the duck's reaction before the card covers the board. Advance counts
        // this down and then calls ShowResultCard.
        secondsUntilResultCard = IsMotionReduced ? 0.35f : 1.8f;
        HideOverlay();
        Board!.Duck.ShowPose(hasWon ? DuckPose.Happy : DuckPose.Sad);
        if (!hasWon) return;
        Board.EmitSparks(new(0, -230), PinPuzzleSparks.MaxSparks);
        // Without this, a tip that is still planned would overwrite the win text.
        secondsUntilTip = null;
        statusLabel.Text = GetText("winBody");
    }

    protected override void Advance(float seconds)
    {
        // A pause stops everything below, including the sparks, the move animation and both
        // countdowns.
        if (Board == null || Model.State == PinState.Paused) return;
        playback?.Advance(seconds);
        if (playback is { IsDone: true })
        {
            playback = null;
            // If the syrup has just solidified, its 1.2 seconds are kept. Otherwise 0 makes the
            // tip return in the check below, as soon as a frame has a length above 0.
            secondsUntilTip ??= 0;
        }
        // The countdown waits while a move is animated, because the subtraction is skipped when
        // Busy is true. With null, the subtraction gives null and the comparison is false, so
        // nothing happens.
        if (!Busy && (secondsUntilTip -= seconds) < 0)
        {
            secondsUntilTip = null;
            statusLabel.Text = GetText(Model.BridgeReady ? "readyBridge" : Model.Stage.tipKey);
        }
        // Limited to active play so that it doesn't replace the happy or sad pose set by
        // ShowResult.
        if (Model.State == PinState.Playing && !Busy) Board.Duck.ShowPose(Model.BridgeReady ? DuckPose.Idle : DuckPose.Worried);
        Board.Advance(seconds);
        UpdateTimer();
        // Null stays null here too, so the card appears only after ShowResult has set a delay.
        if ((secondsUntilResultCard -= seconds) < 0) ShowResultCard();
    }

    /// <summary>
    /// Creates one label of the formula that explains the puzzle: milk and hot syrup combine into a solid bridge. In Persian, the formula runs from right to
    /// left.
    /// </summary>
    private Label CreateLegendLabel(string name, float x, float width, string text, string color) =>
        Label(name, texts.IsPersian ? -x : x, 604, width, 66, text.Length == 1 ? 44 : 37, TextStyles.BodyText with { Color = Color.FromHex(color) }, text);

    private string GetText(string key) => texts.Get(key);

    /// <summary>
    /// Pauses or continues the game. Returns to the map if the game hasn't started yet, or if its result is shown. Called by the pause button and the Escape
    /// key.
    /// </summary>
    internal void PauseOrClose()
    {
        // Between the end of a stage and its result card neither case applies, so a press does
        // nothing during that delay.
        if (Model.State is PinState.Playing or PinState.Paused) game.TogglePause();
        else if (IsMessageShown) game.ReturnToMap();
    }

    /// <summary>
    /// The move animation calls this from within Advance. The message stays for 1.2 seconds,
    /// counted from the end of the whole move, even if more flows follow.
    /// </summary>
    private void OnSyrupSolidified()
    {
        Audio.Play(DuckMinigame.WinSoundName);
        statusLabel.Text = GetText("cooled");
        secondsUntilTip = 1.2f;
    }

    private void ShowMoveCount() => subtitleLabel.Text = $"{GetText(game.Practice ? "practice" : "free")}   •   {GetText("moves")} {texts.Number(Model.Moves)}";

    private void UpdateTimer()
    {
        // Rounds up, so 12.3 seconds left shows 13, and 0 appears only when the time has run out.
        var left = (int)Math.Ceiling(Model.Remaining);
        if (left != displayedSeconds) timerLabel.Text = texts.Number(displayedSeconds = left);
    }

    private void ShowResultCard()
    {
        // Clearing the countdown keeps Advance from showing the card again on the next frame.
        secondsUntilResultCard = null;
        var hasWon = Model.State == PinState.Won;
        // A win on the last stage has no next stage, so the main button then offers a retry, as it
        // does after a loss.
        var hasNextStage = hasWon && game.HasNext;
        var body = Model.Failure switch
        {
            PinFailure.None => "winBody",
            PinFailure.HotSpill => "lostHot",
            PinFailure.IngredientsLost => "lostIngredients",
            PinFailure.Timeout => "lostTime",
            _ => "lostBridge",
        };
        messageCard.Show(GetText(hasWon ? "win" : "lost"), GetText(body), GetResultRewardText(hasWon), GetText(hasNextStage ? "next" : "retry"),
            hasNextStage ? game.NextStage : game.Retry,
            hasWon ? DuckPose.Happy : DuckPose.Sad);
    }

    private string GetIntroRewardText()
    {
        if (game.Practice) return GetText("practiceReward");
        // The coins are offered only while this stage has no completion outside practice. After
        // that the line says that the reward was already received.
        return game.Completed(game.StageIndex, practice: false) ? GetText("already") : $"{GetText("firstReward")}  {texts.Number(Model.Stage.firstWinCoins)}";
    }

    private string GetResultRewardText(bool hasWon)
    {
        // The order matters: an error hides every other reward text, and practice comes before the
        // check for a win, so a practice win never shows coins.
        if (game.LastError != null) return GetText("rewardError");
        if (game.Practice) return GetText("practiceReward");
        if (!hasWon) return GetText("free");
        return game.RewardAdded ? $"+{texts.Number(Model.Stage.firstWinCoins)} {GetText("coins")}" : GetText("already");
    }
}
