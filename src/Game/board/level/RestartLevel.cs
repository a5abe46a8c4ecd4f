namespace Tarnvik.Board;

/// <summary>Survives the load of the level scene, to start the level again in the new one.</summary>
public sealed class RestartLevel : Component
{
    private static readonly WorldLocal<RestartLevel?> running = new();

    public static bool IsRunning => running.Value.Exists();

    public static void Begin()
    {
        if (IsRunning) return;
        var scenes = World.Current.Scenes;
        running.Value = scenes.PersistentRoot.Add(new SceneObject("RestartLevel")).Add<RestartLevel>();
        scenes.Load(scenes.ActiveName);
    }

    protected override void OnCreated() => RunCoroutine(StartInNewScene(LevelManager.THIS));

    private IEnumerator StartInNewScene(LevelManager? old)
    {
        while (LevelManager.THIS == old || LevelManager.THIS is not { HasStarted: true }) yield return null;
        LevelManager.THIS.Windows?.StartGame();
        Object.Destroy();
    }
}
