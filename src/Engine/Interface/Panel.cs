namespace Tarnvik.Engine;

/// <summary>A box that stops touches.</summary>
public class Panel : Image
{
    public Panel(string name, Look look) : base(name, look.Picture)
    {
        KeepsHeight = look.KeepsHeight;
        IsTarget = true;
    }
}
