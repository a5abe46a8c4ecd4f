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

/// <summary>Small stars that chase each other while something is on its way.</summary>
public sealed class Spinner : Element
{
    private const int Count = 8;
    private const float Radius = 34;

    private readonly Sprite star = World.Current.Assets.Sprite("star");

    public Spinner() : base("spinner")
    {
        Size = default;
        Add(new Turning { Seconds = 1.4f });
    }

    protected override void Paint(Painter painter)
    {
        for (var i = 0; i < Count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Count);
            var (x, y, half) = (cos * Radius, sin * Radius, 5 + 1.4f * i);
            painter.Sprite(star, new SkiaSharp.SKRect(x - half, y - half, x + half, y + half), Color.White);
        }
    }
}
