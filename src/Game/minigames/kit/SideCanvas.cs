namespace Tarnvik.Minigames;

/// <summary>
/// The canvas of an open game, over the map. It follows the window's width and height half and half, so that what stands on it
/// must see to its own fit. Made when the game opens and destroyed when it closes; its own sheets leave the memory with it.
/// </summary>
public sealed class SideCanvas : Canvas
{
    private static readonly Point LaidOutFor = (1080, 1920);

    public SideCanvas(string name, int order, params string[] sheets) : base(name, Layers.Windows, order)
    {
        Widest = float.MaxValue;
        Follow();
        Add(new Upkeep(this, sheets));
    }

    /// <summary>The scale at which something of this size just fits.</summary>
    public float Fit(float width, float height) => MathF.Min(Width / width, Height / height);

    private void Follow()
    {
        var pixels = Pixels;
        var factor = MathF.Sqrt(pixels.X / LaidOutFor.X * pixels.Y / LaidOutFor.Y);
        if (factor > 0) Reference = pixels / factor;
    }

    private sealed class Upkeep(SideCanvas canvas, string[] sheets) : Component, IUpdate
    {
        public void Update() => canvas.Follow();

        protected override void OnDestroyed() => World.Current.Assets.Drop(sheets);
    }
}
