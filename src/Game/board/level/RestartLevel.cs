namespace Tarnvik.Board;

/// <summary>Restarts the level by reloading its scene. This object survives the reload, so that it can start the level in the new scene.</summary>
public sealed class RestartLevel : Component
{
    private static readonly PerWorldValue<RestartLevel?> running = new();

    public static bool IsRestarting => running.Value.Exists();

    public static void Begin()
    {
        if (IsRestarting) return;
        var scenes = World.Current.Scenes;
        running.Value = scenes.PersistentRoot.Add(new SceneObject("RestartLevel")).Add<RestartLevel>();
        scenes.LoadScene(scenes.ActiveSceneName);
    }

    protected override void OnCreated() => RunCoroutine(StartLevelInNewScene(LevelManager.THIS));

    private IEnumerator StartLevelInNewScene(LevelManager? oldManager)
    {
        while (LevelManager.THIS == oldManager || LevelManager.THIS is not { HasStarted: true }) yield return null;
        LevelManager.THIS.LevelWindows?.StartGame();
        Object.Destroy();
    }
}
