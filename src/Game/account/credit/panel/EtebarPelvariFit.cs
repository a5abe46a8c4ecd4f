namespace Tarnvik.Account;

/// <summary>Scales an element to the largest size that fits into its parent. The parent already excludes parts of the screen that a notch covers.</summary>
public sealed class EtebarPelvariFit(Element content) : Component, ILateUpdate
{
    public void LateUpdate() => Fit();

    protected override void OnEnabled() => Fit();

    private void Fit()
    {
        var availableSize = ((Element)Object).Size;
        var scale = new Vector2(MathF.Min(availableSize.X / content.Width, availableSize.Y / content.Height));
        if (scale.X > 0 && scale != content.Scale) content.Scale = scale;
    }
}
