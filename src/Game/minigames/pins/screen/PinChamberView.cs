/*
 * Puts a chamber's picture together once and afterwards only switches, tints and resizes its
 * parts. PinBoard calls Show with the filling when nothing flows, and ShowDraining with the share
 * that has already left while a flow runs. Both set the depth through SetContentHeight, which
 * keeps the surface strip at the top of the liquid. Show also restores what ShowDraining changed,
 * so it has to come after each flow.
 */
using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>A chamber and what is seen in it.</summary>
public sealed class PinChamberView : Element
{
    /// <summary>
    /// The floor is where the glass ends: its centre is at -1 and its height 124, which gives -1 -
    /// 62 = -63.
    /// </summary>
    private const float LiquidHeight = 92, SolidHeight = 124, FloorY = -63;

    private readonly PinChamber chamber;
    private readonly Image rim, liquid, surface, symbol;
    private readonly Element seams;
    private readonly Label warning;

    public PinChamberView(int index, PinChamber chamber, int bridges, LocalizedTexts words) : base($"Chamber {index}")
    {
        this.chamber = chamber;
        // Two bridges 220 apart, as in stage 8, need the narrow width: each frame is 4 wider than
        // its chamber, so 216 makes them touch without overlapping.
        var width = !IsBridge ? 190 : bridges == 1 ? 452 : 216;
        // Astride the rim, where it leaves the liquid in sight. A bridge has its pipes there.
        var badgeY = IsBridge ? -44 : 66;
        var signY = IsBridge ? 14 : -10;
        var seam = Color.Hex("#56260E");
        Position = new(chamber.x, chamber.y);
        Size = (width, 150);
        // The fields are assigned while the argument list is evaluated. The surface and the sign
        // get their real place, colour and picture only in the first Show.
        this.With(
            rim = CreateSlicedImage("Chamber Frame", -4, width + 4, 158, "pin_frame", Color.White),
            CreateSlicedImage("Chamber Glass", -1, width - 24, 124, "pin_glass", Color.Hex(IsBridge || chamber.IsSink ? "#3F3A88" : "#B9B4EE")),
            liquid = CreateSlicedImage("Contents", FloorY, width - 24, LiquidHeight, "pin_liquid", Color.White).WithPivot(0.5f, 1),
            surface = Panel("Surface", 0, 0, width - 24, 13, Color.White),
            Panel("Glass Highlight", -width / 2f + 26, 8, 9, 71, Color.White.WithAlpha(0.48f)),
            seams = Rect("Seams", 0, 0, 0, 0).With(
                Panel("Cindral Seam", -width / 5f, -4, 5, 100, seam), Panel("Cindral Seam", width / 5f, -4, 5, 100, seam)),
            Panel("Chamber Badge", 0, badgeY, 164, 56, chamber.IsSink ? Skin.RedButton : Skin.Pill),
            Label("Chamber Label", 0, badgeY + 2, 140, 48, 34, TextStyles.Counter, words.Get(chamber.kind.ToString().ToLowerInvariant())),
            symbol = Picture("Material Symbol", 0, signY, 56, 56, (Sprite?)null),
            warning = Label("Warning", 0, signY - 6, 150, 96, 68, TextStyles.Amount, "!"));
    }

    /// <summary>
    /// ShowDraining leaves this alone, so it keeps the old filling until the next Show.
    /// </summary>
    public Filling ShownFilling { get; private set; }

    private bool IsBridge => chamber.kind == ChamberKind.Bridge;

    /// <summary>
    /// PinBoard colours its drops with this as well, so stream and tank agree. The brown default
    /// serves solid cindral; Empty gets it too, but is hidden.
    /// </summary>
    public static Color ColorOf(Filling filling) =>
        Color.Hex(filling switch { Filling.Milk => "#FFFCEE", Filling.HotCindral => "#F5621A", _ => "#8C4823" });

    public void Show(Filling filling)
    {
        var assets = World.Current.Assets;
        var isSet = filling == Filling.SolidCindral;
        var sign = filling switch
        {
            Filling.Milk => "pin_sign_milk",
            Filling.HotCindral => "pin_sign_hot",
            Filling.SolidCindral => "check_white",
            _ => chamber.kind == ChamberKind.Waste ? "arrow_down" : null,
        };
        ShownFilling = filling;
        // A hidden liquid keeps its depth and still gets a colour, so the steps below need no
        // special case for Empty.
        liquid.Active = surface.Active = filling != Filling.Empty;
        liquid.Color = ColorOf(filling);
        surface.Color = Color.Hex(filling switch { Filling.Milk => "#FFFFFF", Filling.HotCindral => "#FFC23D", _ => "#C4703A" });
        seams.Active = isSet;
        symbol.Sprite = sign == null ? null : assets.Sprite(sign);
        symbol.Alpha = 1;
        warning.Active = chamber.kind == ChamberKind.Danger;
        rim.Sprite = assets.Sprite(IsBridge && isSet ? "pin_frame_set" : "pin_frame");
        // Only a set bridge rises to the full 124. Cindral that hardened in a tank stays at 92,
        // though it shows the seams and the check mark.
        SetContentHeight(IsBridge && isSet ? SolidHeight : LiquidHeight);
    }

    /// <summary>A share of the liquid has run out.</summary>
    public void ShowDraining(float share)
    {
        // The share runs from 0 to 1 and counts from the liquid height, so half a flow leaves a
        // depth of 46. The sign fades faster and is invisible from a share of 1/3.
        SetContentHeight(LiquidHeight * (1 - share));
        symbol.Alpha = MathF.Max(0, 1 - 3 * share);
    }

    private static Image CreateSlicedImage(string name, float y, float width, float height, string picture, Color color) =>
        new(name, picture) { Position = new(0, y), Size = (width, height), Color = color };

    private void SetContentHeight(float depth)
    {
        liquid.Size = (Width - 24, depth);
        // At a depth of 46 the strip is centred at -63 + 40 = -23. Below a depth of 12 it stops at
        // -57, so it rests on the floor while the last liquid goes.
        surface.Position = new(0, FloorY + MathF.Max(depth - 6, 6));
    }
}
