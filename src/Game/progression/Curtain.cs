namespace Tarnvik.Progression;

/// <summary>Covers the change from one scene to the next: it rises over a new scene and falls again when that is left.</summary>
internal sealed class Curtain : Component
{
    private const float Seconds = 0.18f;

    private bool hasRisen;

    /// <summary>While it shows, no touch and no key gets past it.</summary>
    public static Canvas Build() => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = static () => { }, Children = [new Cover("cloth", Color.Hex("#2A0F5E"))], Components = [new Curtain()],
    };

    protected override void OnEnabled()
    {
        var curtain = (Element)Object;
        var falls = hasRisen;
        hasRisen = true;
        curtain.Alpha = falls ? 0 : 1;
        curtain.Animate(Seconds, share => curtain.Alpha = falls ? share : 1 - share).InRealTime()
            .Then(() => curtain.Active = falls);
    }

    /// <summary>Lets it fall, also while it is still rising.</summary>
    public static void Drop(Canvas curtain)
    {
        curtain.StopMotion();
        curtain.Active = false;
        curtain.Active = true;
    }
}
