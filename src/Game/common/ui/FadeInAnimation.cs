namespace Tarnvik.Common;

/// <summary>Comes into view whenever it is shown.</summary>
internal sealed class FadeInAnimation : Component
{
    protected override void OnEnabled()
    {
        var element = (Element)Object;
        element.Alpha = 0;
        element.Animate(0.25f, share => element.Alpha = share);
    }
}
