namespace Tarnvik.Feedback;

/// <summary>Connects a settings panel with the vibrations.</summary>
public sealed class HapticsSettingsUIMe : Component
{
    /// <summary>What is shown while vibrations are on.</summary>
    public required SceneObject hapticsOnMe { get; init; }

    public required SceneObject hapticsOffMe { get; init; }

    /// <summary>Only of use to somebody who holds a controller.</summary>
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

    /// <summary>A soft tap confirms that they are on.</summary>
    public void SetHapticsMe(bool isOn)
    {
        var manager = HapticsManagerMe.EnsureInstance();
        manager.SetEnabled(isOn);
        RefreshVisualMe();
        if (isOn) manager.Play(HapticIdMe.SoftTap);
    }

    /// <param name="vibrationName">Of a vibration that can be tried.</param>
    public void Test_virationMe(string vibrationName)
    {
        if (vibrationName is "SoftTap" or "Match" or "Combo" or "BigWin" or "Fail") HapticsManagerMe.EnsureInstance().Play(Enum.Parse<HapticIdMe>(vibrationName));
    }
}
