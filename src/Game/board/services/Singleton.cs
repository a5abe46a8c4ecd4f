namespace Tarnvik.Board;

/// <summary>Provides the scene's only component of type <typeparamref name="T"/>, and creates it on first use.</summary>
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
