namespace Tarnvik.Minigames;

/// <summary>
/// The screen of an open game, for the stage. It fills the window in units of 1080 x 1920, following the width and the height
/// half and half; its content has a fixed layout and is as large as fits. Made when the game opens and destroyed when it closes.
/// </summary>
public abstract class MinigameScreen : Element
{
    private static readonly Point ReferenceSize = (1080, 1920);

    /// <param name="contentSize">What must be in the window, in the units of the content.</param>
    /// <param name="sheets">Leave the memory with the screen.</param>
    protected MinigameScreen(string name, Point contentSize, params string[] sheets) : base(name) => Add(new ScreenUpdater(this, contentSize, sheets));

    protected abstract Element Content { get; }

    /// <summary>The content never grows beyond this scale.</summary>
    protected virtual float MaxContentScale => float.MaxValue;

    /// <summary>In every frame in which the screen is shown.</summary>
    protected abstract void Advance(float seconds);

    /// <summary>Puts the content before a land of the levels, which keeps touches from the map, and between the <see cref="SideBorders"/> of a wide window.</summary>
    protected void AddBackgroundAndContent(string backgroundName) => this.WithChildren(
        new BackgroundImage("Land", backgroundName) { BlocksTouches = true },
        new SideBorders(),
        Content);

    private void FitContent(Point contentSize)
    {
        if (Canvas is not { PixelsPerUnit: > 0, AppWindowPixelSize: var screenPixels } outer) return;
        var scale = MathF.Sqrt(screenPixels.X / ReferenceSize.X * screenPixels.Y / ReferenceSize.Y);
        Scale = new(scale / outer.PixelsPerUnit);
        Size = screenPixels / scale;
        Content.Scale = new(MathF.Min(MaxContentScale, MathF.Min(Width / contentSize.X, Height / contentSize.Y)));
    }

    private sealed class ScreenUpdater(MinigameScreen screen, Point contentSize, string[] sheets) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            screen.FitContent(contentSize);
            screen.Advance(World.Current.Clock.RealDeltaTime);
        }

        protected override void OnEnabled() => screen.FitContent(contentSize);

        protected override void OnDestroyed() => World.Current.Assets.UnloadSpriteSheets(sheets);
    }
}
