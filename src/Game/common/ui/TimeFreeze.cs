namespace Tarnvik.Common;

/// <summary>Almost stops game time while its object is active.</summary>
internal class TimeFreeze(string reason, float timeFactor = 0.001f) : Component
{
    protected override void OnEnabled() => World.Current.Clock.SetTimeFactor(reason, timeFactor);

    protected override void OnDisabled() => World.Current.Clock.SetTimeFactor(reason, 1);
}
