namespace Tarnvik.Minigames;

/// <summary>
/// The ground of an open game, for the stage's screens. It fills the window in units of 1080 x 1920, following the width and the height
/// half and half, so that what stands on it must see to its own fit. Made when the game opens and destroyed when it closes.
/// </summary>
public class SideCanvas : Element
{
    private static readonly Point LaidOutFor = (1080, 1920);

    /// <param name="sheets">Leave the memory with it.</param>
    public SideCanvas(string name, params string[] sheets) : base(name) => Add(new Upkeep(this, sheets));

    /// <summary>The scale at which something of this size just fits.</summary>
    public float Fit(float width, float height) => MathF.Min(Width / width, Height / height);

    private void Follow()
    {
        if (Canvas is not { Factor: > 0, Pixels: var pixels } outer) return;
        var factor = MathF.Sqrt(pixels.X / LaidOutFor.X * pixels.Y / LaidOutFor.Y);
        Scale = new(factor / outer.Factor);
        Size = pixels / factor;
    }

    private sealed class Upkeep(SideCanvas canvas, string[] sheets) : Component, IUpdate
    {
        public void Update() => canvas.Follow();

        protected override void OnEnabled() => canvas.Follow();

        protected override void OnDestroyed() => World.Current.Assets.Drop(sheets);
    }
}
