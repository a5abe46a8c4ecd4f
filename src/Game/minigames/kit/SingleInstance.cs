namespace Tarnvik.Minigames;

/// <summary>Two controllers of one game would count and pay everything twice: the second is switched off.</summary>
internal sealed class SingleInstance<T>(string duplicateError) where T : Component
{
    private readonly PerWorldValue<T?> current = new();

    public T? Current => current.Value.NullIfDestroyed();

    public void Register(T one)
    {
        if (Current == null)
        {
            current.Value = one;
            return;
        }
        Log.Error(duplicateError);
        one.Enabled = false;
    }
}
