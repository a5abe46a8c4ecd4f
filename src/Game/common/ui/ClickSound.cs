namespace Tarnvik.Common;

/// <summary>Every button of the scene clicks, and its windows are heard as they come and go.</summary>
public sealed class ClickSound : Component, ILateUpdate
{
    private const double Together = 0.2;

    /// <summary>A button was pressed. Its click waits for its actions: one of them may have a sound of its own.</summary>
    private static readonly WorldLocal<bool> isDue = new();

    private double turned = double.NegativeInfinity;

    public void LateUpdate()
    {
        if (isDue.Value) Click();
        isDue.Value = false;
    }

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
    public static void Click() => Audio.Play("click");

    /// <summary>Answers a press in the place of the click.</summary>
    public static void Instead(string sound)
    {
        isDue.Value = false;
        Audio.Play(sound);
    }

    private static void Play(Button button) => isDue.Value = true;

    /// <summary>Where one window makes room for another, one of them is enough.</summary>
    private void Play(bool opens)
    {
        var now = World.Current.Clock.RealTime;
        if (now - turned < Together) return;
        turned = now;
        Audio.Play(opens ? "panel_open" : "panel_close");
    }
}
