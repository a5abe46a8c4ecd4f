using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The sprites of a piece in one level, in the order of the colour numbers.</summary>
public sealed record SpritePerLevel(int level, IReadOnlyList<Sprite> Sprites);

/// <summary>Stores the colour of a piece as a number, and shows the sprite for it.</summary>
public sealed class IColorableComponent : Component
{
    private Item? itemComponent;
    private SpriteRenderer? renderer;

    public int color { get; private set; }

    /// <summary>The sprites for each level. The first entry is used for all levels that have no entry of their own.</summary>
    public List<SpritePerLevel> Sprites { get; init; } = [];

    protected override void OnCreated()
    {
        itemComponent = Get<Item>();
        renderer = Object.FindComponentInSelfOrDescendants<SpriteRenderer>();
    }

    // A piece that can't be matched uses its unique id as its colour, so it never has the same colour as another piece.
    protected override void OnEnabled()
    {
        if (itemComponent is { Combinable: false }) color = Id;
    }

    public void SetColor(int color)
    {
        var sprites = GetSprites(LevelManager.THIS.NullIfDestroyed()?.currentLevel ?? 1);
        if (color < 0 || color >= sprites.Count) return;
        if (itemComponent is not { Combinable: false }) this.color = color;
        if (renderer != null) renderer.Sprite = sprites[color];
        itemComponent?.OnColorChanged(color);
    }

    public void RandomizeColor(IColorGenerator colorGenerator) => SetColor(colorGenerator.GenColor(itemComponent?.square));

    public IReadOnlyList<Sprite> GetSprites(int level)
    {
        foreach (var candidate in Sprites)
        {
            if (candidate.level == Math.Max(level, 1)) return candidate.Sprites;
        }
        return Sprites.Count > 0 ? Sprites[0].Sprites : [];
    }

    public Sprite? GetSprite(int level, int color)
    {
        var sprites = GetSprites(level);
        return color >= 0 && color < sprites.Count ? sprites[color] : sprites.Count > 0 ? sprites[0] : null;
    }
}
