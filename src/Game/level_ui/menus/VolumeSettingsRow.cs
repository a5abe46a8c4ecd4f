/*
 * Lets the player drag a volume and switch it off, with the VolumeSetting as the owner of both
 * values. VolumeBinding subscribes to the two controls when it is created, writes their changes to
 * the setting, and refreshes them from it afterwards.
 */
namespace Tarnvik.LevelUi;

internal sealed class VolumeSettingsRow : SettingsSwitchRow
{
    public VolumeSettingsRow(
        string name, string text, PanelStyle buttonStyle, string onSpriteName, string offSpriteName, VolumeSetting volumeSetting) : base(
            name, text, buttonStyle, onSpriteName, offSpriteName)
    {
        var slider = new Slider("volume", Skin.Slider) { Anchor = Anchor.Left, Offset = (150, -5), Size = (166, 56) };
        Add(slider);
        Add(new VolumeBinding(volumeSetting, slider, ToggleSwitch));
    }

    private sealed class VolumeBinding(VolumeSetting volumeSetting, Slider slider, Toggle toggle) : Component
    {
        private bool isUpdatingControls;

        protected override void OnCreated()
        {
            slider.OnChanged.Add(value => ApplyUserChange(() => volumeSetting.Volume = value));
            toggle.OnChanged.Add(value => ApplyUserChange(() =>
            {
                volumeSetting.IsOn = value;
                Audio.Play("toggle");
            }));
        }

        /// <summary>
        /// The setting may have changed while the row was disabled, so the controls are read
        /// afresh.
        /// </summary>
        protected override void OnEnabled() => UpdateControls();

        private void ApplyUserChange(Action change)
        {
            // Events raised by UpdateControls itself stop here; without this, a refresh could
            // start another change and another refresh.
            if (isUpdatingControls) return;
            change();
            UpdateControls();
        }

        private void UpdateControls()
        {
            isUpdatingControls = true;
            slider.Value = volumeSetting.Volume;
            toggle.IsOn = volumeSetting.IsOn;
            isUpdatingControls = false;
        }
    }
}
