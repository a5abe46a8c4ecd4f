/*
 * Fades its object, which must be an Element, in from transparent whenever it is enabled.
 */
namespace Tarnvik.Common;

internal sealed class FadeInAnimation : Component
{
    protected override void OnEnabled()
    {
        var element = (Element)Object;
        element.Alpha = 0;
        element.Animate(0.25f, progress => element.Alpha = progress);
    }
}
