namespace Tarnvik.Common;

/// <summary>Every button of the scene clicks, and its windows are heard as they come and go.</summary>
public sealed class ClickSound : Component
{
    private const double Together = 0.2;

    private double turned = double.NegativeInfinity;

    protected override void OnEnabled()
    {
        Button.Clicked.Add(Play);
        Window.Turned.Add(Play);
    }

    protected override void OnDisabled()
    {
        Button.Clicked.Remove(Play);
        Window.Turned.Remove(Play);
    }

    /// <summary>For what answers like a button and is none.</summary>
    public static void Click() => World.Current.Sound.Play("click", 0.7f);

    private static void Play(Button button) => Click();

    /// <summary>Where one window makes room for another, one of them is enough.</summary>
    private void Play(bool opens)
    {
        var now = World.Current.Clock.RealTime;
        if (now - turned < Together) return;
        turned = now;
        World.Current.Sound.Play(opens ? "panel_open" : "panel_close", 0.7f);
    }
}
