using static Tarnvik.Minigames.BrenmarPuzzleTrio.TrioUi;

namespace Tarnvik.Minigames.BrenmarPuzzleTrio;

/// <summary>The screen of the three puzzles: the lobby or a game, the panels over it, a toast and sparks. Closing destroys it.</summary>
public sealed class PuzzleTrioView : MinigameScreen
{
    private const string LobbyBackground = "level_bg_2";
    private const float ToastSeconds = 2.7f;

    private readonly Element backgroundHolder = new("Ground");
    private readonly Element pageHolder = new("Content");
    private readonly Element toastPanel;
    private readonly Label toastLabel = Label("", 32, TextStyles.Heading, 30, 0, 812, 100);
    private readonly TrioSparks sparks = new();
    private PuzzlePage? puzzlePage;
    private Element? modalPanel;
    private float toastSecondsLeft;

    /// <summary>What the lobby says of the save.</summary>
    private bool wasServiceReady;

    public PuzzleTrioView(PuzzleTrioService service)
        : base("PuzzleTrioCanvas", PageSize, ["puzzles", "chef", "guide", "friend", LobbyBackground, .. PuzzleKind.All.Select(static kind => PuzzlePresentation.ForKind(kind).BackgroundName)])
    {
        Service = service;
        // It lies on the row of buttons, and hides all of it.
        toastPanel = Panel("Toast", Skin.Tooltip, 14, 1436, 872, 104).With(toastLabel);
        toastPanel.Active = false;
        Content = new Element("Stage") { Size = PageSize }.With(pageHolder, sparks, toastPanel);
        this.With(backgroundHolder, Content);
        Add(new VisibilityEvents { Opened = SubscribeToService, Closed = UnsubscribeFromService });
    }

    public PuzzleTrioService Service { get; }

    /// <summary>The run whose page is open.</summary>
    public RunState? DisplayedRun => puzzlePage?.DisplayedRun;

    public bool MotionAllowed => !Service.ReducedMotion;

    /// <summary>A card turns or the rescuer walks: no button answers meanwhile.</summary>
    public bool IsEffectPlaying => puzzlePage?.Board.IsAnimating == true;

    protected override Element Content { get; }

    public void OpenLobby()
    {
        puzzlePage = null;
        wasServiceReady = Service.IsReady;
        ShowPage(new LobbyPage(this), LobbyBackground);
    }

    public void Open(string kind)
    {
        if (IsEffectPlaying) return;
        if (!Service.CanPlay)
        {
            OpenLobby();
            Toast(Service.IsReady ? TrioTexts.NotReadyMessage : "ذخیره یا تنظیمات آماده نیست.");
            return;
        }
        // In an older saved game the time of a puzzle could pass before it was ever opened.
        if (Service.Snapshot(kind) is { tutorialSeen: false, phase: RunPhase.Expired }) Service.StartNewOccurrence(kind);
        else Service.StartEvent(kind);
        if (Service.Snapshot(kind) is not { } run) return;
        ShowPage(puzzlePage = new PuzzlePage(this, run), PuzzlePresentation.ForKind(kind).BackgroundName);
        if (!run.tutorialSeen) Help();
    }

    public void Close() => Destroy();

    /// <summary>One step: from a panel to its page, from a game to the lobby, from there to the map.</summary>
    public void GoBack()
    {
        if (modalPanel != null) CloseModal();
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
        ShowModal(PuzzleWindows.CreateHelp(run, () =>
        {
            CloseModal();
            Service.DismissTutorial(run.kind);
        }));
    }

    public void Settings() => ShowModal(PuzzleWindows.CreateSettings(Service, DisplayedRun?.kind, CloseModal));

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
        if (Service.SoundEnabled) InterfaceSounds.PlayInsteadOfClick("tap");
    }

    internal void Burst(Point centre, int count)
    {
        if (MotionAllowed) sparks.Burst(centre, count);
    }

    protected override void Advance(float seconds)
    {
        puzzlePage?.Advance(seconds);
        sparks.Advance(seconds);
        pageHolder.Interactable = !IsEffectPlaying;
        toastPanel.Active = (toastSecondsLeft -= seconds) > 0;
    }

    private void ShowPage(Element page, string picture)
    {
        CloseModal();
        foreach (var old in pageHolder.Children.Concat(backgroundHolder.Children).ToList()) old.Destroy();
        backgroundHolder.With(new BackgroundImage("Backdrop", picture), new SideBorders());
        pageHolder.Add(page);
    }

    private void ShowModal(Element panel)
    {
        CloseModal();
        pageHolder.Add(modalPanel = panel);
    }

    private void CloseModal()
    {
        modalPanel?.Destroy();
        modalPanel = null;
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
                Toast(TrioTexts.RefusalMessage(result.code));
                Sfx("wrong");
                break;
            case { code: "solved" }:
                Sfx("win");
                Burst((450, 800), TrioSparks.MaxSparks);
                break;
            case { code: "claimed" }:
                Sfx("coin");
                Burst((730, 170), 15);
                break;
        }
        puzzlePage?.Board.HandleFeedback(result);
        Refresh();
    }
}
