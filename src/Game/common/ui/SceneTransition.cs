namespace Tarnvik.Common;

/// <summary>
/// Covers each change from one scene or view to the next: it falls over what is left, the change is made behind it, and it
/// rises over what is new. Every scene has one.
/// </summary>
public sealed class SceneTransition(bool isDown) : Component
{
    public const float FadeSeconds = 0.18f;

    /// <summary>
    /// So long it stays down: the pictures of what is new are taken up behind it, a few in each frame. And a new scene may go straight on
    /// from its map into a level.
    /// </summary>
    private const float CoveredSeconds = 0.12f;

    private static readonly WorldLocal<SceneTransition?> current = new();

    private bool isCovering;

    /// <summary>Nothing else can be seen.</summary>
    public static bool IsScreenCovered => current.Value.Live()?.Canvas is { Active: true, Alpha: >= 1 };

    private Canvas Canvas => (Canvas)Object;

    /// <summary>While it shows, no touch and no key gets past it.</summary>
    /// <param name="isDown">The scene comes out from behind it.</param>
    public static Canvas Build(bool isDown = true) => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = Element.BlockBack, Children = [new Cover("cloth", Color.Hex("#2A0F5E"))], Components = [new SceneTransition(isDown)],
    };

    /// <summary>
    /// Makes the change as soon as the player can't see it: at once while the curtain is down. Where it already falls for another
    /// change, that one counts.
    /// </summary>
    /// <param name="after">Seconds until then; the curtain may stay down for a while.</param>
    public static void RunWhenCovered(Action change, float after = FadeSeconds)
    {
        if (current.Value.Live() is not { } curtain) change();
        else if (curtain.isCovering) return;
        else if (IsScreenCovered) curtain.ApplyChange(change);
        else curtain.CoverScreen(change, after);
    }

    protected override void OnCreated()
    {
        current.Value = this;
        if (isDown) RevealScreen();
        else Object.Active = false;
    }

    private void CoverScreen(Action change, float after)
    {
        isCovering = true;
        if (!Canvas.Active) Canvas.Alpha = 0;
        Canvas.Active = true;
        Canvas.FadeTo(1, FadeSeconds);
        CallAfter(after, () => ApplyChange(change)).InRealTime();
    }

    /// <summary>Whatever becomes of the change, the player gets the picture back.</summary>
    private void ApplyChange(Action change)
    {
        isCovering = false;
        Canvas.StopMotion();
        Canvas.Alpha = 1;
        try
        {
            change();
        }
        finally
        {
            RevealScreen();
        }
    }

    private void RevealScreen()
    {
        Canvas.Active = true;
        Canvas.Alpha = 1;
        Canvas.FadeTo(0, FadeSeconds).WithDelay(CoveredSeconds).Then(() => Canvas.Active = false);
    }
}
