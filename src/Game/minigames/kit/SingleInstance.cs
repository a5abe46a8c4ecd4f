namespace Tarnvik.Minigames;

/// <summary>Two controllers of one game would count and pay everything twice: the second is switched off.</summary>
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
