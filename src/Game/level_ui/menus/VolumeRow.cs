/*
 * Adds a slider to a switch row and keeps both in step with a VolumeSetting. ApplyChange writes a
 * control's new value to the setting, then UpdateControls reads volume and switch state back, so
 * the controls show what the setting now holds rather than what was asked for.
 */
namespace Tarnvik.LevelUi;

/// <summary>A line of the settings: how loud something is, and a switch for silence.</summary>
internal sealed class VolumeRow : SwitchRow
{
    public VolumeRow(string name, string text, PanelStyle look, string on, string off, VolumeSetting loudness) : base(name, text, look, on, off)
    {
        var slider = new Slider("volume", Skin.Slider) { Anchor = Anchor.Left, Offset = (150, -5), Size = (166, 56) };
        Add(slider);
        Add(new VolumeBinding(loudness, slider, Switch));
    }

    private sealed class VolumeBinding(VolumeSetting loudness, Slider slider, Toggle power) : Component
    {
        private bool isUpdating;

        protected override void OnCreated()
        {
            slider.Changed.Add(value => ApplyChange(() => loudness.Volume = value));
            power.Changed.Add(value => ApplyChange(() =>
            {
                loudness.IsOn = value;
                Audio.Play("toggle");
            }));
        }

        protected override void OnEnabled() => UpdateControls();

        private void ApplyChange(Action set)
        {
            if (isUpdating) return;
            set();
            UpdateControls();
        }

        private void UpdateControls()
        {
            // Setting Value or IsOn may raise Changed. The flag makes ApplyChange return then, so
            // a refresh neither writes to the setting nor plays the toggle sound.
            isUpdating = true;
            slider.Value = loudness.Volume;
            power.IsOn = loudness.IsOn;
            isUpdating = false;
        }
    }
}
