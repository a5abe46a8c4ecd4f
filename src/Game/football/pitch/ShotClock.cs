namespace Tarnvik.Football;

/// <summary>The seven seconds that the player has for choosing a place.</summary>
internal sealed class ShotClock : Element
{
    private const float Seconds = 7, Hurry = 2;

    private readonly Bar bar = new Bar("bar", Skin.GoldBar) { Size = (480, 48) }.At(384, 1214);
    private readonly Label digit = Props.Line("", Type.Body with { Size = 44 }, 60, "txt_shoot_time").FromTop(0, 62);
    private readonly Image dial;
    private float left = Seconds;

    public ShotClock() : base("bg_progress")
    {
        Size = (720, 1280);
        Active = false;
        dial = Parts.Icon("time_medallion", 116).At(640, 1204).With(digit);
        this.With(bar, dial);
    }

    /// <summary>Seconds that have run.</summary>
    public float Taken => Seconds - left;

    public bool etmame_time_shoot => left <= 0;

    public void Wind()
    {
        left = Seconds;
        Run(0);
    }

    public void Run(float seconds)
    {
        var before = MathF.Ceiling(left);
        left = MathF.Max(0, left - seconds);
        bar.Value = left / Seconds;
        var whole = MathF.Ceiling(left);
        if (whole == before && seconds > 0) return;
        digit.Text = $"{whole}";
        digit.Color = whole <= Hurry ? Color.Hex("#E0184A") : null;
        if (whole > Hurry) return;
        dial.Pulse(0.2f, 0.25f);
        Audio.Play("tab");
    }
}
