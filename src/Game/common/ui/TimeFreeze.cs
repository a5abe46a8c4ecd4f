namespace Tarnvik.Common;

/// <summary>Slows game time down to almost nothing while its object is active.</summary>
internal class TimeFreeze(string reason, float timeFactor = 0.001f) : Component
{
    protected override void OnEnabled() => World.Current.Clock.SetTimeScaleFactor(reason, timeFactor);

    protected override void OnDisabled() => World.Current.Clock.SetTimeScaleFactor(reason, 1);
}
