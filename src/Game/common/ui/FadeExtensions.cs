namespace Tarnvik.Common;

/// <summary>What stands around a window fades while that opens, and comes back while it closes.</summary>
internal static class FadeExtensions
{
    /// <summary>A window takes about as long.</summary>
    private const float Seconds = 0.16f;

    /// <summary>To be called in every frame. What can't be seen is off.</summary>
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

    /// <summary>The same for what has to go on unseen.</summary>
    public static void FadeKeepingActive(this Element part, bool isWanted)
    {
        part.Touchable = isWanted;
        // Nobody sees what changes behind the curtain.
        var step = SceneTransition.IsScreenCovered ? 1 : World.Current.Clock.RealDeltaTime / Seconds;
        part.Alpha = Math.Clamp(part.Alpha + (isWanted ? step : -step), 0, 1);
    }
}
