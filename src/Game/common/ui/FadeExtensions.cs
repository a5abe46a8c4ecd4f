namespace Tarnvik.Common;

/// <summary>Fades elements in or out, for example when a window opens or closes.</summary>
internal static class FadeExtensions
{
    /// <summary>The duration of a fade. It is about as long as a window takes to close.</summary>
    private const float FadeSeconds = 0.16f;

    /// <summary>Fades the element in or out. Call this in every frame. When the element is completely invisible, it is deactivated.</summary>
    public static void FadeAndSetActive(this Element element, bool isVisible)
    {
        if (!element.Active)
        {
            if (!isVisible) return;
            element.Alpha = 0;
            element.Active = true;
        }
        element.FadeWithoutDeactivating(isVisible);
        element.Active = element.Alpha > 0;
    }

    /// <summary>Fades an element that must keep running while it is invisible. Call this in every frame.</summary>
    public static void FadeWithoutDeactivating(this Element element, bool isVisible)
    {
        element.IsTouchable = isVisible;
        // While a scene transition covers the screen, nobody can see the fade, so skip it.
        var step = SceneTransition.IsScreenCovered ? 1 : World.Current.Clock.RealDeltaTime / FadeSeconds;
        element.Alpha = Math.Clamp(element.Alpha + (isVisible ? step : -step), 0, 1);
    }
}
