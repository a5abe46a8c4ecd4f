using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A face in its frame.</summary>
internal static class Portrait
{
    private const int Faces = 13;
    private const float Rim = 12 / 128f;

    /// <summary>The server doesn't tell how a player looks, so each code has a face of its own.</summary>
    public static Element Plain(string code) => new("plain")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Image("face", $"avatar_{code.Sum(static letter => letter) % Faces:00}") { Anchor = new((Rim, Rim), (1 - Rim, 1 - Rim)) },
            new Image("ring", "avatar_ring") { Anchor = Anchor.Stretch },
        ],
    };

    public static Element Of(Element face, float side, Action? change = null)
    {
        var portrait = change == null
            ? new Element("portrait")
            : new Button("btn_change_look", "avatar_ring") { Sprite = null, Click = { change } };
        portrait.Size = (side, side);
        portrait.Add(face);
        if (change == null) return portrait;
        portrait.Add(new Image("edit", Skin.RoundBlue.Picture)
        {
            Anchor = Anchor.BottomRight, Size = (48, 50), Children = [new Image("icon", "edit") { Size = (30, 30), Offset = (0, -2) }],
        });
        return portrait;
    }
}

/// <summary>The player's face and name under the counters.</summary>
internal sealed class AvatarButton : Button
{
    private const string CallKey = "zaraban_baraye_moarefi_profile";

    /// <summary>With so many levels won it beats by itself, to make the profile known.</summary>
    private const int CallsAt = 15;

    /// <summary>More of a name would be too small to read on the plate.</summary>
    private const int Letters = 11;

    private readonly motion_zaraban_ba_stop pulse = new() { speed_scale_cube = 0.4f };

    public AvatarButton(Element face, Action open) : base("btn_avatar_profile", "name_plate")
    {
        Sprite = null;
        Size = (228, 100);
        var name = new Label("txt_name", "", Type.Heading with { Size = 28 }) { Offset = (-16, -2), Size = (104, 44), SmallestSize = 12 };
        name.Add(new Following<string>(static () => RegistrationWindow.OwnName, own => name.Text = OthersText.Plain(own, Letters)));
        var portrait = Portrait.Of(face, 100);
        portrait.Offset = (64, 0);
        pulse.ejzeScale = Player.HighestLevel == CallsAt;
        portrait.Add(pulse);
        Add(new Image("plate", "name_plate") { Anchor = Anchor.Left, Size = (170, 64), Children = [name] });
        Add(portrait);
        Click.Add(open);
    }

    public void Call() => pulse.ejzeScale = true;

    public void StopCalling()
    {
        World.Current.Store.Set(CallKey, 0);
        pulse.ejzeScale = false;
    }
}
