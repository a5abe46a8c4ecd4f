namespace Tarnvik.Board;

/// <summary>The one component of its type in the scene; made when there is none yet.</summary>
public static class Singleton<T> where T : Component, new()
{
    private static readonly WorldLocal<T?> current = new();

    public static T Instance
    {
        get
        {
            if (current.Value is { IsDestroyed: false } known) return known;
            var found = World.Current.Scenes.AllComponents<T>().FirstOrDefault(static one => one.Exists());
            if (found == null)
            {
                found = new T();
                World.Current.Scenes.Add(new SceneObject($"{typeof(T).Name} (Singleton)") { Components = [found] });
            }
            return current.Value = found;
        }
    }
}
