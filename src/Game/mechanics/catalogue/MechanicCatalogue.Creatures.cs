/*
 * Defines the animals that the player frees, feeds or brings down. The bird and the cage share
 * their goal group and, through WithBirdSprites, the pictures of the bird. The cat and the turtle
 * list their colours twice, in colorSequence for the rules and in the WithColorSlots call for the
 * looks, and both lists must agree in content and order. Hits and slot positions follow the same
 * count: three for the cat, four for the turtle.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>
    /// Bird and cage have different target ids but name this one group, so both must keep using the
    /// constant to stay in it. It differs from the bird's own targetId only by the final "s".
    /// </summary>
    private const string NightingaleGoal = "tarnvik.nightingales";

    /// <summary>Who is freed, fed or brought down.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicDefinition>> creatures = new()
    {
        ["bird"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.nightingale", targetGroup = NightingaleGoal,
            displayName = "Nightingale", description = "بلبل را به باغ برسان",
            mode = FallingBird, hits = 1,
            defaultSkin = WithBirdSprites(art.CreateSkin(Soft, "idle", Breathe)),
        },
        ["cage"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.nightingalecage", targetGroup = NightingaleGoal,
            displayName = "Sugar-wire cage", description = "بلبل را به باغ برسان",
            mode = CagedFalling, hits = 2,
            defaultSkin = WithBirdSprites(art.CreateSkin(Solid, "body_0", Sway)) with { progressSprites = art.NumberedSprites("body", 2), renderTargetUnderCover = true },
        },
        ["nest"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.squirrelnest", displayName = "Squirrel nest", description = "سنجاب را از لانه بیرون بیاور",
            mode = SquirrelNest, hits = 3,
            defaultSkin = art.CreateSkin(Foam, "animal", Breathe) with { progressSprites = art.NumberedSprites("body", 3), birdIdle = art["animal"] },
        },
        ["cat"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.cat", displayName = "Persian cat", description = "به گربه غذا بده",
            mode = ColorRescue, hits = 3, colorSequence = [1, 4, 0], footprint = (2, 2),
            defaultSkin = WithColorSlots(art, art.CreateSkin(Soft, "icon", Breathe), 1, 4, 0) with
            {
                closedSprite = art["closed"],
                feedingSprite = art["feeding"],
                birdIdle = art["free"],
                collectionSlotPositions = [new(-0.29f, -0.3f), new(0, -0.31f), new(0.29f, -0.3f)],
            },
        },
        ["turtle"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.picnicturtle", displayName = "Picnic turtle", description = "لاکپشت را به پیکنیک برسان",
            mode = ColorRescue, hits = 4, colorSequence = [0, 4, 1, 2], footprint = (2, 2), fallsAfterRelease = true,
            defaultSkin = WithColorSlots(art, art.CreateSkin(Soft, "free_0", Breathe), 0, 4, 1, 2) with
            {
                closedSprite = art["closed"],
                feedingSprite = art["feeding"],
                birdIdle = art["free_0"],
                birdWingsUp = art["free_1"],
                birdWingsDown = art["free_2"],
                collectionSlotPositions = [new(-0.254f, 0.12f), new(0.082f, 0.12f), new(-0.254f, -0.193f), new(0.082f, -0.193f)],
            },
        },
    };

    /// <summary>
    /// Needs no SpriteSet, because the sprites come from the shared "bird_" names: a cage shows the
    /// same bird as a free one. It also replaces targetIcon, so an icon set on the skin earlier is
    /// lost, and a caller that wants its own must set it afterwards. The nest, cat and turtle set
    /// birdIdle themselves and do not use this method.
    /// </summary>
    private static MechanicSkin WithBirdSprites(MechanicSkin skin) => skin with
    {
        targetIcon = SpriteSet.SharedSprite("bird_idle"),
        birdIdle = SpriteSet.SharedSprite("bird_idle"),
        birdBlink = SpriteSet.SharedSprite("bird_blink"),
        birdWingsUp = SpriteSet.SharedSprite("bird_up"),
        birdWingsDown = SpriteSet.SharedSprite("bird_down"),
    };
}
