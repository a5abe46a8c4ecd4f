using Tarnvik.LevelUi;

namespace Tarnvik.Minigames;

/// <summary>The festival's window. It exists only while it is open.</summary>
internal sealed class FestivalWindow : Component, IUpdate
{
    private readonly LevelStage stage;
    private readonly BrenmarSweetFestival festival;
    private readonly FestivalReading reading;
    private readonly CandyJar jar;
    private readonly FestivalGifts gifts;
    private readonly Element dialog;
    private readonly Element help;
    private readonly Label description;
    private readonly Button collect;
    private readonly Label timer = UiKit.Label("Timer", 0, 0, 420, 50, 31, Type.Counter with { Color = new(1, 0.85f, 0.5f) });
    private readonly Label stageTitle = UiKit.Label("Stage Title", 0, -143, 760, 60, 35, Type.Title);
    private readonly Bar bar = new("Progress Well", Skin.PinkBar) { Position = new(0, -308), Size = (764, 66) };
    private readonly Label progressCount = UiKit.Label("Progress Count", 0, -308, 680, 62, 34, Type.Number);
    private readonly Label status = UiKit.Label("Status", 0, -596, 820, 50, 27, Type.Pale);

    private float openTime;
    private int displayedStage;
    private float goalProgress;

    /// <summary>Since a gift was granted; null once it has been shown.</summary>
    private float? rewardTime;

    private FestivalWindow(LevelStage stage, BrenmarSweetFestival festival)
    {
        this.stage = stage;
        this.festival = festival;
        reading = new FestivalReading(festival);
        jar = new CandyJar(festival.Settings);
        gifts = new FestivalGifts(reading);
        description = UiKit.Label("Description", 0, 393, 815, 72, 32, Type.Heading, Words.T("intro"));
        collect = UiKit.Button("Collect", 0, -520, 670, 100, Skin.Green, "", Action);
        help = UiKit.Panel("Help Card", 0, 155, 810, 540, Skin.Inner).With(
            UiKit.Label("Rules", 0, 40, 742, 380, 36, Type.Body, Words.T("rules")),
            UiKit.Button("OK", 0, -180, 280, 84, Skin.Blue, Words.T("ok"), ToggleHelp));
        help.Active = false;
        help.Back = ToggleHelp;
        dialog = UiKit.Panel("Festival Panel", 0, 0, 938, 1338, Skin.Window).With(
        [
            Rays(),
            UiKit.Panel("Title Ribbon", 0, 570, 900, 190, Skin.Ribbon),
            UiKit.Label("Title", 0, 594, 600, 95, 58, Type.PinkTitle, Words.T("title")),
            UiKit.Panel("Timer Well", 0, 499, 470, 62, Skin.Pill).With(timer),
            UiKit.Button("Close", 415, 622, 90, 90, Skin.Close, "", Close),
            UiKit.Button("Help", -415, 622, 90, 90, Skin.RoundBlue, "", ToggleHelp).With(UiKit.Picture("Sign", 0, 3, 58, 58, "question")),
            description,
            jar.Jar,
            stageTitle,
            .. gifts.Elements,
            bar,
            progressCount,
            collect,
            status,
            help,
            jar.Effects,
        ]);
        Words.Direct(dialog);
        if (!Words.IsPersian) bar.Scale = new(-1, 1);
    }

    private Wording Words => reading.Words;

    private bool IsCalm => festival.Settings.reducedMotion;

    public static void Open(LevelStage stage, BrenmarSweetFestival festival)
    {
        var window = new FestivalWindow(stage, festival);
        var canvas = new SideCanvas("Event Window", "festival") { Components = [window] };
        stage.AddScreen(canvas.With(new Cover("Dim", Color.Hex("#1E0A4AB3")), window.dialog), back: window.Close);
        window.Refresh();
        window.Fit();
        Window.Turned.Raise(true);
    }

    public void Close()
    {
        Object.Destroy();
        Window.Turned.Raise(false);
    }

    public void Update()
    {
        if (!stage.IsMapShowing)
        {
            Close();
            return;
        }
        var dt = World.Current.Clock.RealDeltaTime;
        openTime += dt;
        Fit();
        bar.Value += Math.Clamp(goalProgress - bar.Value, -1.7f * dt, 1.7f * dt);
        if (rewardTime is not { } time) return;

        rewardTime = time += dt;
        jar.Open(time);
        if (time <= (IsCalm ? 0.7f : 1.7f)) return;
        rewardTime = null;
        jar.Shut();
        Refresh();
    }

    protected override void OnEnabled()
    {
        festival.Changed.Add(Refresh);
        festival.RewardGranted.Add(Reward);
    }

    protected override void OnDisabled()
    {
        festival.Changed.Remove(Refresh);
        festival.RewardGranted.Remove(Reward);
    }

    private void Fit()
    {
        var opened = IsCalm ? 1 : Eases.OutCubic(MathF.Min(openTime / 0.22f, 1));
        dialog.Scale = new(MathF.Min(1, ((SideCanvas)Object).Fit(980, 1450)) * float.Lerp(0.92f, 1, opened));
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
        description.Active = !giving && !reading.IsOver;
        collect.Interactable = !giving;
        collect.Text = reading.MainButton(displayedStage);
        status.Text = giving ? Words.T("received") : reading.StatusLine;
        timer.Text = reading.WindowTime;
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
        SideGame.PlaySound(festival.Model!.AllClaimed ? "BrenmarSweetFestival/Complete" : "BrenmarSweetFestival/Claim");
        Refresh();
    }

    private void ToggleHelp() => help.Active = !help.Active;

    private static Image Rays()
    {
        var rays = UiKit.Picture("Rays", 0, 110, 800, 800, "shine_rays");
        rays.Color = Color.Hex("#FFE9A099");
        return rays;
    }
}
