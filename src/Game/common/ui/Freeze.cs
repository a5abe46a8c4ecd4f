namespace Tarnvik.Common;

/// <summary>All but stops the game's time while its object is shown.</summary>
internal class Freeze(string reason, float factor = 0.001f) : Component
{
    protected override void OnEnabled() => World.Current.Clock.SetFactor(reason, factor);

    protected override void OnDisabled() => World.Current.Clock.SetFactor(reason, 1);
}
