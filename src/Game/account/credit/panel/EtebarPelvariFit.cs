namespace Tarnvik.Account;

/// <summary>Keeps a stage as large as fits into its own element. The canvas has taken the safe area off already.</summary>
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
