namespace Tarnvik.Minigames;

/// <summary>
/// The screen of an open game, for the stage. It fills the window in units of 1080 x 1920, following the width and the height
/// half and half; its content has a fixed layout and is as large as fits. Made when the game opens and destroyed when it closes.
/// </summary>
public abstract class FittedScreen : Element
{
    private static readonly Point LaidOutFor = (1080, 1920);

    /// <param name="room">What must be in the window, in the units of the content.</param>
    /// <param name="sheets">Leave the memory with the screen.</param>
    protected FittedScreen(string name, Point room, params string[] sheets) : base(name) => Add(new Upkeep(this, room, sheets));

    protected abstract Element Content { get; }

    /// <summary>The content never grows beyond this scale.</summary>
    protected virtual float Largest => float.MaxValue;

    /// <summary>In every frame in which the screen is shown.</summary>
    protected abstract void Advance(float seconds);

    /// <summary>Puts the content before a land of the levels, which keeps touches from the map, and between the <see cref="Sides"/> of a wide window.</summary>
    protected void Furnish(string land) => this.With(
        new Scenery("Land", land) { IsTarget = true },
        new Sides(),
        Content);

    private void Fit(Point room)
    {
        if (Canvas is not { Factor: > 0, Pixels: var pixels } outer) return;
        var factor = MathF.Sqrt(pixels.X / LaidOutFor.X * pixels.Y / LaidOutFor.Y);
        Scale = new(factor / outer.Factor);
        Size = pixels / factor;
        Content.Scale = new(MathF.Min(Largest, MathF.Min(Width / room.X, Height / room.Y)));
    }

    private sealed class Upkeep(FittedScreen screen, Point room, string[] sheets) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            screen.Fit(room);
            screen.Advance(World.Current.Clock.RealDeltaTime);
        }

        protected override void OnEnabled() => screen.Fit(room);

        protected override void OnDestroyed() => World.Current.Assets.Drop(sheets);
    }
}
