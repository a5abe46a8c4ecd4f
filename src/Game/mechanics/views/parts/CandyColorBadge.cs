/*
 * Pairs a background plate with an icon above it, both children of a given object, so they move
 * and scale with it. Show sets up the whole badge on each call, and the icon is either a candy
 * sprite or a dot tinted in the colour.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Mechanics;

/// <summary>A small badge that tells the player which colour to match to clear an object.</summary>
internal sealed class CandyColorBadge
{
    private readonly MechanicBoard driver;
    private readonly SpriteRenderer backgroundRenderer, iconRenderer;

    public CandyColorBadge(MultiPartObjectView objectView, SceneObject parent, string name)
    {
        driver = objectView.Owner.BoardMechanics;
        backgroundRenderer = objectView.AddSprite(parent, World.Current.Assets.GetSprite("badge_plate"), 3, name + " candy plate");
        iconRenderer = objectView.AddSprite(parent, null, 4, name + " candy");
    }

    /// <summary>
    /// Fixed once the badge is made, so a dot's tint never has to be undone for a candy.
    /// </summary>
    public bool ShowsDotInsteadOfCandy { get; init; }

    /// <param name="color">The colour of the sweet. -1 hides the badge.</param>
    public void Show(int color, Vector2 position, float backgroundSize, float iconSize)
    {
        backgroundRenderer.Enabled = iconRenderer.Enabled = color >= 0;
        if (color < 0) return;
        if (ShowsDotInsteadOfCandy)
        {
            iconRenderer.Sprite = World.Current.Assets.GetSprite("badge_dot");
            iconRenderer.Color = BoardParticleEffects.GetPieceColor(color);
        }
        else SetCandySprite(iconRenderer, driver, color);
        backgroundRenderer.Object.Position = iconRenderer.Object.Position = position;
        backgroundRenderer.Object.Scale = new Vector2(BoardObjectView.GetScaleToFitSquare(backgroundRenderer.Sprite, backgroundSize));
        iconRenderer.Object.Scale = new Vector2(BoardObjectView.GetScaleToFitSquare(iconRenderer.Sprite, iconSize));
    }

    /// <summary>
    /// A colour past the end of the list clears the sprite. The colour must not be negative; Show
    /// returns before this for such values.
    /// </summary>
    public static void SetCandySprite(SpriteRenderer renderer, MechanicBoard boardMechanics, int color) =>
        renderer.Sprite = color < boardMechanics.ColorSprites.Count ? boardMechanics.ColorSprites[color] : null;
}
