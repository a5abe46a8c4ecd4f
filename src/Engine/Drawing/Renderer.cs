namespace Tarnvik.Engine;

/// <summary>
/// Something that is drawn in the world. One rule sorts everything: layer, then order, then age,
/// so that equal orders never flicker.
/// </summary>
public abstract class Renderer : Component
{
    /// <summary>0 is the ordinary layer; games name theirs. Higher ones are in front.</summary>
    public int Layer { get; set; }

    /// <summary>From -32768 to 32767; higher is in front.</summary>
    public int Order { get; set; }
}
