/*
 * Ties a slider and the inherited switch to one Loudness object, which holds the real values. A
 * change of either control goes through Change into that object, and Show then copies volume and
 * switch state back to both controls, as it does whenever the component is enabled.
 */
namespace Tarnvik.LevelUi;

/// <summary>A line of the settings: how loud something is, and a switch for silence.</summary>
internal sealed class LoudnessRow : SwitchRow
{
    public LoudnessRow(string name, string text, Look look, string on, string off, Loudness loudness) : base(name, text, look, on, off)
    {
        var slider = new Slider("volume", Skin.Slider) { Anchor = Anchor.Left, Offset = (150, -5), Size = (166, 56) };
        Add(slider);
        Add(new Follow(loudness, slider, Power));
    }

    private sealed class Follow(Loudness loudness, Slider slider, Toggle power) : Component
    {
        /// <summary>
        /// True while Show sets the controls. Change ignores their events then; otherwise setting
        /// slider.Value could lead to Change and Show again without end.
        /// </summary>
        private bool following;

        protected override void OnCreated()
        {
            slider.Changed.Add(value => Change(() => loudness.Volume = value));
            power.Changed.Add(value => Change(() =>
            {
                loudness.IsOn = value;
                Audio.Play("toggle");
            }));
        }

        protected override void OnEnabled() => Show();

        private void Change(Action set)
        {
            if (following) return;
            set();
            Show();
        }

        private void Show()
        {
            following = true;
            slider.Value = loudness.Volume;
            power.IsOn = loudness.IsOn;
            following = false;
        }
    }
}
