namespace Tarnvik.Progression;

/// <summary>Covers the change from one scene or view to the next: it rises over what is new, and falls before a scene is left.</summary>
internal sealed class Curtain : Component
{
    public const float Seconds = 0.18f;

    private static readonly Color cloth = Color.Hex("#2A0F5E");

    /// <summary>While it shows, no touch and no key gets past it.</summary>
    public static Canvas Build() => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = static () => { }, Children = [new Cover("cloth", cloth)], Components = [new Curtain()],
    };

    /// <summary>For another picture in the same scene, which comes out of the dark whenever this is switched on. It keeps no touch.</summary>
    public static Canvas BuildVeil() => new("veil", Layers.Windows, 99)
    {
        Active = false, Touchable = false, Children = [new Cover("cloth", cloth)], Components = [new Lifting()],
    };

    protected override void OnCreated() => Rise((Canvas)Object);

    public static void Rise(Canvas curtain)
    {
        curtain.Alpha = 1;
        Move(curtain, 0);
    }

    /// <summary>Lets it fall, also while it is still rising.</summary>
    public static void Drop(Canvas curtain)
    {
        if (!curtain.Active) curtain.Alpha = 0;
        Move(curtain, 1);
    }

    private static void Move(Canvas curtain, float to)
    {
        var from = curtain.Alpha;
        curtain.StopMotion();
        curtain.Active = true;
        curtain.Animate(Seconds, share => curtain.Alpha = float.Lerp(from, to, share)).InRealTime()
            .Then(() => curtain.Active = to > 0);
    }

    private sealed class Lifting : Component
    {
        protected override void OnEnabled()
        {
            var veil = (Element)Object;
            veil.Alpha = 1;
            veil.Animate(Seconds, share => veil.Alpha = 1 - share).InRealTime().Then(() => veil.Active = false);
        }
    }
}
