namespace Tarnvik.Minigames;

/// <summary>A screen whose content has a fixed layout and is as large as fits into the window.</summary>
public abstract class FittedScreen : SideCanvas
{
    /// <param name="room">What must be in the window, in the units of the content.</param>
    protected FittedScreen(string name, Point room, params string[] sheets) : base(name, sheets) => Add(new Upkeep(this, room));

    protected abstract Element Content { get; }

    /// <summary>In every frame in which the screen is shown.</summary>
    protected abstract void Advance(float seconds);

    private sealed class Upkeep(FittedScreen screen, Point room) : Component, ILateUpdate
    {
        public void LateUpdate()
        {
            screen.Content.Scale = new(screen.Fit(room.X, room.Y));
            screen.Advance(World.Current.Clock.RealDeltaTime);
        }
    }
}
