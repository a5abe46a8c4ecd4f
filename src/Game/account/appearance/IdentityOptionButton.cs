namespace Tarnvik.Account;

/// <summary>A button with which the player chooses a face, a frame or a background. Shows a preview of this choice.</summary>
internal sealed class IdentityOptionButton : Button
{
    private readonly IdentityView view = new("portrait") { Size = (124, 124), Offset = (0, -3) };
    private readonly Image selection = new("selection", Skin.RoundGreenButton.SpriteName)
    {
        Anchor = Anchor.TopLeft, Offset = (-8, -8), Size = (44, 46), Active = false,
        Children = [new Image("tick", "check_white") { Size = (28, 28), Offset = (0, -2) }],
    };

    public IdentityOptionButton(int value, bool showsCover) : base($"option_{value}", Skin.Card)
    {
        Value = value;
        Add(showsCover ? CreateCoverPreview(value) : view);
        Add(selection);
        // The caption below is only for the option "no frame", which has the value 0. The first cover also has the value 0, so check showsCover too.
        if (value > 0 || showsCover) return;
        view.Size = (94, 94);
        view.Offset = (0, -18);
        Add(new Label("noFrameLabel", "بیقاب", TextStyles.BodyText with { FontSize = 23 }) { Offset = (0, 44) });
    }

    public int Value { get; }

    public void Configure(IdentityLook appearance, bool selected)
    {
        view.SetVisualKey(appearance.key);
        this.ShowSprite((selected ? Skin.HighlightedRow : Skin.Card).SpriteName);
        if (selected && !selection.Active && IsInScene) selection.Pulse(0.3f, 0.25f).UseRealTime();
        selection.Active = selected;
    }

    private static CroppedImage CreateCoverPreview(int cover)
    {
        const int CarpetCover = 3;
        const float VisibleWidthRatio = 0.52f;
        // Show the most interesting half of the cover image. For the picture of a carpet, this is the middle; for all other pictures, the left side.
        return new CroppedImage("cover", IdentityArtCatalog.Cover(cover)!.Name)
        {
            Anchor = Anchor.Stretch, Margin = new(14, 14, 14, 20), CornerRadius = 12,
            VisibleArea = SkiaSharp.SKRect.Create(cover == CarpetCover ? (1 - VisibleWidthRatio) / 2 : 0, 0, VisibleWidthRatio, 1),
        };
    }
}
