namespace Tarnvik.Social;

/// <summary>A face in its frame.</summary>
internal static class Portrait
{
    private const int FaceCount = 13;
    private const float RimShare = 12 / 128f;

    /// <summary>The server doesn't tell how a player looks, so each code has a face of its own.</summary>
    public static Element DefaultFace(string code) => new("plain")
    {
        Anchor = Anchor.Stretch,
        Children =
        [
            new Image("face", $"avatar_{code.Sum(static letter => letter) % FaceCount:00}") { Anchor = new((RimShare, RimShare), (1 - RimShare, 1 - RimShare)) },
            new Image("ring", "avatar_ring") { Anchor = Anchor.Stretch },
        ],
    };

    public static Element Create(Element face, float side, Action? change = null)
    {
        var portrait = change == null
            ? new Element("portrait")
            : new Button("btn_change_look", "avatar_ring") { Sprite = null, Clicked = { change } };
        portrait.Size = (side, side);
        portrait.Add(face);
        if (change == null) return portrait;
        portrait.Add(new Image("edit", Skin.RoundBlueButton.SpriteName)
        {
            Anchor = Anchor.BottomRight, Size = (48, 50), Children = [new Image("icon", "edit") { Size = (30, 30), Offset = (0, -2) }],
        });
        return portrait;
    }
}
