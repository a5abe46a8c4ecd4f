namespace Tarnvik.MainPage;

/// <summary>Keeps touches and keys away while the game waits for its server. Whoever waits only a moment sees nothing of it.</summary>
public sealed class WaitPanel : Canvas
{
    private const float Unseen = 0.25f, Fading = 0.2f;

    private int waiting;

    public WaitPanel() : base("Panel_waite", Layers.Windows, 20)
    {
        Active = false;
        Back = static () => { };
        Add(new Cover("ground", Palette.Night.WithAlpha(0.45f)));
        Add(new Spinner { Scale = new Vector2(1.4f) });
        Add(new Label("کمی صبر کن…", Type.Heading) { Offset = (0, 100) });
    }

    /// <summary>One more waits, or one less. It stays until the last has its answer.</summary>
    public void Wait(bool begins)
    {
        waiting = Math.Max(0, waiting + (begins ? 1 : -1));
        if (Active == waiting > 0) return;
        Active = waiting > 0;
        this.StopMotion();
        Alpha = 0;
        if (Active) this.Animate(Fading, share => Alpha = share).After(Unseen).InRealTime();
    }
}
