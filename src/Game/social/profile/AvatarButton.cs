using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The player's face and name under the counters.</summary>
internal sealed class AvatarButton : Button
{
    private const string PulseKey = "zaraban_baraye_moarefi_profile";

    /// <summary>With so many levels won it beats by itself, to make the profile known.</summary>
    private const int PulseLevel = 15;

    /// <summary>More of a name would be too small to read on the plate.</summary>
    private const int MaxNameLetters = 11;

    private readonly motion_zaraban_ba_stop pulse = new() { speed_scale_cube = 0.4f };

    public AvatarButton(Element face, Action open) : base("btn_avatar_profile", "name_plate")
    {
        Sprite = null;
        Size = (228, 100);
        // The cover is that of most players, who have chosen none.
        SheetsToPreload = ["honours", "look_cover_0"];
        var name = new Label("txt_name", "", TextStyles.Heading with { Size = 28 }) { Offset = (-16, -2), Size = (104, 44), MinFontSize = 12 };
        name.Add(new ValueWatcher<string>(static () => Player.Name, own => name.Text = UntrustedText.Sanitize(own, MaxNameLetters)));
        var portrait = Portrait.Create(face, 100);
        portrait.Offset = (64, 0);
        pulse.ejzeScale = Player.HighestLevel == PulseLevel;
        portrait.Add(pulse);
        Add(new Image("plate", "name_plate") { Anchor = Anchor.Left, Size = (170, 64), Children = [name] });
        Add(portrait);
        Clicked.Add(open);
    }

    public void StartPulsing() => pulse.ejzeScale = true;

    public void StopPulsing()
    {
        World.Current.Store.Set(PulseKey, 0);
        pulse.ejzeScale = false;
    }
}
