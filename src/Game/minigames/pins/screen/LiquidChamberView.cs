/*
 * Builds the frame, glass, liquid, badge and symbols of a chamber once, then only switches, tints
 * and resizes them. Show sets the resting look for a filling, and ShowDraining lowers the liquid
 * while a flow leaves the chamber. ShowDraining changes the content height and the symbol's alpha
 * and nothing else, so Show must follow a finished flow to restore both and display the new
 * filling. The board makes the first Show call in its constructor; until then the symbol has no
 * sprite.
 */
using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>Draws a chamber, one of the containers for liquid in the pin minigame.</summary>
public sealed class LiquidChamberView : Element
{
    /// <summary>
    /// FloorY is the lower edge of the glass, which is 124 high and centred at -1: -1 - 62 = -63. A
    /// solid bridge, also 124 high, fills the glass completely.
    /// </summary>
    private const float LiquidHeight = 92, SolidHeight = 124, FloorY = -63;

    private readonly PinChamber chamber;
    private readonly Image rim, liquid, surface, symbol;
    private readonly Element seams;
    private readonly Label warning;

    public LiquidChamberView(int index, PinChamber chamber, int bridgeCount, LocalizedTexts texts) : base($"Chamber {index}")
    {
        this.chamber = chamber;
        // A single bridge spans the gap between the ledges. In stage 8 the two bridges stand at x
        // = -110 and 110, and their frames, 216 + 4 = 220 wide, just meet in the middle.
        var width = !HardensIntoBridge ? 190 : bridgeCount == 1 ? 452 : 216;
        // Show the chamber's name above the liquid. In a bridge chamber, show it at the bottom instead, to leave space for the pipes.
        var badgeY = HardensIntoBridge ? -44 : 66;
        var symbolY = HardensIntoBridge ? 14 : -10;
        var seamColor = Color.FromHex("#56260E");
        Position = new(chamber.x, chamber.y);
        Size = (width, 150);
        this.WithChildren(
            rim = CreateSlicedImage("Chamber Frame", -4, width + 4, 158, "pin_frame", Color.White),
            CreateSlicedImage("Chamber Glass", -1, width - 24, 124, "pin_glass", Color.FromHex(HardensIntoBridge || chamber.IsSink ? "#3F3A88" : "#B9B4EE")),
            liquid = CreateSlicedImage("Contents", FloorY, width - 24, LiquidHeight, "pin_liquid", Color.White).WithPivot(0.5f, 1),
            surface = Panel("Surface", 0, 0, width - 24, 13, Color.White),
            Panel("Glass Highlight", -width / 2f + 26, 8, 9, 71, Color.White.WithAlpha(0.48f)),
            seams = Rect("Seams", 0, 0, 0, 0).WithChildren(
                Panel("Cindral Seam", -width / 5f, -4, 5, 100, seamColor), Panel("Cindral Seam", width / 5f, -4, 5, 100, seamColor)),
            Panel("Chamber Badge", 0, badgeY, 164, 56, chamber.IsSink ? Skin.RedButton : Skin.CounterBackground),
            Label("Chamber Label", 0, badgeY + 2, 140, 48, 34, TextStyles.CounterNumber, texts.Get(chamber.kind.ToString().ToLowerInvariant())),
            symbol = Picture("Material Symbol", 0, symbolY, 56, 56, (Sprite?)null),
            warning = Label("Warning", 0, symbolY - 6, 150, 96, 68, TextStyles.LargeAmount, "!"));
    }

    /// <summary>
    /// Changes only in Show, so during a flow it still names the liquid that is running out.
    /// </summary>
    public Filling DisplayedFilling { get; private set; }

    private bool HardensIntoBridge => chamber.kind == ChamberKind.Bridge;

    /// <summary>
    /// The board uses this for its drops too, so the stream matches the chamber it leaves. Empty
    /// also falls to the brown default, but Show hides the liquid then.
    /// </summary>
    public static Color GetFillingColor(Filling filling) =>
        Color.FromHex(filling switch { Filling.Milk => "#FFFCEE", Filling.HotCindral => "#F5621A", _ => "#8C4823" });

    public void Show(Filling filling)
    {
        var assets = World.Current.Assets;
        var isSolid = filling == Filling.SolidCindral;
        var symbolName = filling switch
        {
            Filling.Milk => "pin_sign_milk",
            Filling.HotCindral => "pin_sign_hot",
            Filling.SolidCindral => "check_white",
            _ => chamber.kind == ChamberKind.Waste ? "arrow_down" : null,
        };
        DisplayedFilling = filling;
        liquid.Active = surface.Active = filling != Filling.Empty;
        liquid.Color = GetFillingColor(filling);
        surface.Color = Color.FromHex(filling switch { Filling.Milk => "#FFFFFF", Filling.HotCindral => "#FFC23D", _ => "#C4703A" });
        seams.Active = isSolid;
        symbol.Sprite = symbolName == null ? null : assets.GetSprite(symbolName);
        symbol.Alpha = 1;
        // The "!" takes nearly the same place as the symbol. An empty danger chamber has no
        // symbol, so the mark stands alone there.
        warning.Active = chamber.kind == ChamberKind.Danger;
        // Cindral that hardens in another kind of chamber gets the seams and the check mark, but
        // keeps the plain frame and the liquid height.
        rim.Sprite = assets.GetSprite(HardensIntoBridge && isSolid ? "pin_frame_set" : "pin_frame");
        SetContentHeight(HardensIntoBridge && isSolid ? SolidHeight : LiquidHeight);
    }

    /// <summary>Shows the chamber while its liquid flows out. <paramref name="progress"/> is 0 for full and 1 for empty.</summary>
    public void ShowDraining(float progress)
    {
        SetContentHeight(LiquidHeight * (1 - progress));
        // The symbol fades three times as fast as the liquid falls and is gone at progress 1/3,
        // before the surface sinks past it.
        symbol.Alpha = MathF.Max(0, 1 - 3 * progress);
    }

    private static Image CreateSlicedImage(string name, float y, float width, float height, string spriteName, Color color) =>
        new(name, spriteName) { Position = new(0, y), Size = (width, height), Color = color };

    private void SetContentHeight(float height)
    {
        liquid.Size = (Width - 24, height);
        // The strip lies 6 below the top of the liquid: at height 92 its centre is at -63 + 86 =
        // 23. The lower limit of 6 keeps it from sinking through the floor when the height nears
        // 0.
        surface.Position = new(0, FloorY + MathF.Max(height - 6, 6));
    }
}
