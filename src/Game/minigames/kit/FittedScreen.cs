namespace Tarnvik.Minigames;

/// <summary>A screen over the map whose content has a fixed layout and is as large as fits. Its sheets leave the memory with it.</summary>
public abstract class FittedScreen : Element
{
    private readonly Point room;

    /// <param name="room">What must be in the window, in the units of the content.</param>
    protected FittedScreen(string name, Point room, params string[] sheets) : base(name)
    {
        this.room = room;
        Anchor = Anchor.Stretch;
        Add(new Upkeep(this, sheets));
    }

    protected abstract Element Content { get; }

    /// <summary>In every frame in which the screen is shown.</summary>
    protected abstract void Advance(float seconds);

    private sealed class Upkeep(FittedScreen screen, string[] sheets) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            screen.Content.Scale = new Vector2(MathF.Min(screen.Width / screen.room.X, screen.Height / screen.room.Y));
            screen.Advance(World.Current.Clock.RealDeltaTime);
        }

        protected override void OnDestroyed() => World.Current.Assets.Drop(sheets);
    }
}
