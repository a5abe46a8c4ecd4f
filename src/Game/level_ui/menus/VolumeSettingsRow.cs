namespace Tarnvik.LevelUi;

/// <summary>A row in the settings with a volume slider and a switch that turns the sound on or off.</summary>
internal sealed class VolumeSettingsRow : SettingsSwitchRow
{
    public VolumeSettingsRow(string name, string text, PanelStyle buttonStyle, string onSpriteName, string offSpriteName, VolumeSetting volumeSetting) : base(name, text, buttonStyle, onSpriteName, offSpriteName)
    {
        var slider = new Slider("volume", Skin.Slider) { Anchor = Anchor.Left, Offset = (150, -5), Size = (166, 56) };
        Add(slider);
        Add(new VolumeBinding(volumeSetting, slider, ToggleSwitch));
    }

    private sealed class VolumeBinding(VolumeSetting volumeSetting, Slider slider, Toggle toggle) : Component
    {
        private bool isUpdating;

        protected override void OnCreated()
        {
            slider.OnChanged.Add(value => ApplyChange(() => volumeSetting.Volume = value));
            toggle.OnChanged.Add(value => ApplyChange(() =>
            {
                volumeSetting.IsOn = value;
                Audio.Play("toggle");
            }));
        }

        protected override void OnEnabled() => UpdateControls();

        private void ApplyChange(Action change)
        {
            if (isUpdating) return;
            change();
            UpdateControls();
        }

        private void UpdateControls()
        {
            isUpdating = true;
            slider.Value = volumeSetting.Volume;
            toggle.IsOn = volumeSetting.IsOn;
            isUpdating = false;
        }
    }
}
