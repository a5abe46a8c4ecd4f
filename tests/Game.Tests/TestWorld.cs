/*
 * Owns one World and gives tests short ways to act in it and to read its state. Searches through
 * the scenes are wrapped in Do, which hands them to the world, while the store and the log are
 * read directly.
 */
namespace Tarnvik.Game.Tests;

/// <summary>What tests ask of any world that the game is played in.</summary>
public abstract class TestWorld(WorldSetup setup) : IDisposable
{
    public World World { get; } = new(setup);

    public Store Store => World.Store;

    public int Coins => Store.Int("coinNumber");

    public IEnumerable<string> Errors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);

    public void Do(Action action) => World.Do(action);

    public T Do<T>(Func<T> action) => World.Do(action);

    public T FindComponent<T>() where T : class => Do(() => World.Scenes.AllComponents<T>().First());

    public bool IsVisible(string name) => Do(() => World.Scenes.AllObjects().Any(one => IsShown(one, name)));

    /// <summary>
    /// Unlike IsVisible, this also finds hidden labels and accepts any ending, even part of a name.
    /// It throws if no label matches.
    /// </summary>
    public string TextOf(string label) =>
        Do(() => World.Scenes.AllObjects().OfType<Label>().First(one => one.ToString().EndsWith(label, StringComparison.Ordinal)).Text);

    public virtual void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <param name="path">Its name, or the end of its path.</param>
    protected static bool IsShown(SceneObject thing, string path) =>
        thing.ActiveInHierarchy && thing.ToString().EndsWith("/" + path, StringComparison.Ordinal);
}
