namespace Tarnvik.Common;

/// <summary>Almost stops game time while its object is active, for example during a pause or a lesson.</summary>
internal class TimeFreeze(string reason, float timeFactor = 0.001f) : Component
{
    protected override void OnEnabled() => World.Current.Clock.SetTimeScaleFactor(reason, timeFactor);

    protected override void OnDisabled() => World.Current.Clock.SetTimeScaleFactor(reason, 1);
}
