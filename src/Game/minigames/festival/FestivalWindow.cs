using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>The festival's window. It exists only while it is open.</summary>
internal sealed class FestivalWindow : Window
{
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalReading reading;
    private readonly CandyJar jar;
    private readonly FestivalGifts gifts;
    private readonly Element help;
    private readonly Label description;
    private readonly Button collect;

    /// <summary>Keeps the button's colours while it takes no touches.</summary>
    private readonly Element foot = new("Foot");

    private readonly Label timer = new("Timer", "", Type.Counter with { Size = 30 }) { Offset = (-24, -1), Size = (260, 46), SmallestSize = 15 };
    private readonly Image clock = Parts.Icon("clock", 74).Centred(Anchor.Right, (-30, -3));
    private readonly Image tick = Parts.Icon("tick", "check", 66).Centred(Anchor.Right, (-30, -3));
    private readonly Label stageTitle = new Label("Stage Title", "", Type.Name with { Size = 34 }).FromTop(0, 34);
    private readonly Bar bar = new Bar("Progress Well", Skin.GreenBar) { Size = (510, 52) }.FromTop(-12, 192);
    private readonly Label progressCount = new Label("Progress Count", "", Type.Counter with { Size = 30 }).FromTop(-12, 191);
    private readonly Label status = new Label("Status", "", Type.Pale with { Size = 27 }) { Size = (580, 40), SmallestSize = 18 }.FromTop(0, 928);

    private int displayedStage;
    private float goalProgress;

    /// <summary>Since a gift was granted; null once it has been shown.</summary>
    private float? rewardTime;

    private FestivalWindow(LevelStage stage, BrenmarSweetFestival festival) : base("Event Window", Skin.Window)
    {
        this.festival = festival;
        reading = new FestivalReading(festival);
        jar = new CandyJar(festival.Settings);
        gifts = new FestivalGifts(reading);
        Size = (MenuParts.Width, 1046);
        Offset = (0, -14);
        IsStill = IsCalm;
        description = new Label("Description", Words.T("intro"), Type.Heading) { Size = (580, 46), SmallestSize = 20 }.FromTop(0, 112);
        collect = MenuParts.MainButton("Collect", "", Action);
        collect.Label.Style = collect.Label.Style with { Size = 52 };
        help = Rules();
        var ask = Parts.Round("Help", Skin.RoundBlue, "question", 74, ToggleHelp).Centred(Anchor.TopRight, (-32, 26));
        ask.IsSwitch = true;
        this.With(
            new Element("Light") { Anchor = Anchor.Stretch, Margin = new(20, 20, 20, 20), Clips = true }.With(
                MenuParts.Rays((0, 270), 820, Palette.Gold.WithAlpha(0.4f))),
            Panels.Ribbon(Words.T("title"), width: 480, top: 24),
            MenuParts.CloseButton(Close),
            ask,
            description,
            Parts.Box(Skin.Pill, 350, 62, "Timer Well").FromTop(0, 466).With(timer, clock, tick),
            new Image("Field", Skin.Inner.Picture) { Size = (592, 400) }.FromTop(0, 704).With(
            [
                stageTitle,
                .. gifts.Elements,
                bar,
                progressCount,
                new Image("Sweet", FestivalUiArt.Part("FestivalCandy")) { Size = (84, 68), KeepAspect = true }.FromTop(244, 190),
            ]),
            status,
            foot.With(collect),
            jar.FromTop(0, 292),
            help);
        Words.Direct(this);
        if (!Words.IsPersian) bar.Scale = new(-1, 1);
        Add(new Upkeep(this, stage));
        Add(new Fleeting());
    }

    private Wording Words => reading.Words;

    private bool IsCalm => festival.Settings.reducedMotion;

    public static void Open(LevelStage stage, BrenmarSweetFestival festival)
    {
        var window = new FestivalWindow(stage, festival);
        stage.AddScreen(window, back: window.Close).Add(Audio.MusicWhileActive("music_festival"));
    }

    private void Advance(float dt)
    {
        bar.Value += Math.Clamp(goalProgress - bar.Value, -1.7f * dt, 1.7f * dt);
        if (rewardTime is not { } time) return;

        rewardTime = time += dt;
        jar.Open(time);
        if (time <= (IsCalm ? 0.7f : 1.7f)) return;
        rewardTime = null;
        jar.Shut();
        Refresh();
    }

    private void Refresh()
    {
        var giving = rewardTime != null;
        if (!giving) displayedStage = festival.Model!.NextStage;
        var (done, span) = reading.Progress(displayedStage);
        goalProgress = (float)done / span;
        progressCount.Text = reading.Share(done, span);
        stageTitle.Text = $"{Words.T("stage")}  {reading.Share(displayedStage + 1, FestivalDefinition.Stages)}";
        gifts.Show(displayedStage);
        description.Active = !giving;
        foot.Interactable = !giving;
        collect.Text = reading.MainButton(displayedStage);
        status.Text = giving ? Words.T("received") : reading.StatusLine;
        reading.WriteWindowTime(timer);
        tick.Active = reading.IsComplete;
        clock.Active = !tick.Active;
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
        help.Active = false;
        BrenmarSweetFestival.PlaySound(festival.Model!.AllClaimed ? "Complete" : "Claim");
        Refresh();
    }

    private void ToggleHelp() => help.Active = !help.Active;

    private Image Rules()
    {
        var card = new Image("Help Card", Skin.Inner.Picture) { Size = (592, 410), IsTarget = true, Active = false, Back = ToggleHelp };
        return card.FromTop(0, 295).With(
            Parts.Lines(Words.T("rules"), Type.Name, 552, 280, "Rules").FromTop(0, 158),
            new Button("OK", Skin.Green, Words.T("ok")) { Size = (250, 80), Click = { ToggleHelp } }.FromTop(0, 342));
    }

    private sealed class Upkeep(FestivalWindow window, LevelStage stage) : Component, IUpdate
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

        protected override void OnDestroyed() => World.Current.Assets.Drop("festival");
    }
}
