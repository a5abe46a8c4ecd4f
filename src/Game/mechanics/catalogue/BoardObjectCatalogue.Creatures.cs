/*
 * Maps keys to functions that define the animals. The mode decides what MechanicBoard creates:
 * FallingBird becomes a MechanicBird in a separate list, and the other modes become a
 * MechanicInstance. The bird and the cage share a goal group and the bird sprites. For the cat and
 * the turtle, several values must agree: the cat has 3 hits, the colours 1, 4, 0 both in
 * colorSequence and in the call to AddColoredItemSprites, and 3 slot positions, while the turtle
 * has 4 of each. Change these together, and keep the two colour lists in the same order.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class BoardObjectCatalogue
{
    /// <summary>
    /// Both the free bird and the cage use this as targetGroup, while each keeps its own targetId.
    /// Sharing one constant keeps the two values equal; with different values, the two would no
    /// longer be in the same group.
    /// </summary>
    private const string NightingaleGoalId = "tarnvik.nightingales";

    /// <summary>Functions that define the animals that the player frees, feeds or brings down to an exit of the board.</summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>> creatureDefinitionFactories = new()
    {
        ["bird"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.nightingale", targetGroup = NightingaleGoalId,
            displayName = "Nightingale", description = "بلبل را به باغ برسان",
            mode = FallingBird, hits = 1,
            defaultSkin = AddBirdSprites(spriteSet.CreateSkin(Soft, "idle", Breathe)),
        },
        ["cage"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.nightingalecage", targetGroup = NightingaleGoalId,
            displayName = "Sugar-wire cage", description = "بلبل را به باغ برسان",
            mode = CagedFalling, hits = 2,
            defaultSkin = AddBirdSprites(
                spriteSet.CreateSkin(Solid, "body_0", Sway)) with
            { progressSprites = spriteSet.GetNumberedSprites("body", 2), renderTargetUnderCover = true },
        },
        ["nest"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.squirrelnest", displayName = "Squirrel nest", description = "سنجاب را از لانه بیرون بیاور",
            mode = SquirrelNest, hits = 3,
            defaultSkin = spriteSet.CreateSkin(
                Foam, "animal", Breathe) with
            { progressSprites = spriteSet.GetNumberedSprites("body", 3), birdIdle = spriteSet["animal"] },
        },
        ["cat"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.cat", displayName = "Persian cat", description = "به گربه غذا بده",
            mode = ColorRescue, hits = 3, colorSequence = [1, 4, 0], footprint = (2, 2),
            defaultSkin = AddColoredItemSprites(spriteSet, spriteSet.CreateSkin(Soft, "icon", Breathe), 1, 4, 0) with
            {
                closedSprite = spriteSet["closed"],
                feedingSprite = spriteSet["feeding"],
                birdIdle = spriteSet["free"],
                collectionSlotPositions = [new(-0.29f, -0.3f), new(0, -0.31f), new(0.29f, -0.3f)],
            },
        },
        ["turtle"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.picnicturtle", displayName = "Picnic turtle", description = "لاکپشت را به پیکنیک برسان",
            mode = ColorRescue, hits = 4, colorSequence = [0, 4, 1, 2], footprint = (2, 2), fallsAfterRelease = true,
            defaultSkin = AddColoredItemSprites(spriteSet, spriteSet.CreateSkin(Soft, "free_0", Breathe), 0, 4, 1, 2) with
            {
                closedSprite = spriteSet["closed"],
                feedingSprite = spriteSet["feeding"],
                birdIdle = spriteSet["free_0"],
                birdWingsUp = spriteSet["free_1"],
                birdWingsDown = spriteSet["free_2"],
                collectionSlotPositions = [new(-0.254f, 0.12f), new(0.082f, 0.12f), new(-0.254f, -0.193f), new(0.082f, -0.193f)],
            },
        },
    };

    /// <summary>
    /// Looks the sprites up by full name instead of in the set of the object, because the cage
    /// needs the pictures of the bird although its own set holds the cage. The cage passes "body_0"
    /// to CreateSkin, but its targetIcon still becomes "bird_idle". The squirrel nest and the
    /// turtle fill their bird settings from their own sets, so a change here does not reach them.
    /// </summary>
    private static MechanicSkin AddBirdSprites(MechanicSkin skin) => skin with
    {
        targetIcon = BoardObjectSprites.GetSpriteByFullName("bird_idle"),
        birdIdle = BoardObjectSprites.GetSpriteByFullName("bird_idle"),
        birdBlink = BoardObjectSprites.GetSpriteByFullName("bird_blink"),
        birdWingsUp = BoardObjectSprites.GetSpriteByFullName("bird_up"),
        birdWingsDown = BoardObjectSprites.GetSpriteByFullName("bird_down"),
    };
}
