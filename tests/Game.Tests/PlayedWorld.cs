namespace Tarnvik.Game.Tests;

/// <summary>What tests ask of any world that the game is played in.</summary>
public abstract class PlayedWorld(WorldSetup setup) : IDisposable
{
    public World World { get; } = new(setup);

    public IEnumerable<string> Errors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);

    public void Do(Action action) => World.Do(action);

    public T Do<T>(Func<T> action) => World.Do(action);

    public virtual void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }
}
