namespace Tarnvik.MainPage;

/// <summary>Keeps touches and keys away while the game waits for its server. Whoever waits only a moment sees nothing of it.</summary>
public sealed class WaitPanel : Canvas
{
    private const float DelaySeconds = 0.25f, FadeSeconds = 0.2f;

    public WaitPanel() : base("Panel_waite", Layers.Windows, 20)
    {
        Active = false;
        Back = Element.BlockBack;
        Add(new Cover("ground", Palette.Night.WithAlpha(0.45f)));
        Add(new Spinner { Scale = new Vector2(1.4f) });
        Add(new Label("کمی صبر کن…", TextStyles.Heading) { Offset = (0, 100) });
    }

    /// <summary>The waiting begins or ends.</summary>
    public void SetWaiting(bool begins)
    {
        Active = begins;
        this.StopMotion();
        Alpha = 0;
        if (Active) this.Animate(FadeSeconds, share => Alpha = share).WithDelay(DelaySeconds).InRealTime();
    }
}
