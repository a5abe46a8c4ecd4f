using SkiaSharp;

namespace Tarnvik.Mechanics;

/// <summary>
/// Every object that levels can place.
/// What isn't said has the value of <see cref="MechanicDefinition"/> and <see cref="MechanicSkin"/>.
/// </summary>
internal static partial class MechanicCatalogue
{
    private static Dictionary<string, Func<SpriteSet, MechanicDefinition>>[] Groups => [boxes, shelves, puzzles, coversAndBlinds, creatures];

    public static IEnumerable<string> DefinitionNames => Groups.SelectMany(static group => group.Keys);

    public static MechanicDefinition? CreateDefinition(string name)
    {
        foreach (var group in Groups)
        {
            if (group.TryGetValue(name, out var make)) return make(new SpriteSet(name));
        }
        return null;
    }

    /// <summary>The pictures of one object. They are named after it: "vase_body_0".</summary>
    private readonly record struct SpriteSet(string Name)
    {
        public Sprite this[string part] => SharedSprite($"{Name}_{part}");

        public Sprite[] NumberedSprites(string part, int count)
        {
            var steps = new Sprite[count];
            for (var i = 0; i < count; i++) steps[i] = this[$"{part}_{i}"];
            return steps;
        }

        /// <summary>Equal squares of one drawing, row by row.</summary>
        /// <param name="across">How many stand in a row.</param>
        /// <param name="rim">What isn't shown at each side, as a share of the square.</param>
        public Sprite[] CutTiles(string part, int count, int across, float rim = 0)
        {
            var drawing = this[part];
            var side = drawing.Size.X / across;
            return [.. Enumerable.Range(0, count).Select(i => drawing.Cut(
                SKRect.Create((i % across + rim) * side, (i / across + rim) * side, side * (1 - 2 * rim), side * (1 - 2 * rim)), $"{drawing.Name}_{i}"))];
        }

        /// <summary>One picture for each piece colour.</summary>
        public Sprite[] ColorSprites(string part) => NumberedSprites(part, MechanicDefinition.MaxColors);

        /// <summary>What all looks share.</summary>
        /// <param name="icon">Stands for the object's goal.</param>
        /// <param name="idle">Null for things that stand still.</param>
        public MechanicSkin CreateSkin(MechanicBreakMaterial material, string icon, MechanicIdleMotion? idle = null) => new()
        {
            name = Name,
            targetIcon = this[icon],
            breakMaterial = material,
            debrisSprite = this["shard"],
            dustSprite = SharedSprite("smoke_puff"),
            impactSprite = SharedSprite("spark"),
            shockwaveSprite = SharedSprite("ring"),
            sparkleSprite = SharedSprite("star_glint"),
            animateIdle = idle != null,
            idleMotion = idle ?? default,
        };

        public static Sprite SharedSprite(string name) => World.Current.Assets.Sprite(name);
    }
}
