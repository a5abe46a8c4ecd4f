namespace Tarnvik.Common;

/// <summary>Swings its object and moves it up and down, as if in a light wind.</summary>
/// <param name="verticalDistance">How far the object moves up and down.</param>
/// <param name="phaseSeconds">A time offset in seconds. Use a different one for each neighbour, so that they don't move in step.</param>
internal sealed class SwayAnimation(float degrees, float verticalDistance, float phaseSeconds) : Component, IUpdate
{
    public void Update()
    {
        var time = (float)World.Current.Clock.RealTime + phaseSeconds;
        Object.Rotation = degrees * MathF.Sin(time * 1.3f);
        Object.Position = new Vector2(0, verticalDistance * MathF.Sin(time * 0.6f));
    }
}
