namespace Tarnvik.Minigames;

/// <summary>Base class for the screens of the minigames. The content has a fixed layout, which is scaled to fit into the app window.</summary>
public abstract class MinigameScreen : Element
{
    private static readonly Point UnscaledScreenSize = (1080, 1920);

    /// <param name="contentSize">The area that must fit into the app window, measured before the content is scaled.</param>
    /// <param name="sheets">The texture sheets that are unloaded when the screen is destroyed.</param>
    protected MinigameScreen(string name, Point contentSize, params string[] sheets) : base(name) => Add(new ScreenUpdater(this, contentSize, sheets));

    protected abstract Element Content { get; }

    protected virtual float MaxContentScale => float.MaxValue;

    /// <summary>Called in every frame in which the screen is shown.</summary>
    protected abstract void Advance(float seconds);

    /// <summary>
    /// Adds the content and a background that blocks touches. In a wide app window, <see cref="SideDecorations"/> fill the space on both sides.
    /// </summary>
    protected void AddBackgroundAndContent(string backgroundName) => this.WithChildren(
        new BackgroundImage("Land", backgroundName) { BlocksTouches = true },
        new SideDecorations(),
        Content);

    private void ScaleContentToWindow(Point contentSize)
    {
        if (Canvas is not { PixelsPerUnit: > 0, AppWindowPixelSize: var screenPixels } outer) return;
        var scale = MathF.Sqrt(screenPixels.X / UnscaledScreenSize.X * screenPixels.Y / UnscaledScreenSize.Y);
        Scale = new(scale / outer.PixelsPerUnit);
        Size = screenPixels / scale;
        Content.Scale = new(MathF.Min(MaxContentScale, MathF.Min(Width / contentSize.X, Height / contentSize.Y)));
    }

    private sealed class ScreenUpdater(MinigameScreen screen, Point contentSize, string[] sheets) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            screen.ScaleContentToWindow(contentSize);
            screen.Advance(World.Current.Clock.RealDeltaTime);
        }

        protected override void OnEnabled() => screen.ScaleContentToWindow(contentSize);

        protected override void OnDestroyed()
        {
            // If the player has started the minigame again, its new screen uses the same sheets. Loading them again would stop the game for a moment.
            if (World.Current.Scenes.GetAllComponents<ScreenUpdater>().Count == 0) World.Current.Assets.UnloadSpriteSheets(sheets);
        }
    }
}
