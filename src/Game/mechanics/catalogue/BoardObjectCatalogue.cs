using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>Defines all objects that levels can put on a board, such as vases and cats.</summary>
internal static partial class BoardObjectCatalogue
{
    private static Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>>[] ObjectFactoryGroups => [
        breakableDefinitionFactories, shelfDefinitionFactories, puzzleDefinitionFactories, coverDefinitionFactories, creatureDefinitionFactories];

    public static IEnumerable<string> BuiltInObjectNames => ObjectFactoryGroups.SelectMany(static group => group.Keys);

    public static MechanicDefinition? CreateObjectDefinition(string objectName)
    {
        foreach (var group in ObjectFactoryGroups)
        {
            if (group.TryGetValue(objectName, out var createDefinition)) return createDefinition(new BoardObjectSprites(objectName));
        }
        return null;
    }

    /// <summary>Finds the sprites of one object. The names of the sprites begin with the object's name, for example "vase_body_0".</summary>
    private readonly record struct BoardObjectSprites(string ObjectName)
    {
        public Sprite this[string spriteNameSuffix] => GetSpriteByFullName($"{ObjectName}_{spriteNameSuffix}");

        public Sprite[] GetNumberedSprites(string spriteNameSuffix, int count)
        {
            var sprites = new Sprite[count];
            for (var i = 0; i < count; i++) sprites[i] = this[$"{spriteNameSuffix}_{i}"];
            return sprites;
        }

        /// <summary>Cuts an image into equal square tiles, row by row.</summary>
        /// <param name="marginRatio">The part to cut off at each side of a tile, as a fraction of its size.</param>
        public Sprite[] CutImageIntoTiles(string spriteNameSuffix, int count, int tilesPerRow, float marginRatio = 0)
        {
            var image = this[spriteNameSuffix];
            var tileSize = image.Size.X / tilesPerRow;
            return [.. Enumerable.Range(0, count).Select(i => image.Crop(
                SKRect.Create((i % tilesPerRow + marginRatio) * tileSize, (i / tilesPerRow + marginRatio) * tileSize, tileSize * (1 - 2 * marginRatio),
                    tileSize * (1 - 2 * marginRatio)), $"{image.Name}_{i}"))];
        }

        public Sprite[] GetSpriteForEachColor(string spriteNameSuffix) => GetNumberedSprites(spriteNameSuffix, MechanicDefinition.MaxColors);

        /// <summary>Creates a skin with the effects that all objects share when they break: fragments, dust and sparks.</summary>
        /// <param name="iconNameSuffix">Selects the sprite that represents the object in the level's list of goals.</param>
        /// <param name="idleMotion">How the object moves while nothing happens. Null if it stands still.</param>
        public MechanicSkin CreateSkin(MechanicBreakMaterial breakMaterial, string iconNameSuffix, MechanicIdleMotion? idleMotion = null) => new()
        {
            name = ObjectName,
            targetIcon = this[iconNameSuffix],
            breakMaterial = breakMaterial,
            debrisSprite = this["shard"],
            dustSprite = GetSpriteByFullName("smoke_puff"),
            impactSprite = GetSpriteByFullName("spark"),
            shockwaveSprite = GetSpriteByFullName("ring"),
            sparkleSprite = GetSpriteByFullName("star_glint"),
            animateIdle = idleMotion != null,
            idleMotion = idleMotion ?? default,
        };

        public static Sprite GetSpriteByFullName(string spriteName) => World.Current.Assets.GetSprite(spriteName);
    }
}
