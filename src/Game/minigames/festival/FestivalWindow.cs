/*
 * Shows the festival's current stage, its progress in wins and the gift to collect, and plays the
 * opening of a gift. The window is built once in its constructor; after that, Refresh copies the
 * state of the festival into the elements, and Advance moves the bar and the jar in each frame.
 * The nested WindowUpdater drives both: it subscribes to the festival's signals while enabled and
 * calls Advance from Update. A claim comes back through RewardGranted to Reward, which starts a
 * timer; while that runs, Refresh keeps the claimed stage on show, and when it ends the window
 * moves on to the next stage.
 */
using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>The festival's window. It is created when the player opens it, and destroyed when it closes.</summary>
internal sealed class FestivalWindow : Window
{
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalViewModel viewModel;
    private readonly FestivalCandyJar candyJar;
    private readonly FestivalGiftsPanel giftsPanel;
    private readonly Element helpCard;
    private readonly Label descriptionLabel;
    private readonly Button collectButton;

    /// <summary>
    /// Contains the main button. While a gift is being opened, this element is disabled instead of the button, because a disabled button would turn grey.
    /// </summary>
    private readonly Element mainButtonHolder = new("Foot");

    private readonly Label timerLabel = new(
        "Timer", "", TextStyles.CounterNumber with { FontSize = 30 })
    { Offset = (-24, -1), Size = (260, 46), MinFontSize = 15 };
    private readonly Image clockIcon = UiFactory.CreateIcon("clock", 74).WithCentreAt(Anchor.Right, (-30, -3));
    /// <summary>
    /// Has the same place as the clock icon. Refresh keeps exactly one of the two active.
    /// </summary>
    private readonly Image checkIcon = UiFactory.CreateIcon("tick", "check", 66).WithCentreAt(Anchor.Right, (-30, -3));
    private readonly Label stageTitleLabel = new Label("Stage Title", "", TextStyles.ListRowTitle with { FontSize = 34 }).WithOffsetFromTopCentre(0, 34);
    private readonly ProgressBar progressBar = new ProgressBar("Progress Well", Skin.GreenBar) { Size = (510, 52) }.WithOffsetFromTopCentre(-12, 192);
    private readonly Label progressLabel = new Label("Progress Count", "", TextStyles.CounterNumber with { FontSize = 30 }).WithOffsetFromTopCentre(-12, 191);
    private readonly Label statusLabel = new Label(
        "Status", "", TextStyles.TextOnViolet with { FontSize = 27 })
    { Size = (580, 40), MinFontSize = 18 }.WithOffsetFromTopCentre(0, 928);

    /// <summary>
    /// Zero-based index of the stage on show. It follows the model's NextStage, except while a gift
    /// is being opened, when it stays at the stage of that gift.
    /// </summary>
    private int displayedStage;
    /// <summary>
    /// The fraction of the stage's wins that the bar is heading for. Refresh sets it, and Advance
    /// moves the bar towards it.
    /// </summary>
    private float goalProgress;

    /// <summary>The number of seconds since the player received a gift. Null if no gift is being shown.</summary>
    private float? rewardTime;

