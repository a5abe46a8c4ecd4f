namespace Tarnvik.Minigames;

/// <summary>Keeps one component of a type active. Any further one is disabled as soon as it is registered.</summary>
internal sealed class SingleInstance<T>(string duplicateError) where T : Component
{
    private readonly PerWorldValue<T?> current = new();

    public T? Current => current.Value.NullIfDestroyed();

    public void Register(T element)
    {
        if (Current == null)
        {
            current.Value = element;
            return;
        }
        // A second copy of a minigame would pay every reward twice.
        Log.Error(duplicateError);
        element.Enabled = false;
    }
}
