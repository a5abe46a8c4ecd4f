namespace Tarnvik.Social;

/// <summary>Creates portraits, which show a player's avatar in a round frame.</summary>
internal static class Portrait
{
    private const int AvatarCount = 13;
    private const float FrameWidthFraction = 12 / 128f;

    /// <summary>
    /// Creates an avatar for another player, because the server doesn't send the avatar that they have chosen. The image depends only on the player's code.
    /// </summary>
    public static Element CreateDefaultAvatar(string playerCode) => new("plain")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Image("face", $"avatar_{playerCode.Sum(static letter => letter) % AvatarCount:00}") { Anchor = new(
                (FrameWidthFraction, FrameWidthFraction), (1 - FrameWidthFraction, 1 - FrameWidthFraction)) },
            new Image("ring", "avatar_ring") { Anchor = Anchor.Stretch },
        ],
    };

    public static Element Create(Element avatar, float size, Action? onClick = null)
    {
        var portrait = onClick == null
            ? new Element("portrait")
            : new Button("btn_change_look", "avatar_ring") { Sprite = null, OnClicked = { onClick } };
        portrait.Size = (size, size);
        portrait.Add(avatar);
        if (onClick == null) return portrait;
        portrait.Add(new Image("edit", Skin.RoundBlueButton.SpriteName)
        {
            Anchor = Anchor.BottomRight, Size = (48, 50), Children = [new Image("icon", "edit") { Size = (30, 30), Offset = (0, -2) }],
        });
        return portrait;
    }
}
