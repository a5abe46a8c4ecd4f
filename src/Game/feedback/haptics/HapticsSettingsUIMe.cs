namespace Tarnvik.Feedback;

/// <summary>Connects a settings panel with the vibrations.</summary>
public sealed class HapticsSettingsUIMe : Component
{
    /// <summary>What is shown while vibrations are on.</summary>
    public required SceneObject hapticsOnMe { get; init; }

    public required SceneObject hapticsOffMe { get; init; }

    /// <summary>Only of use to somebody who holds a controller.</summary>
    public required SceneObject TestButtons { get; init; }

    protected override void OnEnabled() => RefreshVisualMe();

    public void RefreshVisualMe()
    {
        var on = HapticsManagerMe.EnsureInstance().IsEnabled;
        hapticsOnMe.Active = on;
        hapticsOffMe.Active = !on;
        TestButtons.Active = on && World.Current.Platform.CanRumble;
    }

    public void ToggleHapticsMe() => SetHapticsMe(!HapticsManagerMe.EnsureInstance().IsEnabled);

    /// <summary>A soft tap confirms that they are on.</summary>
    public void SetHapticsMe(bool on)
    {
        var manager = HapticsManagerMe.EnsureInstance();
        manager.SetEnabled(on);
        RefreshVisualMe();
        if (on) manager.Play(HapticIdMe.SoftTap);
    }

    /// <param name="name">Of a vibration that can be tried.</param>
    public void Test_virationMe(string name)
    {
        if (name is "SoftTap" or "Match" or "Combo" or "BigWin" or "Fail") HapticsManagerMe.EnsureInstance().Play(Enum.Parse<HapticIdMe>(name));
    }
}
