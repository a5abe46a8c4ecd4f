/*
 * Play only sets a target, and each Update eases the position toward it, moving the near layer
 * further than the far one.
 */
namespace Tarnvik.MainPage;

/// <summary>Shifts the layers of the garden sideways when the tab changes, as a parallax effect.</summary>
public sealed class motion_navarPaiin(BackgroundImage farLayer, BackgroundImage nearLayer) : Component, IUpdate
{
    private static readonly Dictionary<string, float> positionsByShiftName = new()
    {
        ["shop"] = -1, ["option"] = -0.5f, ["mainPage"] = 0, ["guruh"] = 0.5f, ["leadrBord"] = 1,
    };

    private float targetPosition, position;

    public void Play(string shiftName) => targetPosition = positionsByShiftName[shiftName];

    public void Update()
    {
        if (position == targetPosition) return;
        // From 0 to 1, the first steps give 0.12 and 0.2256; snapping within 0.002 lets the
        // equality check end the motion.
        position = MathF.Abs(targetPosition - position) < 0.002f ? targetPosition : float.Lerp(position, targetPosition, 0.12f);
        (farLayer.OffsetX, nearLayer.OffsetX) = (position * 5, position * 12);
    }
}
