namespace Tarnvik.Progression;

/// <summary>Shows the parts of a window with rewards one after the other: the chest, its cards, and the button to continue.</summary>
public sealed class ejra_mohtaayeSandugh(SceneObject animSpainSandugh, SceneObject animKartHa, SceneObject btn_edame) : Component
{
    public const float ChestDelaySeconds = 0.7f, ChestOnlySeconds = 0.6f;

    protected override void OnEnabled()
    {
        animSpainSandugh.Active = animKartHa.Active = btn_edame.Active = false;
        RunCoroutine(RevealChestAndCards());
    }

    private IEnumerator RevealChestAndCards()
    {
        yield return Wait.Seconds(ChestDelaySeconds);
        animSpainSandugh.Active = true;
        yield return Wait.Seconds(ChestOnlySeconds);
        animKartHa.Active = true;
        yield return Wait.Seconds(3);
        btn_edame.Active = true;
    }
}
