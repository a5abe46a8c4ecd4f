namespace Tarnvik.Feedback;

/// <summary>Handles the vibration switch and the buttons for test vibrations in the settings.</summary>
public sealed class HapticsSettingsUIMe : Component
{
    /// <summary>The part of the switch that is visible while vibrations are on.</summary>
    public required SceneObject hapticsOnMe { get; init; }

    public required SceneObject hapticsOffMe { get; init; }

    /// <summary>Buttons that play a test vibration. Hidden if vibrations are off, or if no connected game controller can vibrate.</summary>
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

    public void SetHapticsMe(bool isOn)
    {
        var manager = HapticsManagerMe.EnsureInstance();
        manager.SetEnabled(isOn);
        RefreshVisualMe();
        if (isOn) manager.Play(HapticIdMe.SoftTap);
    }

    /// <param name="vibrationName">A vibration that has a test button in the settings. Others are ignored.</param>
    public void Test_virationMe(string vibrationName)
    {
        if (vibrationName is "SoftTap" or "Match" or "Combo" or "BigWin" or "Fail")
            HapticsManagerMe.EnsureInstance().Play(Enum.Parse<HapticIdMe>(vibrationName));
    }
}
