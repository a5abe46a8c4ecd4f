namespace Tarnvik.Minigames;

/// <summary>Two controllers of one game would count and pay everything twice: the second is switched off.</summary>
internal sealed class SingleInstance<T>(string complaint) where T : Component
{
    private readonly WorldLocal<T?> current = new();

    public T? Current => current.Value.Live();

    public void Register(T one)
    {
        if (Current == null)
        {
            current.Value = one;
            return;
        }
        Log.Error(complaint);
        one.Enabled = false;
    }
}
