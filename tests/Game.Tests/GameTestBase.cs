namespace Tarnvik.Game.Tests;

/// <summary>Base class for test games and for tests that run a game. Has short methods for what most tests need, such as reading a label.</summary>
public abstract class GameTestBase(WorldOptions options) : IDisposable
{
    public World World { get; } = new(options);

    public KeyValueStorage Storage => World.Storage;

    public int Coins => Storage.GetInt("coinNumber");

    public IEnumerable<string> LoggedErrors => World.Log.Lines.Where(static line => line.Level == LogLevel.Error).Select(static line => line.Text);

    public void RunInWorld(Action action) => World.RunAsCurrentWorld(action);

    public T RunInWorld<T>(Func<T> action) => World.RunAsCurrentWorld(action);

    public T FindComponent<T>() where T : class => RunInWorld(() => World.Scenes.GetAllComponents<T>().First());

    public bool IsVisible(string objectPath) =>
        RunInWorld(() => World.Scenes.GetAllObjects().Any(sceneObject => IsActiveAndMatchesPath(sceneObject, objectPath)));

    public string GetLabelText(string labelPath) =>
        RunInWorld(() => World.Scenes.GetAllObjects().OfType<Label>().First(label => label.ToString().EndsWith(labelPath, StringComparison.Ordinal)).Text);

    public virtual void Dispose()
    {
        World.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <param name="path">The object's name, optionally preceded by the names of its parents, such as "window/button".</param>
    protected static bool IsActiveAndMatchesPath(SceneObject sceneObject, string path) =>
        sceneObject.IsActiveInHierarchy && sceneObject.ToString().EndsWith("/" + path, StringComparison.Ordinal);
}
