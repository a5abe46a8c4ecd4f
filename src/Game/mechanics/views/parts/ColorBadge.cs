/*
 * Shows a colour index as an icon on a plate, both attached to a parent object. The constructor
 * creates the two sprites, and the owner calls Show again when the colour, place or size changes.
 * The icon is either a tinted dot or the board's own sprite for that colour.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Mechanics;

/// <summary>A sweet on a plate.</summary>
internal sealed class ColorBadge
{
    private readonly MechanicBoard driver;
    private readonly SpriteRenderer plate, icon;

    public ColorBadge(MechanicBodyView body, SceneObject parent, string name)
    {
        driver = body.Owner.Driver;
        plate = body.AddSprite(parent, World.Current.Assets.Sprite("badge_plate"), 3, name + " candy plate");
        icon = body.AddSprite(parent, null, 4, name + " candy");
    }

    /// <summary>Shows the colour alone.</summary>
    public bool ShowsDotOnly { get; init; }

    /// <param name="color">Of the sweet; -1 hides the badge.</param>
    public void Show(int color, Vector2 place, float plateSize, float iconSize)
    {
        plate.Enabled = icon.Enabled = color >= 0;
        // The last sprite, place and scale stay as they were, so a caller that hides the badge can
        // pass any place and size.
        if (color < 0) return;
        if (ShowsDotOnly)
        {
            icon.Sprite = World.Current.Assets.Sprite("badge_dot");
            icon.Color = BoardEffects.ColorOf(color);
        }
        else SetPieceSprite(icon, driver, color);
        plate.Object.Position = icon.Object.Position = place;
        plate.Object.Scale = new Vector2(MechanicView.ScaleForLength(plate.Sprite, plateSize));
        // The scale is worked out from the sprite, so this must come after the icon's sprite is
        // chosen.
        icon.Object.Scale = new Vector2(MechanicView.ScaleForLength(icon.Sprite, iconSize));
    }

    /// <summary>The plain piece of a colour.</summary>
    public static void SetPieceSprite(SpriteRenderer picture, MechanicBoard driver, int color) =>
        picture.Sprite = color < driver.ColorSprites.Count ? driver.ColorSprites[color] : null;
}
