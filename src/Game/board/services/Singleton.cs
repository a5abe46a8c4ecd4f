namespace Tarnvik.Board;

/// <summary>The one component of its type in the scene; made when there is none yet.</summary>
public static class Singleton<T> where T : Component, new()
{
    private static readonly PerWorldValue<T?> current = new();

    public static T Instance
    {
        get
        {
            if (current.Value is { IsDestroyed: false } cached) return cached;
            var existing = World.Current.Scenes.GetAllComponents<T>().FirstOrDefault(static component => component.Exists());
            if (existing == null)
            {
                existing = new T();
                World.Current.Scenes.Add(new SceneObject($"{typeof(T).Name} (Singleton)") { Components = [existing] });
            }
            return current.Value = existing;
        }
    }
}