    private FestivalWindow(LevelMapUi levelMapUi, BrenmarSweetFestival festival) : base("Event Window", Skin.WindowPanel)
    {
        // The festival and the view model must be set first, because IsMotionReduced and Texts
        // read them further down in this constructor.
        this.festival = festival;
        viewModel = new FestivalViewModel(festival);
        candyJar = new FestivalCandyJar(festival.Settings);
        giftsPanel = new FestivalGiftsPanel(viewModel);
        Size = (WindowParts.DefaultWindowWidth, 1046);
        Offset = (0, -14);
        SkipsAnimation = IsMotionReduced;
        descriptionLabel = new Label(
            "Description", Texts.Get("intro"), TextStyles.Heading)
        { Size = (580, 46), MinFontSize = 20 }.WithOffsetFromTopCentre(0, 112);
        collectButton = WindowParts.CreateMainButton("Collect", "", Action);
        collectButton.Label.Style = collectButton.Label.Style with { FontSize = 52 };
        helpCard = CreateHelpCard();
        var helpButton = UiFactory.CreateIconButton("Help", Skin.RoundBlueButton, "question", 74, ToggleHelp).WithCentreAt(Anchor.TopRight, (-32, 26));
        helpButton.IsToggleButton = true;
        this.WithChildren(
            new Element("Light") { Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), ClipsContent = true }.WithChildren(
                WindowParts.CreateLightRays((0, 270), 820, Palette.Gold.WithAlpha(0.4f))),
            WindowBuilder.CreateTitleRibbon(Texts.Get("title"), width: 480, top: 24),
            WindowParts.CreateCloseButton(Close),
            helpButton,
            descriptionLabel,
            UiFactory.CreatePanelImage(Skin.CounterBackground, 350, 62, "Timer Well").WithOffsetFromTopCentre(0, 466)
                .WithChildren(timerLabel, clockIcon, checkIcon),
            new Image("Field", Skin.InnerPanel.SpriteName) { Size = (592, 400) }.WithOffsetFromTopCentre(0, 704).WithChildren(
            [
                stageTitleLabel,
                .. giftsPanel.PanelElements,
                progressBar,
                progressLabel,
                new Image("Sweet", FestivalUiArt.Part("FestivalCandy")) { Size = (84, 68), KeepsAspectRatio = true }.WithOffsetFromTopCentre(244, 190),
            ]),
            statusLabel,
            mainButtonHolder.WithChildren(collectButton),
            candyJar.WithOffsetFromTopCentre(0, 292),
            helpCard);
        Texts.SetTextDirection(this);
        // A negative horizontal scale mirrors the bar, so that it fills from the opposite side in
        // languages other than Persian.
        if (!Texts.IsPersian) progressBar.Scale = new(-1, 1);
        // Added after the fields and children are in place, because its OnEnabled calls Refresh,
        // which writes to them.
        Add(new WindowUpdater(this, levelMapUi));
        Add(new DestroyWhenDisabled());
    }

    private LocalizedTexts Texts => viewModel.Texts;

    private bool IsMotionReduced => festival.Settings.reducedMotion;

    public static void Open(LevelMapUi levelMapUi, BrenmarSweetFestival festival)
    {
        var window = new FestivalWindow(levelMapUi, festival);
        levelMapUi.AddScreenOverMap(window, onBack: window.Close).Add(Audio.CreateMusicComponent("music_festival"));
    }

    private void Advance(float dt)
    {
        // The bar moves by at most 1.7 of its length per second, up or down. From 0.2 towards 0.8
        // with dt = 0.1, the step is cut from 0.6 to 0.17, giving 0.37. A remainder smaller than
        // the limit is taken whole, so the bar doesn't overshoot.
        progressBar.Progress += Math.Clamp(goalProgress - progressBar.Progress, -1.7f * dt, 1.7f * dt);
        if (rewardTime is not { } time) return;

        rewardTime = time += dt;
        candyJar.AnimateOpening(time);
        if (time <= (IsMotionReduced ? 0.7f : 1.7f)) return;
        // Must be cleared before Refresh, which otherwise would still treat the gift as being
        // opened and keep the old stage and the disabled button.
        rewardTime = null;
        candyJar.Close();
        Refresh();
    }

    private void Refresh()
    {
        var isOpeningGift = rewardTime != null;
        // The festival can raise Changed in the middle of an opening. Keeping the stage here stops
        // the window from jumping ahead before the animation is over.
        if (!isOpeningGift) displayedStage = festival.Model!.NextStage;
        var (winsInStage, winsNeeded) = viewModel.GetStageProgress(displayedStage);
        // The cast prevents integer division: 3 of 4 wins gives 0.75, not 0.
        goalProgress = (float)winsInStage / winsNeeded;
        progressLabel.Text = viewModel.FormatFraction(winsInStage, winsNeeded);
        stageTitleLabel.Text = $"{Texts.Get("stage")}  {viewModel.FormatFraction(displayedStage + 1, FestivalDefinition.StageCount)}";
        giftsPanel.ShowGiftContents(displayedStage);
        descriptionLabel.Active = !isOpeningGift;
        mainButtonHolder.IsInteractable = !isOpeningGift;
        collectButton.Text = viewModel.GetMainButtonText(displayedStage);
        statusLabel.Text = isOpeningGift ? Texts.Get("received") : viewModel.StatusText;
        viewModel.ShowStatusOrCountdownInWindow(timerLabel);
        checkIcon.Active = viewModel.IsComplete;
        clockIcon.Active = !checkIcon.Active;
    }

    /// <summary>
    /// The main button has two uses: it claims the gift of the stage on show if that is possible,
    /// and otherwise closes the window. The opening animation isn't started here but in Reward,
    /// when RewardGranted is raised.
    /// </summary>
    private void Action()
    {
        if (festival.CanClaim(displayedStage)) festival.Claim(displayedStage);
        else Close();
    }

    /// <summary>
    /// Setting the stage and the timer before Refresh makes it show the claimed stage as being
    /// opened. Another gift during an opening replaces the first and starts the time again from
    /// zero. The help card is hidden because it lies over the candy jar.
    /// </summary>
    private void Reward(int gift)
    {
        displayedStage = gift;
        rewardTime = 0;
        helpCard.Active = false;
        BrenmarSweetFestival.PlaySound(festival.Model!.AllClaimed ? "Complete" : "Claim");
        Refresh();
    }

    private void ToggleHelp() => helpCard.Active = !helpCard.Active;

    private Image CreateHelpCard()
    {
        // Starts hidden. The back key gets the same toggle as the OK button, so either one puts
        // the card away.
        var card = new Image("Help Card", Skin.InnerPanel.SpriteName) { Size = (592, 410), BlocksTouches = true, Active = false, BackKeyAction = ToggleHelp };
        return card.WithOffsetFromTopCentre(0, 295).WithChildren(
            UiFactory.CreateWrappedLabel(Texts.Get("rules"), TextStyles.ListRowTitle, 552, 280, "Rules").WithOffsetFromTopCentre(0, 158),
            new Button("OK", Skin.GreenButton, Texts.Get("ok")) { Size = (250, 80), OnClicked = { ToggleHelp } }.WithOffsetFromTopCentre(0, 342));
    }

    private sealed class WindowUpdater(FestivalWindow window, LevelMapUi levelMapUi) : Component, IUpdate
    {
        public void Update()
        {
            // Closes the window as soon as something other than the bare map is shown. Advance
            // still runs once more in that frame.
            if (!levelMapUi.IsMapShownWithoutMenu) window.Close();
            window.Advance(World.Current.Clock.RealDeltaTime);
        }

        /// <summary>
        /// Refresh follows the subscriptions, so the window starts from the current state and needs
        /// no signal to fill its labels.
        /// </summary>
        protected override void OnEnabled()
        {
            window.festival.Changed.Add(window.Refresh);
            window.festival.RewardGranted.Add(window.Reward);
            window.Refresh();
        }

        /// <summary>
        /// Mirrors OnEnabled. Without it the festival would keep calling into a window that is
        /// closed, and enabling again would subscribe twice.
        /// </summary>
        protected override void OnDisabled()
        {
            window.festival.Changed.Remove(window.Refresh);
            window.festival.RewardGranted.Remove(window.Reward);
        }

        protected override void OnDestroyed() => World.Current.Assets.UnloadSpriteSheets("festival");
    }
}
