namespace Tarnvik.Common;

/// <summary>
/// Covers each change from one scene or view to the next: it falls over what is left, the change is made behind it, and it
/// rises over what is new. Every scene has one.
/// </summary>
public sealed class Curtain(bool isDown) : Component
{
    public const float Seconds = 0.18f;

    /// <summary>
    /// So long it stays down: the pictures of what is new are taken up behind it, a few in each frame. And a new scene may go straight on
    /// from its map into a level.
    /// </summary>
    private const float Settling = 0.12f;

    private static readonly WorldLocal<Curtain?> current = new();

    private bool isFalling;

    /// <summary>Nothing else can be seen.</summary>
    public static bool IsDown => current.Value.Live()?.Canvas is { Active: true, Alpha: >= 1 };

    private Canvas Canvas => (Canvas)Object;

    /// <summary>While it shows, no touch and no key gets past it.</summary>
    /// <param name="isDown">The scene comes out from behind it.</param>
    public static Canvas Build(bool isDown = true) => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = Element.Stay, Children = [new Cover("cloth", Color.Hex("#2A0F5E"))], Components = [new Curtain(isDown)],
    };

    /// <summary>
    /// Makes the change as soon as the player can't see it: at once while the curtain is down. Where it already falls for another
    /// change, that one counts.
    /// </summary>
    /// <param name="after">Seconds until then; the curtain may stay down for a while.</param>
    public static void Behind(Action change, float after = Seconds)
    {
        if (current.Value.Live() is not { } curtain) change();
        else if (curtain.isFalling) return;
        else if (IsDown) curtain.Make(change);
        else curtain.Fall(change, after);
    }

    protected override void OnCreated()
    {
        current.Value = this;
        if (isDown) Rise();
        else Object.Active = false;
    }

    private void Fall(Action change, float after)
    {
        isFalling = true;
        if (!Canvas.Active) Canvas.Alpha = 0;
        Canvas.Active = true;
        Canvas.FadeTo(1, Seconds);
        Later(after, () => Make(change)).InRealTime();
    }

    /// <summary>Whatever becomes of the change, the player gets the picture back.</summary>
    private void Make(Action change)
    {
        isFalling = false;
        Canvas.StopMotion();
        Canvas.Alpha = 1;
        try
        {
            change();
        }
        finally
        {
            Rise();
        }
    }

    private void Rise()
    {
        Canvas.Active = true;
        Canvas.Alpha = 1;
        Canvas.FadeTo(0, Seconds).After(Settling).Then(() => Canvas.Active = false);
    }
}
