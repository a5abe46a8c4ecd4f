namespace Tarnvik.Engine;

public sealed record PanelStyle(string SpriteName)
{
    public TextStyle TextStyle { get; init; } = new();

    /// <summary>Drawn while the button is disabled. If null, the normal sprite is drawn in greyscale.</summary>
    public string? DisabledSpriteName { get; init; }

    /// <summary>How far the text is moved up from the centre, because the sprite has a thick lower edge.</summary>
    public float TextUpwardOffset { get; init; }

    /// <summary>If true, a button with this style pulses slightly, to attract attention.</summary>
    public bool IsPulsing { get; init; }

    /// <summary>If true, the sprite's borders grow with the height of the panel. If false, they keep their original size.</summary>
    public bool ScalesBordersWithHeight { get; init; }
}
