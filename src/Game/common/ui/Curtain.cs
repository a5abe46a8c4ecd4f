namespace Tarnvik.Common;

/// <summary>Covers the change from one scene or view to the next: it rises over what is new, and falls before a scene is left.</summary>
internal sealed class Curtain : Component
{
    public const float Seconds = 0.18f;

    /// <summary>So long it stays down: a new scene may go straight on from its map into a level.</summary>
    private const float Settling = 0.04f;

    /// <summary>While it shows, no touch and no key gets past it.</summary>
    public static Canvas Build() => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = static () => { }, Children = [new Cover("cloth", Color.Hex("#2A0F5E"))], Components = [new Curtain()],
    };

    protected override void OnCreated() => Rise((Canvas)Object);

    public static void Rise(Canvas curtain)
    {
        curtain.Alpha = 1;
        Move(curtain, 0).After(Settling);
    }

    /// <summary>Lets it fall, also while it is still rising.</summary>
    public static void Drop(Canvas curtain)
    {
        if (!curtain.Active) curtain.Alpha = 0;
        Move(curtain, 1);
    }

    private static Tween Move(Canvas curtain, float to)
    {
        curtain.Active = true;
        return curtain.FadeTo(to, Seconds).Then(() => curtain.Active = to > 0);
    }
}
