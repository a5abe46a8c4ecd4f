using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>
/// Every object that levels can place.
/// What isn't said has the value of <see cref="MechanicDefinition"/> and <see cref="MechanicSkin"/>.
/// </summary>
internal static partial class MechanicCatalogue
{
    private static Dictionary<string, Func<MechanicSpriteSet, MechanicDefinition>>[] FactoryGroups => [boxFactories, shelfFactories, puzzleFactories, coverAndRollerBlindFactories, creatureFactories];

    public static IEnumerable<string> DefinitionNames => FactoryGroups.SelectMany(static group => group.Keys);

    public static MechanicDefinition? CreateDefinition(string mechanicName)
    {
        foreach (var group in FactoryGroups)
        {
            if (group.TryGetValue(mechanicName, out var createDefinition)) return createDefinition(new MechanicSpriteSet(mechanicName));
        }
        return null;
    }

    /// <summary>The pictures of one object. They are named after it: "vase_body_0".</summary>
    private readonly record struct MechanicSpriteSet(string MechanicName)
    {
        public Sprite this[string spriteNameEnding] => GetSharedSprite($"{MechanicName}_{spriteNameEnding}");

        public Sprite[] GetNumberedSprites(string spriteNameEnding, int count)
        {
            var sprites = new Sprite[count];
            for (var i = 0; i < count; i++) sprites[i] = this[$"{spriteNameEnding}_{i}"];
            return sprites;
        }

        /// <summary>Equal squares of one drawing, row by row.</summary>
        /// <param name="tilesPerRow">How many stand in a row.</param>
        /// <param name="marginRatio">What isn't shown at each side, as a share of the square.</param>
        public Sprite[] CutImageIntoTiles(string spriteNameEnding, int count, int tilesPerRow, float marginRatio = 0)
        {
            var image = this[spriteNameEnding];
            var tileSize = image.Size.X / tilesPerRow;
            return [.. Enumerable.Range(0, count).Select(i => image.Crop(
                SKRect.Create((i % tilesPerRow + marginRatio) * tileSize, (i / tilesPerRow + marginRatio) * tileSize, tileSize * (1 - 2 * marginRatio), tileSize * (1 - 2 * marginRatio)), $"{image.Name}_{i}"))];
        }

        /// <summary>One picture for each piece colour.</summary>
        public Sprite[] GetSpriteForEachColor(string spriteNameEnding) => GetNumberedSprites(spriteNameEnding, MechanicDefinition.MaxColors);

        /// <summary>What all looks share.</summary>
        /// <param name="iconNameEnding">Stands for the object's goal.</param>
        /// <param name="idleMotion">Null for things that stand still.</param>
        public MechanicSkin CreateSkin(MechanicBreakMaterial breakMaterial, string iconNameEnding, MechanicIdleMotion? idleMotion = null) => new()
        {
            name = MechanicName,
            targetIcon = this[iconNameEnding],
            breakMaterial = breakMaterial,
            debrisSprite = this["shard"],
            dustSprite = GetSharedSprite("smoke_puff"),
            impactSprite = GetSharedSprite("spark"),
            shockwaveSprite = GetSharedSprite("ring"),
            sparkleSprite = GetSharedSprite("star_glint"),
            animateIdle = idleMotion != null,
            idleMotion = idleMotion ?? default,
        };

        public static Sprite GetSharedSprite(string spriteName) => World.Current.Assets.GetSprite(spriteName);
    }
}
