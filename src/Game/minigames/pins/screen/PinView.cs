using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>The screen of the pin game: the workshop around the board, and the cards before it.</summary>
public sealed class PinView : FittedScreen
{
    private const string Land = "level_bg_0";

    private readonly CindralPinGame game;
    private readonly Wording words;
    private readonly Label timer, stageLine, subtitle, status;
    private readonly Image endless;
    private readonly Element boardPlace = Rect("Board Place", 0, 0, 0, 0);
    private readonly PinMessage message;
    private PinPlayback? playback;
    private int shownClock;

    /// <summary>Seconds until the status line gives its advice again; null when it does, or has something better to say.</summary>
    private float? untilAdvice;

    /// <summary>Seconds until the card of the result; null before the result and once the card is there.</summary>
    private float? untilCard;

    public PinView(CindralPinGame game) : base("Pin Rescue Screen", (1000, 1810), "pins", "pin_workshop", "duck", Land)
    {
        this.game = game;
        words = game.Words;
        var workshop = World.Current.Assets.FindSprite("BrenmarPins/PinWorkshop")
            ?? throw new InvalidDataException("Missing PinWorkshop sprite.");
        Content = Rect("Pin Content", 0, 0, 960, 1770).With(
            Panel("Workshop Rim", 0, -30, 1006, 1490, Skin.BoardFrame),
            new Wall("Pin Workshop", workshop) { Position = new(0, -30), Size = (960, 1440) },
            Panel("Header", 0, 821, 946, 124, Skin.Plaque),
            Label("Title", 0, 826, 670, 80, 50, Type.Title, T("title")),
            PauseButton(-405, 825, 84, PauseOrClose),
            Picture("Dial", 422, 826, 64, 64, "clock"),
            timer = Label("Timer", 346, 825, 80, 70, 36, Type.Counter),
            endless = Picture("Endless", 346, 825, 70, 42, "pin_sign_endless"),
            stageLine = Label("Stage", 0, 732, 900, 60, 42, Type.Heading),
            subtitle = Label("Practice", 0, 669, 900, 46, 33, Type.Body),
            Panel("Legend Base", 0, 600, 878, 86, Skin.Card),
            Legend("Milk Legend", -284, 210, T("milk"), "#0B66DA"),
            Legend("Plus", -160, 50, "+", "#3D1780"),
            Legend("Hot Legend", -4, 240, T("hot"), "#DB4406"),
            Legend("Equals", 152, 50, "=", "#3D1780"),
            Legend("Bridge Legend", 300, 231, T("solid"), "#08899A"),
            boardPlace,
            Panel("Status Card", 0, -643, 914, 142, Skin.Card),
            status = Label("Status", 0, -638, 864, 120, 38, Type.Body),
            Button("Hint", 235, -822, 405, 100, Skin.Green, T("hint"), game.Hint),
            Button("Restart", -235, -822, 405, 100, Skin.Orange, T("restart"), game.Retry),
            message = new PinMessage(T("back"), game.Leave));
        Furnish(Land);
    }

    public PinBoard? Board { get; private set; }

    /// <summary>A pull is being shown.</summary>
    public bool Busy => playback != null;

    /// <summary>A card lies over the board.</summary>
    public bool IsTelling => message.Active;

    public bool InputReady => game.Model?.State == PinState.Playing && !Busy && !message.Active;

    protected override Element Content { get; }

    private PinModel Model => game.Model!;
    private bool IsCalm => game.Settings.reducedMotion;

    public void Open()
    {
        var stage = Model.Stage;
        Active = true;
        untilCard = untilAdvice = null;
        shownClock = -1;
        Board?.Destroy();
        boardPlace.Add(Board = new PinBoard(Model, game.Settings, words, game.PullPin));
        words.Direct(this);
        endless.Active = !Model.Timed;
        timer.Active = Model.Timed;
        stageLine.Text = $"{words.N(game.StageIndex + 1)} / {words.N(game.StageCount)}    {T(stage.titleKey)}";
        status.Text = T(stage.tipKey);
        ShowMoves();
        message.Show(T(stage.titleKey), T(stage.tipKey), Promise(), T("start"), game.Begin);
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
        playback = new PinPlayback(Board, move, IsCalm, Cooled);
        ShowMoves();
    }

