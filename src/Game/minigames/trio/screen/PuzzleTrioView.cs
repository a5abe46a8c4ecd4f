using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The screen of the three puzzles. It shows either the list of puzzles (the lobby) or one puzzle.</summary>
public sealed class PuzzleTrioView : MinigameScreen
{
    private const string LobbyBackgroundName = "level_bg_2";
    private const float ToastSeconds = 2.7f;

    private readonly Element backgroundHolder = new("Ground");
    private readonly Element pageHolder = new("Content");
    private readonly Element toastPanel;
    private readonly Label toastLabel = Label("", 32, TextStyles.Heading, 30, 0, 812, 100);
    private readonly PuzzleSparks sparks = new();
    private PuzzlePage? puzzlePage;
    private Element? openModalPanel;
    private float toastSecondsLeft;

    /// <summary>True if the saved puzzles were already loaded when the lobby was created.</summary>
    private bool wasServiceReady;

    public PuzzleTrioView(PuzzleTrioService service)
        : base("PuzzleTrioCanvas", PageSize,
            ["puzzles", "chef", "guide", "friend", LobbyBackgroundName,
                .. PuzzleKind.AllKinds.Select(static kind => PuzzlePresentation.ForKind(kind).BackgroundName)])
    {
        Service = service;
        // The message must be large enough to cover the whole row of buttons at the bottom of a puzzle's page.
        toastPanel = Panel("Toast", Skin.Tooltip, 14, 1436, 872, 104).WithChildren(toastLabel);
        toastPanel.Active = false;
        Content = new Element("Stage") { Size = PageSize }.WithChildren(pageHolder, sparks, toastPanel);
        this.WithChildren(backgroundHolder, Content);
        Add(new VisibilityEvents { Opened = SubscribeToService, Closed = UnsubscribeFromService });
    }

    public PuzzleTrioService Service { get; }

    /// <summary>The puzzle that is being shown. Null in the lobby.</summary>
    public RunState? DisplayedPuzzleState => puzzlePage?.DisplayedPuzzleState;

    public bool MotionAllowed => !Service.ReducedMotion;

    /// <summary>True while a card is turning or the rescuer is walking. During that time, all buttons are disabled.</summary>
    public bool IsAnimationPlaying => puzzlePage?.Board.IsAnimating == true;

    protected override Element Content { get; }

    public void OpenLobby()
    {
        puzzlePage = null;
        wasServiceReady = Service.IsReady;
        ShowPage(new PuzzleLobbyPage(this), LobbyBackgroundName);
    }

    public void Open(string kind)
    {
        if (IsAnimationPlaying) return;
        if (!Service.CanPlay)
        {
            OpenLobby();
            Toast(Service.IsReady ? PuzzleTexts.PuzzleNotReadyMessage : "ذخیره یا تنظیمات آماده نیست.");
            return;
        }
        // In old save files, a puzzle's time may have run out before the player first opened the puzzle. In this case, start a new game of it.
        if (Service.Snapshot(kind) is { tutorialSeen: false, phase: PuzzleRunPhase.Expired }) Service.StartNewOccurrence(kind);
        else Service.StartEvent(kind);
        if (Service.Snapshot(kind) is not { } run) return;
        ShowPage(puzzlePage = new PuzzlePage(this, run), PuzzlePresentation.ForKind(kind).BackgroundName);
        if (!run.tutorialSeen) Help();
    }

    public void Close() => Destroy();

    public void GoBack()
    {
        if (openModalPanel != null) CloseModalPanel();
        else SceneTransition.ChangeSceneWhileCovered(puzzlePage != null ? OpenLobby : Close);
    }

    public void Refresh()
    {
        if (puzzlePage != null && Service.Snapshot(puzzlePage.DisplayedPuzzleState.kind) is { } run) puzzlePage.Show(run);
        else if (puzzlePage != null || wasServiceReady != Service.IsReady) OpenLobby();
    }

    public void Help()
    {
        if (DisplayedPuzzleState is not { } run) return;
        ShowModalPanel(PuzzleWindows.CreateHelpWindow(run, () =>
        {
            CloseModalPanel();
            Service.DismissTutorial(run.kind);
        }));
    }

    public void Settings() => ShowModalPanel(PuzzleWindows.CreateSettingsWindow(Service, DisplayedPuzzleState?.kind, CloseModalPanel));

    public void Toast(string text)
    {
        toastLabel.Text = text;
        toastPanel.Active = true;
        toastSecondsLeft = ToastSeconds;
    }

    internal void Sfx(string name)
    {
        if (Service.SoundEnabled) Audio.Play(name);
    }

    /// <summary>Plays a tap sound instead of the usual click sound. Used for buttons that change something on the board.</summary>
    internal void PlayTapSound()
    {
        if (Service.SoundEnabled) InterfaceSounds.PlayInsteadOfClickSound("tap");
    }

    internal void Burst(Point center, int count)
    {
        if (MotionAllowed) sparks.Burst(center, count);
    }

    protected override void Advance(float seconds)
    {
        puzzlePage?.Advance(seconds);
        sparks.Advance(seconds);
        pageHolder.IsInteractable = !IsAnimationPlaying;
        toastPanel.Active = (toastSecondsLeft -= seconds) > 0;
        // On a puzzle's page, the message hides the buttons at the bottom, so a tap on the message must not press them. The buttons of the lobby stay visible.
        toastPanel.BlocksTouches = puzzlePage != null;
    }

    private void ShowPage(Element page, string backgroundName)
    {
        CloseModalPanel();
        foreach (var old in pageHolder.Children.Concat(backgroundHolder.Children).ToList()) old.Destroy();
        backgroundHolder.WithChildren(new BackgroundImage("Backdrop", backgroundName), new SideDecorations());
        pageHolder.Add(page);
    }

    private void ShowModalPanel(Element panel)
    {
        CloseModalPanel();
        pageHolder.Add(openModalPanel = panel);
    }

    private void CloseModalPanel()
    {
        openModalPanel?.Destroy();
        openModalPanel = null;
    }

    private void SubscribeToService()
    {
        Service.Changed.Add(Refresh);
        Service.Feedback.Add(OnFeedback);
    }

    private void UnsubscribeFromService()
    {
        Service.Changed.Remove(Refresh);
        Service.Feedback.Remove(OnFeedback);
    }

    private void OnFeedback(OperationResult result)
    {
        switch (result)
        {
            case { ok: false }:
                Toast(PuzzleTexts.GetRefusedActionMessage(result.code));
                Sfx("wrong");
                break;
            case { code: "solved" }:
                Sfx("win");
                Burst((450, 800), PuzzleSparks.MaxSparks);
                break;
            case { code: "claimed" }:
                Sfx("coin");
                Burst((730, 170), 15);
                break;
        }
        puzzlePage?.Board.PlayActionEffects(result);
        Refresh();
    }
}
