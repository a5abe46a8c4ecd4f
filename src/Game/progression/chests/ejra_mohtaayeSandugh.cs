namespace Tarnvik.Progression;

/// <summary>Shows a chest, then its cards, and lets the player go on when all have been seen.</summary>
public sealed class ejra_mohtaayeSandugh(SceneObject animSpainSandugh, SceneObject animKartHa, SceneObject btn_edame) : Component
{
    public const float Prelude = 0.7f, ChestAlone = 0.6f;

    protected override void OnEnabled()
    {
        animSpainSandugh.Active = animKartHa.Active = btn_edame.Active = false;
        Run(Reveal());
    }

    private IEnumerator Reveal()
    {
        yield return Wait.Seconds(Prelude);
        animSpainSandugh.Active = true;
        yield return Wait.Seconds(ChestAlone);
        animKartHa.Active = true;
        yield return Wait.Seconds(3);
        btn_edame.Active = true;
    }
}
