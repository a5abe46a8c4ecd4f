namespace Tarnvik.Common;

/// <summary>Fades out the elements around a window when it opens, and fades them in when it closes.</summary>
internal static class FadeExtensions
{
    /// <summary>About as long as a window takes to close.</summary>
    private const float Seconds = 0.16f;

    /// <summary>Fades the element in or out. Call this in every frame. An element that can't be seen is deactivated.</summary>
    public static void Show(this Element part, bool isWanted)
    {
        if (!part.Active)
        {
            if (!isWanted) return;
            part.Alpha = 0;
            part.Active = true;
        }
        part.FadeKeepingActive(isWanted);
        part.Active = part.Alpha > 0;
    }

    /// <summary>Fades an element that must keep running while it is invisible. Call this in every frame.</summary>
    public static void FadeKeepingActive(this Element part, bool isWanted)
    {
        part.Touchable = isWanted;
        // While a scene transition covers the screen, nobody can see the fade, so skip it.
        var step = SceneTransition.IsScreenCovered ? 1 : World.Current.Clock.RealDeltaTime / Seconds;
        part.Alpha = Math.Clamp(part.Alpha + (isWanted ? step : -step), 0, 1);
    }
}
