namespace Tarnvik.MainPage;

/// <summary>
/// Blocks touches and the Escape key while the game waits for the server. The panel becomes visible only after a short delay, so that the player doesn't
/// notice short waits.
/// </summary>
public sealed class ServerWaitPanel : Canvas
{
    private const float AppearanceDelaySeconds = 0.25f, FadeSeconds = 0.2f;

    public ServerWaitPanel() : base("Panel_waite", Layers.Windows, 20)
    {
        Active = false;
        BackKeyAction = Element.IgnoreBackKey;
        Add(new FullScreenCover("ground", Palette.DarkBackdrop.WithAlpha(0.45f)));
        Add(new LoadingSpinner { Scale = new Vector2(1.4f) });
        Add(new Label("کمی صبر کن…", TextStyles.Heading) { Offset = (0, 100) });
    }

    public void SetWaiting(bool isWaiting)
    {
        Active = isWaiting;
        this.CancelTweens();
        Alpha = 0;
        if (Active) this.Animate(FadeSeconds, progress => Alpha = progress).WithDelay(AppearanceDelaySeconds).UseRealTime();
    }
}
