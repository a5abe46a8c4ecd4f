using static Tarnvik.Minigames.BrenmarPuzzleTrio.Blocks;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The screen of the three puzzles: the lobby or a game, the panels over it, a toast and sparks. Closing destroys it.</summary>
public sealed class PuzzleTrioView : FittedScreen
{
    private const string LobbyGround = "level_bg_2";
    private const float ToastSeconds = 2.7f;

    private readonly Element ground = new("Ground");
    private readonly Element body = new("Content");
    private readonly Element toast;
    private readonly Label toastLabel = Label("", 32, Type.Heading, 30, 0, 812, 100);
    private readonly TrioSparks sparks = new();
    private GamePage? game;
    private Element? modal;
    private float toastLeft;

    /// <summary>What the lobby says of the save.</summary>
    private bool wasReady;

    public PuzzleTrioView(PuzzleTrioService service)
        : base("PuzzleTrioCanvas", StageSize, ["puzzles", "chef", "guide", "friend", LobbyGround, .. Kind.All.Select(static kind => Puzzle.Of(kind).Ground)])
    {
        Service = service;
        // It lies on the row of buttons, and hides all of it.
        toast = Panel("Toast", Skin.Tooltip, 14, 1436, 872, 104).With(toastLabel);
        toast.Active = false;
        Content = new Element("Stage") { Size = StageSize }.With(body, sparks, toast);
        this.With(ground, Content);
        Add(new Watch { Opened = Listen, Closed = StopListening });
    }

    public PuzzleTrioService Service { get; }

    /// <summary>The run whose page is open.</summary>
    public RunState? Shown => game?.Shown;

    public bool MotionAllowed => !Service.ReducedMotion;

    /// <summary>A card turns or the rescuer walks: no button answers meanwhile.</summary>
    public bool EffectPlaying => game?.Board.IsMoving == true;

    protected override Element Content { get; }

    public void OpenLobby()
    {
        game = null;
        wasReady = Service.IsReady;
        ShowPage(new LobbyPage(this), LobbyGround);
    }

    public void Open(string kind)
    {
        if (EffectPlaying) return;
        if (!Service.CanPlay)
        {
            OpenLobby();
            Toast(Service.IsReady ? TrioTexts.NotReady : "ذخیره یا تنظیمات آماده نیست.");
            return;
        }
        // In an older saved game the time of a puzzle could pass before it was ever opened.
        if (Service.Snapshot(kind) is { tutorialSeen: false, phase: Phase.Expired }) Service.StartNewOccurrence(kind);
        else Service.StartEvent(kind);
        if (Service.Snapshot(kind) is not { } run) return;
        ShowPage(game = new GamePage(this, run), Puzzle.Of(kind).Ground);
        if (!run.tutorialSeen) Help();
    }

    public void Close() => Destroy();

    /// <summary>One step: from a panel to its page, from a game to the lobby, from there to the map.</summary>
    public void GoBack()
    {
        if (modal != null) CloseModal();
        else Curtain.Behind(game != null ? OpenLobby : Close);
    }

    public void Refresh()
    {
        if (game != null && Service.Snapshot(game.Shown.kind) is { } run) game.Show(run);
        else if (game != null || wasReady != Service.IsReady) OpenLobby();
    }

    public void Help()
    {
        if (Shown is not { } run) return;
        ShowModal(TrioPanels.Help(run, () =>
        {
            CloseModal();
            Service.DismissTutorial(run.kind);
        }));
    }

    public void Settings() => ShowModal(TrioPanels.Settings(Service, Shown?.kind, CloseModal));

    public void Toast(string text)
    {
        toastLabel.Text = text;
        toast.Active = true;
        toastLeft = ToastSeconds;
    }

    internal void Sfx(string name)
    {
        if (Service.SoundEnabled) Audio.Play(name);
    }

    /// <summary>What a press has moved is heard in the place of the button.</summary>
    internal void Tap()
    {
        if (Service.SoundEnabled) ClickSound.Instead("tap");
    }

    internal void Burst(Point centre, int count)
    {
        if (MotionAllowed) sparks.Burst(centre, count);
    }

    protected override void Advance(float seconds)
    {
        game?.Advance(seconds);
        sparks.Advance(seconds);
        body.Interactable = !EffectPlaying;
        toast.Active = (toastLeft -= seconds) > 0;
    }

    private void ShowPage(Element page, string picture)
    {
        CloseModal();
        foreach (var old in body.Children.Concat(ground.Children).ToList()) old.Destroy();
        ground.With(new Scenery("Backdrop", picture), new Sides());
        body.Add(page);
    }

    private void ShowModal(Element panel)
    {
        CloseModal();
        body.Add(modal = panel);
    }

    private void CloseModal()
    {
        modal?.Destroy();
        modal = null;
    }

    private void Listen()
    {
        Service.Changed.Add(Refresh);
        Service.Feedback.Add(OnFeedback);
    }

    private void StopListening()
    {
        Service.Changed.Remove(Refresh);
        Service.Feedback.Remove(OnFeedback);
    }

    private void OnFeedback(OperationResult result)
    {
        switch (result)
        {
            case { ok: false }:
                Toast(TrioTexts.Refusal(result.code));
                Sfx("wrong");
                break;
            case { code: "solved" }:
                Sfx("win");
                Burst((450, 800), TrioSparks.Most);
                break;
            case { code: "claimed" }:
                Sfx("coin");
                Burst((730, 170), 15);
                break;
        }
        game?.Board.React(result);
        Refresh();
    }
}
