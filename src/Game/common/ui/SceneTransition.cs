namespace Tarnvik.Common;

/// <summary>
/// Hides the change from one scene or view to the next: fades the screen to a plain colour, makes the change and fades back in.
/// Every scene has one.
/// </summary>
public sealed class SceneTransition(bool isDown) : Component
{
    public const float FadeSeconds = 0.18f;

    /// <summary>
    /// How long the screen stays covered after the change. Meanwhile, new images are loaded, a few per frame. A level scene may
    /// also switch from its map to a level during this time.
    /// </summary>
    private const float CoveredSeconds = 0.12f;

    private static readonly WorldLocal<SceneTransition?> current = new();

    private bool isCovering;

    public static bool IsScreenCovered => current.Value.Live()?.Canvas is { Active: true, Alpha: >= 1 };

    private Canvas Canvas => (Canvas)Object;

    /// <summary>Creates the canvas that covers the screen. While it is visible, it blocks all touches and keys.</summary>
    /// <param name="isDown">True if the scene starts covered and then fades in.</param>
    public static Canvas Build(bool isDown = true) => new("Panel_relodScene", Layers.Windows, 100)
    {
        Back = Element.BlockBack, Children = [new Cover("cloth", Color.Hex("#2A0F5E"))], Components = [new SceneTransition(isDown)],
    };

    /// <summary>
    /// Runs the change when the player can't see it: at once if the screen is already covered, otherwise after covering it.
    /// If another change is about to run, this one is ignored.
    /// </summary>
    /// <param name="after">Seconds until the change. If this is longer than the fade, the screen stays covered for the rest.</param>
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

    /// <summary>Uncovers the screen even if the change fails.</summary>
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
