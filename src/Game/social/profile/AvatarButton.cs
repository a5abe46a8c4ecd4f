using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>The button with the player's avatar and name on the main page. It opens the player's profile.</summary>
internal sealed class AvatarButton : Button
{
    private const string PulsingStateKey = "zaraban_baraye_moarefi_profile";

    /// <summary>While this is the highest level that the player has won, the button pulses to draw attention to the player's profile.</summary>
    private const int PlayerLevelWhenPulsing = 15;

    /// <summary>Longer names are cut off, because the text would be too small to read.</summary>
    private const int MaxNameLetters = 11;

    private readonly motion_zaraban_ba_stop pulseAnimation = new() { speed_scale_cube = 0.4f };

    public AvatarButton(Element avatarElement, Action onClick) : base("btn_avatar_profile", "name_plate")
    {
        Sprite = null;
        Size = (228, 100);
        // Preload the default cover image of the profile, because most players haven't chosen another one.
        SpriteSheetsToPreload = ["honours", "look_cover_0"];
        var nameLabel = new Label("txt_name", "", TextStyles.Heading with { FontSize = 28 }) { Offset = (-16, -2), Size = (104, 44), MinFontSize = 12 };
        nameLabel.Add(new ValueWatcher<string>(
            static () => Player.Name, playerName => nameLabel.Text = PlayerWrittenTextFormatter.Sanitize(playerName, MaxNameLetters)));
        var portrait = Portrait.Create(avatarElement, 100);
        portrait.Offset = (64, 0);
        pulseAnimation.ejzeScale = Player.HighestLevel == PlayerLevelWhenPulsing;
        portrait.Add(pulseAnimation);
        Add(new Image("plate", "name_plate") { Anchor = Anchor.Left, Size = (170, 64), Children = [nameLabel] });
        Add(portrait);
        OnClicked.Add(onClick);
    }

    public void StartPulsing() => pulseAnimation.ejzeScale = true;

    public void StopPulsing()
    {
        World.Current.Storage.Set(PulsingStateKey, 0);
        pulseAnimation.ejzeScale = false;
    }
}
