using Tarnvik.Board;

namespace Tarnvik.Pieces;

/// <summary>The pictures of a piece by colour, from one level on its own.</summary>
public sealed record SpritePerLevel(int level, IReadOnlyList<Sprite> Sprites);

/// <summary>The colour of a piece: a number, and the sprite that shows it.</summary>
public sealed class IColorableComponent : Component
{
    private Item? itemComponent;
    private SpriteRenderer? renderer;

    public int color { get; private set; }

    /// <summary>The first entry serves every level that has none of its own.</summary>
    public List<SpritePerLevel> Sprites { get; init; } = [];

    protected override void OnCreated()
    {
        itemComponent = Get<Item>();
        renderer = Object.GetInChildren<SpriteRenderer>();
    }

    // A colour of its own matches nothing.
    protected override void OnEnabled()
    {
        if (itemComponent is { Combinable: false }) color = Id;
    }

    /// <summary>A colour that the level has no picture for changes nothing.</summary>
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
