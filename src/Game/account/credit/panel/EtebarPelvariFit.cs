namespace Tarnvik.Account;

/// <summary>Keeps a stage as large as fits into its own element. The canvas has taken the safe area off already.</summary>
public sealed class EtebarPelvariFit(Element stage) : Component, ILateUpdate
{
    public void LateUpdate() => Fit();

    protected override void OnEnabled() => Fit();

    private void Fit()
    {
        var room = ((Element)Object).Size;
        var scale = new Vector2(MathF.Min(room.X / stage.Width, room.Y / stage.Height));
        if (scale.X > 0 && scale != stage.Scale) stage.Scale = scale;
    }
}
