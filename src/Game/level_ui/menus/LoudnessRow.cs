namespace Tarnvik.LevelUi;

/// <summary>A line of the settings: how loud something is, and a switch for silence.</summary>
internal sealed class LoudnessRow : Image
{
    private const float RowHeight = 100;

    public LoudnessRow(string name, string text, Look look, string on, string off, Loudness loudness) : base(name, Skin.Row.Picture)
    {
        Size = (Auto, RowHeight);
        var slider = new Slider("volume", Skin.Slider) { Anchor = Anchor.Left, Offset = (150, -5), Size = (166, 56) };
        var power = Skin.Switch("switch");
        power.Anchor = Anchor.Left;
        power.Offset = (14, -4);
        var icon = new Image("icon", on) { Size = (52, 52), Offset = (0, -3) };
        var button = new Button(name, look)
        {
            Anchor = Anchor.Right, Offset = (-16, -3), Size = (78, 81), Click = { power.Press }, Children = [icon],
        };
        Add(button);
        Add(new Label(text, Type.Name) { Anchor = Anchor.Right, Offset = (-112, -5) });
        Add(slider);
        Add(power);
        Add(new Follow(loudness, slider, power, icon, World.Current.Assets.Sprite(on), World.Current.Assets.Sprite(off)));
    }

    private sealed class Follow(Loudness loudness, Slider slider, Toggle power, Image icon, Sprite on, Sprite off) : Component
    {
        private bool following;

        protected override void OnCreated()
        {
            slider.Changed.Add(value => Change(() => loudness.Volume = value));
            power.Changed.Add(value => Change(() =>
            {
                loudness.IsOn = value;
                World.Current.Sound.Play("toggle", 0.7f);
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
            icon.Sprite = loudness.IsOn ? on : off;
            following = false;
        }
    }
}
