namespace Tarnvik.Board;

/// <summary>Marks a fruit or a cell layer, such as sugar, that counts towards a goal of the level.</summary>
public sealed class TargetComponent : Component, IField
{
    private static readonly PerWorldValue<List<TargetComponent>> enabledComponents = new(() => []);

    /// <summary>The components of all active layers and fruits that count towards a goal, on all boards.</summary>
    public static IReadOnlyList<TargetComponent> EnabledComponents => enabledComponents.Value;

    /// <summary>Increased each time the component is activated, so that a reused object counts as a new one.</summary>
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
