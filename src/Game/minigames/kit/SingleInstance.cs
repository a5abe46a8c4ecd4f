namespace Tarnvik.Minigames;

/// <summary>Allows only one active component of a type, because a second one would pay every reward twice.</summary>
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
        Log.Error(duplicateError);
        element.Enabled = false;
    }
}
