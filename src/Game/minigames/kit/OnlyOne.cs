namespace Tarnvik.Minigames;

/// <summary>Two controllers of one game would count and pay everything twice: the second is switched off.</summary>
internal sealed class OnlyOne<T>(string complaint) where T : Component
{
    private readonly WorldLocal<T?> slot = new();

    public T? Current => slot.Value.Live();

    public void Admit(T one)
    {
        if (Current == null)
        {
            slot.Value = one;
            return;
        }
        Log.Error(complaint);
        one.Enabled = false;
    }
}