    public void Highlight(int gate)
    {
        if (gate < 0) return;
        untilAdvice = null;
        Board!.Highlight(Board.Pins[gate]);
        status.Text = $"{T("hintMessage")} {words.N(gate + 1)}";
    }

    public void ShowPause() => message.Show(T("paused"), T("pauseBody"), T("free"), T("resume"), game.TogglePause);

    public void HideOverlay() => message.Active = false;

    public void ShowResult()
    {
        var won = Model.State == PinState.Won;
        untilCard = IsCalm ? 0.35f : 1.8f;
        HideOverlay();
        Board!.Duck.Show(won ? DuckPose.Happy : DuckPose.Sad);
        if (!won) return;
        Board.Burst(new(0, -230), PinSparks.Most);
        untilAdvice = null;
        status.Text = T("winBody");
    }

    protected override void Advance(float seconds)
    {
        if (Board == null || Model.State == PinState.Paused) return;
        playback?.Advance(seconds);
        if (playback is { Done: true })
        {
            playback = null;
            untilAdvice ??= 0;
        }
        if (!Busy && (untilAdvice -= seconds) < 0)
        {
            untilAdvice = null;
            status.Text = T(Model.BridgeReady ? "readyBridge" : Model.Stage.tipKey);
        }
        if (Model.State == PinState.Playing && !Busy) Board.Duck.Show(Model.BridgeReady ? DuckPose.Idle : DuckPose.Worried);
        Board.Advance(seconds);
        ShowClock();
        if ((untilCard -= seconds) < 0) ShowResultCard();
    }

    /// <summary>A part of the recipe, which is read in the direction of the language.</summary>
    private Label Legend(string name, float x, float width, string text, string color) =>
        Label(name, words.IsPersian ? -x : x, 604, width, 66, text.Length == 1 ? 44 : 37, Type.Body with { Color = Color.Hex(color) }, text);

    private string T(string key) => words.T(key);

    /// <summary>The pause button, and Escape. The result comes before the way out.</summary>
    internal void PauseOrClose()
    {
        if (Model.State is PinState.Playing or PinState.Paused) game.TogglePause();
        else if (IsTelling) game.Leave();
    }

    private void Cooled()
    {
        Audio.Play(DuckGame.WinSound);
        status.Text = T("cooled");
        untilAdvice = 1.2f;
    }

    private void ShowMoves() => subtitle.Text = $"{T(game.Practice ? "practice" : "free")}   •   {T("moves")} {words.N(Model.Moves)}";

    private void ShowClock()
    {
        var left = (int)Math.Ceiling(Model.Remaining);
        if (left != shownClock) timer.Text = words.N(shownClock = left);
    }

    private void ShowResultCard()
    {
        untilCard = null;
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
        message.Show(T(won ? "win" : "lost"), T(body), RewardLine(won), T(goesOn ? "next" : "retry"), goesOn ? game.NextStage : game.Retry,
            won ? DuckPose.Happy : DuckPose.Sad);
    }

    private string Promise()
    {
        if (game.Practice) return T("practiceReward");
        return game.Completed(game.StageIndex, practice: false) ? T("already") : $"{T("firstReward")}  {words.N(Model.Stage.firstWinCoins)}";
    }

    private string RewardLine(bool won)
    {
        if (game.LastError != null) return T("rewardError");
        if (game.Practice) return T("practiceReward");
        if (!won) return T("free");
        return game.RewardAdded ? $"+{words.N(Model.Stage.firstWinCoins)} {T("coins")}" : T("already");
    }
}
