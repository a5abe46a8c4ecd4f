namespace Tarnvik.Minigames;

/// <summary>Makes sure that only one component of a type is active. Each further component is disabled when it is registered.</summary>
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
        // Disable the second copy of a minigame. Each copy keeps its own state, so two copies could overwrite each other's saved progress.
        Log.Error(duplicateError);
        element.Enabled = false;
    }
}
