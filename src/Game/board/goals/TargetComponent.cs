namespace Tarnvik.Board;

/// <summary>Marks what stands on a board for a goal.</summary>
public sealed class TargetComponent : Component, IField
{
    private static readonly PerWorldValue<List<TargetComponent>> enabledComponents = new(() => []);

    /// <summary>Those that are switched on, on all boards.</summary>
    public static IReadOnlyList<TargetComponent> EnabledComponents => enabledComponents.Value;

    /// <summary>Raised each time the component is switched on: a pooled object that is used again is a new source.</summary>
    public uint ActivationVersion { get; private set; }

    public FieldBoard? field { get; set; }
    public FieldBoard? GetField() => field;

    protected override void OnEnabled()
    {
        ActivationVersion++;
        enabledComponents.Value.Add(this);
    }

    protected override void OnDisabled() => enabledComponents.Value.Remove(this);
}
