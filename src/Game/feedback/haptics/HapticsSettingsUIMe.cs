namespace Tarnvik.Feedback;

/// <summary>Turns vibrations on and off when the player presses their switch in the settings, and updates the switch.</summary>
public sealed class HapticsSettingsUIMe : Component
{
    /// <summary>The switch as it looks while vibrations are turned on. Hidden while they are turned off.</summary>
    public required SceneObject hapticsOnMe { get; init; }

    public required SceneObject hapticsOffMe { get; init; }

    /// <summary>Buttons that play a vibration as a test. They are hidden if no game controller is connected that can vibrate.</summary>
    public required SceneObject VibrationTestButtons { get; init; }

    protected override void OnEnabled() => RefreshVisualMe();

    public void RefreshVisualMe()
    {
        var isOn = HapticsManagerMe.EnsureInstance().IsEnabled;
        hapticsOnMe.Active = isOn;
        hapticsOffMe.Active = !isOn;
        VibrationTestButtons.Active = isOn && World.Current.Platform.CanVibrateGamepad;
    }

    public void ToggleHapticsMe() => SetHapticsMe(!HapticsManagerMe.EnsureInstance().IsEnabled);

    /// <summary>Turns vibrations on or off. A soft vibration confirms that they are on.</summary>
    public void SetHapticsMe(bool isOn)
    {
        var manager = HapticsManagerMe.EnsureInstance();
        manager.SetEnabled(isOn);
        RefreshVisualMe();
        if (isOn) manager.Play(HapticIdMe.SoftTap);
    }

    /// <param name="vibrationName">The vibration to play as a test. Only the five vibrations that have a button in the settings are played.</param>
    public void Test_virationMe(string vibrationName)
    {
        if (vibrationName is "SoftTap" or "Match" or "Combo" or "BigWin" or "Fail")
            HapticsManagerMe.EnsureInstance().Play(Enum.Parse<HapticIdMe>(vibrationName));
    }
}
