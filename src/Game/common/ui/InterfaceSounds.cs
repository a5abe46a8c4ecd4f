namespace Tarnvik.Common;

/// <summary>Every button of the scene clicks, and its windows are heard as they come and go.</summary>
public sealed class InterfaceSounds : Component, ILateUpdate
{
    private const double MinSecondsBetweenWindowSounds = 0.2;

    /// <summary>A button was pressed. Its click waits for its actions: one of them may have a sound of its own.</summary>
    private static readonly WorldLocal<bool> isClickPending = new();

    private double lastWindowSoundTime = double.NegativeInfinity;

    public void LateUpdate()
    {
        if (isClickPending.Value) PlayClick();
        isClickPending.Value = false;
    }

    protected override void OnEnabled()
    {
        Button.AnyClicked.Add(Play);
        Window.AnyOpenedOrClosed.Add(Play);
    }

    protected override void OnDisabled()
    {
        Button.AnyClicked.Remove(Play);
        Window.AnyOpenedOrClosed.Remove(Play);
    }

    /// <summary>For what answers like a button and is none.</summary>
    public static void PlayClick() => Audio.Play("click");

    /// <summary>Answers a press in the place of the click.</summary>
    public static void PlayInsteadOfClick(string sound)
    {
        isClickPending.Value = false;
        Audio.Play(sound);
    }

    private static void Play(Button button) => isClickPending.Value = true;

    /// <summary>Where one window makes room for another, one of them is enough.</summary>
    private void Play(bool opens)
    {
        var now = World.Current.Clock.RealTime;
        if (now - lastWindowSoundTime < MinSecondsBetweenWindowSounds) return;
        lastWindowSoundTime = now;
        Audio.Play(opens ? "panel_open" : "panel_close");
    }
}
