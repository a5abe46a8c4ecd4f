using static Tarnvik.Minigames.BrenmarPuzzleTrio.PuzzleUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The screen of the three puzzles: the lobby or a game, the panels over it, a toast and sparks. Closing destroys it.</summary>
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

    /// <summary>What the lobby says of the save.</summary>
    private bool wasServiceReady;

    public PuzzleTrioView(PuzzleTrioService service)
        : base("PuzzleTrioCanvas", PageSize, ["puzzles", "chef", "guide", "friend", LobbyBackgroundName, .. PuzzleKind.AllKinds.Select(static kind => PuzzlePresentation.ForKind(kind).BackgroundName)])
    {
        Service = service;
        // It lies on the row of buttons, and hides all of it.
        toastPanel = Panel("Toast", Skin.Tooltip, 14, 1436, 872, 104).WithChildren(toastLabel);
        toastPanel.Active = false;
        Content = new Element("Stage") { Size = PageSize }.WithChildren(pageHolder, sparks, toastPanel);
        this.WithChildren(backgroundHolder, Content);
        Add(new VisibilityEvents { Opened = SubscribeToService, Closed = UnsubscribeFromService });
    }

    public PuzzleTrioService Service { get; }

    /// <summary>The run whose page is open.</summary>
    public RunState? DisplayedRun => puzzlePage?.DisplayedRun;

    public bool MotionAllowed => !Service.ReducedMotion;

    /// <summary>A card turns or the rescuer walks: no button answers meanwhile.</summary>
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
        // In an older saved game the time of a puzzle could pass before it was ever opened.
        if (Service.Snapshot(kind) is { tutorialSeen: false, phase: PuzzleRunPhase.Expired }) Service.StartNewOccurrence(kind);
        else Service.StartEvent(kind);
        if (Service.Snapshot(kind) is not { } run) return;
        ShowPage(puzzlePage = new PuzzlePage(this, run), PuzzlePresentation.ForKind(kind).BackgroundName);
        if (!run.tutorialSeen) Help();
    }

    public void Close() => Destroy();

    /// <summary>One step: from a panel to its page, from a game to the lobby, from there to the map.</summary>
    public void GoBack()
    {
        if (openModalPanel != null) CloseModalPanel();
        else SceneTransition.RunWhenCovered(puzzlePage != null ? OpenLobby : Close);
    }

    public void Refresh()
    {
        if (puzzlePage != null && Service.Snapshot(puzzlePage.DisplayedRun.kind) is { } run) puzzlePage.Show(run);
        else if (puzzlePage != null || wasServiceReady != Service.IsReady) OpenLobby();
    }

    public void Help()
    {
        if (DisplayedRun is not { } run) return;
        ShowModalPanel(PuzzleWindows.CreateHelpWindow(run, () =>
        {
            CloseModalPanel();
            Service.DismissTutorial(run.kind);
        }));
    }

    public void Settings() => ShowModalPanel(PuzzleWindows.CreateSettingsWindow(Service, DisplayedRun?.kind, CloseModalPanel));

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

    /// <summary>What a press has moved is heard in the place of the button.</summary>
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
    }

    private void ShowPage(Element page, string backgroundName)
    {
        CloseModalPanel();
        foreach (var old in pageHolder.Children.Concat(backgroundHolder.Children).ToList()) old.Destroy();
        backgroundHolder.WithChildren(new BackgroundImage("Backdrop", backgroundName), new SideBorders());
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
                Toast(PuzzleTexts.GetRefusalMessage(result.code));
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
        puzzlePage?.Board.HandleOperationResult(result);
        Refresh();
    }
}
