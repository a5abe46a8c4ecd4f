namespace Tarnvik.Board;

/// <summary>Marks a piece or layer on a board that a goal collects.</summary>
public sealed class TargetComponent : Component, IField
{
    private static readonly PerWorldValue<List<TargetComponent>> enabledComponents = new(() => []);

    /// <summary>The marks of all active pieces and layers, on all boards.</summary>
    public static IReadOnlyList<TargetComponent> EnabledComponents => enabledComponents.Value;

    /// <summary>Increased each time the component is activated. If a pooled piece is used again, it therefore counts as a new piece.</summary>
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
