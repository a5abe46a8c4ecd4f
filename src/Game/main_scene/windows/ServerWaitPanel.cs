namespace Tarnvik.MainPage;

/// <summary>Keeps touches and keys away while the game waits for its server. Whoever waits only a moment sees nothing of it.</summary>
public sealed class ServerWaitPanel : Canvas
{
    private const float FadeDelaySeconds = 0.25f, FadeSeconds = 0.2f;

    public ServerWaitPanel() : base("Panel_waite", Layers.Windows, 20)
    {
        Active = false;
        BackKeyAction = Element.IgnoreBackKey;
        Add(new FullScreenCover("ground", Palette.DarkBackdrop.WithAlpha(0.45f)));
        Add(new LoadingSpinner { Scale = new Vector2(1.4f) });
        Add(new Label("کمی صبر کن…", TextStyles.Heading) { Offset = (0, 100) });
    }

    /// <summary>The waiting begins or ends.</summary>
    public void SetWaiting(bool isWaiting)
    {
        Active = isWaiting;
        this.CancelTweens();
        Alpha = 0;
        if (Active) this.Animate(FadeSeconds, progress => Alpha = progress).WithDelay(FadeDelaySeconds).UseRealTime();
    }
}
