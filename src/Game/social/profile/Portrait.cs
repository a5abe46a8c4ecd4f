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
