namespace Tarnvik.Common;

/// <summary>Hangs or floats in a light wind.</summary>
/// <param name="lift">How far it rises and sinks.</param>
/// <param name="phase">Another for each neighbour, so that no two keep time.</param>
internal sealed class SwayAnimation(float degrees, float lift, float phase) : Component, IUpdate
{
    public void Update()
    {
        var time = (float)World.Current.Clock.RealTime + phase;
        Object.Rotation = degrees * MathF.Sin(time * 1.3f);
        Object.Position = new Vector2(0, lift * MathF.Sin(time * 0.6f));
    }
}
