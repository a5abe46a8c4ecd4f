using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>The festival's window. It exists only while it is open.</summary>
internal sealed class FestivalWindow : Window
{
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalViewModel viewModel;
    private readonly CandyJar jar;
    private readonly FestivalGiftsPanel giftsPanel;
    private readonly Element helpCard;
    private readonly Label descriptionLabel;
    private readonly Button collectButton;

    /// <summary>Keeps the button's colours while it takes no touches.</summary>
    private readonly Element buttonHolder = new("Foot");

    private readonly Label timerLabel = new("Timer", "", TextStyles.Counter with { Size = 30 }) { Offset = (-24, -1), Size = (260, 46), MinFontSize = 15 };
    private readonly Image clockIcon = UiParts.Icon("clock", 74).Centred(Anchor.Right, (-30, -3));
    private readonly Image checkIcon = UiParts.Icon("tick", "check", 66).Centred(Anchor.Right, (-30, -3));
    private readonly Label stageTitleLabel = new Label("Stage Title", "", TextStyles.Name with { Size = 34 }).FromTop(0, 34);
    private readonly ProgressBar progressBar = new ProgressBar("Progress Well", Skin.GreenBar) { Size = (510, 52) }.FromTop(-12, 192);
    private readonly Label progressLabel = new Label("Progress Count", "", TextStyles.Counter with { Size = 30 }).FromTop(-12, 191);
    private readonly Label statusLabel = new Label("Status", "", TextStyles.Pale with { Size = 27 }) { Size = (580, 40), MinFontSize = 18 }.FromTop(0, 928);

    private int displayedStage;
    private float goalProgress;

    /// <summary>Since a gift was granted; null once it has been shown.</summary>
    private float? rewardTime;

    private FestivalWindow(LevelSceneContext stage, BrenmarSweetFestival festival) : base("Event Window", Skin.WindowPanel)
    {
        this.festival = festival;
        viewModel = new FestivalViewModel(festival);
        jar = new CandyJar(festival.Settings);
        giftsPanel = new FestivalGiftsPanel(viewModel);
        Size = (MenuParts.Width, 1046);
        Offset = (0, -14);
        SkipsAnimation = IsMotionReduced;
        descriptionLabel = new Label("Description", Texts.Get("intro"), TextStyles.Heading) { Size = (580, 46), MinFontSize = 20 }.FromTop(0, 112);
        collectButton = MenuParts.MainButton("Collect", "", Action);
        collectButton.Label.Style = collectButton.Label.Style with { Size = 52 };
        helpCard = CreateHelpCard();
        var ask = UiParts.IconButton("Help", Skin.RoundBlueButton, "question", 74, ToggleHelp).Centred(Anchor.TopRight, (-32, 26));
        ask.IsSwitch = true;
        this.With(
            new Element("Light") { Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), Clips = true }.With(
                MenuParts.Rays((0, 270), 820, Palette.Gold.WithAlpha(0.4f))),
            Panels.Ribbon(Texts.Get("title"), width: 480, top: 24),
            MenuParts.CloseButton(Close),
            ask,
            descriptionLabel,
            UiParts.Box(Skin.Pill, 350, 62, "Timer Well").FromTop(0, 466).With(timerLabel, clockIcon, checkIcon),
            new Image("Field", Skin.InnerPanel.SpriteName) { Size = (592, 400) }.FromTop(0, 704).With(
            [
                stageTitleLabel,
                .. giftsPanel.Elements,
                progressBar,
                progressLabel,
                new Image("Sweet", FestivalUiArt.Part("FestivalCandy")) { Size = (84, 68), KeepAspect = true }.FromTop(244, 190),
            ]),
            statusLabel,
            buttonHolder.With(collectButton),
            jar.FromTop(0, 292),
            helpCard);
        Texts.SetTextDirection(this);
        if (!Texts.IsPersian) progressBar.Scale = new(-1, 1);
        Add(new WindowUpdater(this, stage));
        Add(new DestroyWhenDisabled());
    }

    private LocalizedTexts Texts => viewModel.Texts;

    private bool IsMotionReduced => festival.Settings.reducedMotion;

    public static void Open(LevelSceneContext stage, BrenmarSweetFestival festival)
    {
        var window = new FestivalWindow(stage, festival);
        stage.AddScreen(window, back: window.Close).Add(Audio.MusicWhileActive("music_festival"));
    }

    private void Advance(float dt)
    {
        progressBar.Value += Math.Clamp(goalProgress - progressBar.Value, -1.7f * dt, 1.7f * dt);
        if (rewardTime is not { } time) return;

        rewardTime = time += dt;
        jar.AnimateOpening(time);
        if (time <= (IsMotionReduced ? 0.7f : 1.7f)) return;
        rewardTime = null;
        jar.Close();
        Refresh();
    }

    private void Refresh()
    {
        var giving = rewardTime != null;
        if (!giving) displayedStage = festival.Model!.NextStage;
        var (done, span) = viewModel.StageProgress(displayedStage);
        goalProgress = (float)done / span;
        progressLabel.Text = viewModel.FormatFraction(done, span);
        stageTitleLabel.Text = $"{Texts.Get("stage")}  {viewModel.FormatFraction(displayedStage + 1, FestivalDefinition.StageCount)}";
        giftsPanel.ShowStage(displayedStage);
        descriptionLabel.Active = !giving;
        buttonHolder.Interactable = !giving;
        collectButton.Text = viewModel.MainButtonText(displayedStage);
        statusLabel.Text = giving ? Texts.Get("received") : viewModel.StatusText;
        viewModel.WriteWindowTime(timerLabel);
        checkIcon.Active = viewModel.IsComplete;
        clockIcon.Active = !checkIcon.Active;
    }

    private void Action()
    {
        if (festival.CanClaim(displayedStage)) festival.Claim(displayedStage);
        else Close();
    }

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
        var card = new Image("Help Card", Skin.InnerPanel.SpriteName) { Size = (592, 410), BlocksTouches = true, Active = false, Back = ToggleHelp };
        return card.FromTop(0, 295).With(
            UiParts.WrappedLabel(Texts.Get("rules"), TextStyles.Name, 552, 280, "Rules").FromTop(0, 158),
            new Button("OK", Skin.GreenButton, Texts.Get("ok")) { Size = (250, 80), Clicked = { ToggleHelp } }.FromTop(0, 342));
    }

    private sealed class WindowUpdater(FestivalWindow window, LevelSceneContext stage) : Component, IUpdate
    {
        public void Update()
        {
            if (!stage.IsMapShowing) window.Close();
            window.Advance(World.Current.Clock.RealDeltaTime);
        }

        protected override void OnEnabled()
        {
            window.festival.Changed.Add(window.Refresh);
            window.festival.RewardGranted.Add(window.Reward);
            window.Refresh();
        }

        protected override void OnDisabled()
        {
            window.festival.Changed.Remove(window.Refresh);
            window.festival.RewardGranted.Remove(window.Reward);
        }

        protected override void OnDestroyed() => World.Current.Assets.DropSheets("festival");
    }
}
