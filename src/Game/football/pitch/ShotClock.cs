namespace Tarnvik.Football;

/// <summary>The seven seconds that the player has for choosing a place.</summary>
internal sealed class ShotClock : Element
{
    private const float TotalSeconds = 7, WarningSeconds = 2;

    private readonly ProgressBar bar = new ProgressBar("bar", Skin.GoldBar) { Size = (480, 48) }.At(384, 1214);
    private readonly Label secondsLabel = FootballUi.TextLine("", TextStyles.Body with { Size = 44 }, 60, "txt_shoot_time").FromTop(0, 62);
    private readonly Image dial;
    private float secondsLeft = TotalSeconds;

    public ShotClock() : base("bg_progress")
    {
        Size = (720, 1280);
        Active = false;
        dial = UiParts.Icon("time_medallion", 116).At(640, 1204).With(secondsLabel);
        this.With(bar, dial);
    }

    /// <summary>Seconds that have run.</summary>
    public float ElapsedSeconds => TotalSeconds - secondsLeft;

    public bool etmame_time_shoot => secondsLeft <= 0;

    public void Reset()
    {
        secondsLeft = TotalSeconds;
        Advance(0);
    }

    public void Advance(float seconds)
    {
        var before = MathF.Ceiling(secondsLeft);
        secondsLeft = MathF.Max(0, secondsLeft - seconds);
        bar.Value = secondsLeft / TotalSeconds;
        var whole = MathF.Ceiling(secondsLeft);
        if (whole == before && seconds > 0) return;
        secondsLabel.Text = $"{whole}";
        secondsLabel.Color = whole <= WarningSeconds ? Color.Hex("#E0184A") : null;
        if (whole > WarningSeconds) return;
        dial.Pulse(0.2f, 0.25f);
        Audio.Play("tab");
    }
}
