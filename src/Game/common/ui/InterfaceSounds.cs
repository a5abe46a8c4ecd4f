namespace Tarnvik.Common;

/// <summary>Plays the sounds for button clicks and for windows that open or close.</summary>
public sealed class InterfaceSounds : Component, ILateUpdate
{
    private const double MinSecondsBetweenWindowSounds = 0.2;

    /// <summary>True from a click until the button's actions have run. Only then is the click sound played, because an action may replace it.</summary>
    private static readonly PerWorldValue<bool> isClickSoundPending = new();

    private double lastWindowSoundTime = double.NegativeInfinity;

    public void LateUpdate()
    {
        if (isClickSoundPending.Value) PlayClickSound();
        isClickSoundPending.Value = false;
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

    /// <summary>Plays the click sound. Call this for a control that reacts like a button but isn't one. Real buttons do this by themselves.</summary>
    public static void PlayClickSound() => Audio.Play("click");

    /// <summary>Call this in a button's action to replace the usual click sound.</summary>
    public static void PlayInsteadOfClickSound(string soundName)
    {
        isClickSoundPending.Value = false;
        Audio.Play(soundName);
    }

    private static void Play(Button button) => isClickSoundPending.Value = true;

    /// <summary>Plays the sound of a window that opens or closes. If one window replaces another, only the first of the two sounds is played.</summary>
    private void Play(bool isOpening)
    {
        var now = World.Current.Clock.RealTime;
        if (now - lastWindowSoundTime < MinSecondsBetweenWindowSounds) return;
        lastWindowSoundTime = now;
        Audio.Play(isOpening ? "panel_open" : "panel_close");
    }
}
