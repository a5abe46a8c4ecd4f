/*
 * Builds the definitions of the puzzle objects: CreateObjectDefinition finds a factory in this
 * table by object name and calls it with a BoardObjectSprites made from the same name. That key is
 * therefore also the sprite prefix, so "gate" loads gate_body_0 and gate_body_1, and renaming a
 * key changes which sprites are requested. The factories must stay lazy, because a sprite lookup
 * reads World.Current, while the static table is filled only once. Each definition joins its mode
 * and hits to a default skin; loaf's coverHits 1 plus hits 2 matches its three body sprites.
 * BoardObjectRegistry caches the finished definition.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class BoardObjectCatalogue
{
    /// <summary>For each puzzle object, a function that creates its definition. Most of these objects need the right colour, order or timing of hits.</summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>> puzzleDefinitionFactories = new()
    {
        ["carousel"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.213.musiccarousel", displayName = "Music carousel", description = "چراغهای چرخفلک را بردار",
            mode = CyclingLamps, hits = 4, footprint = (2, 2), goalUnit = AcceptedStep,
            defaultSkin = spriteSet.CreateSkin(Wood, "icon", Breathe) with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 1),
                lampSprites = spriteSet.GetSpriteForEachColor("lamp"),
                slotOffset = new(0, -0.097f),
                slotSpacing = new(0.6f, 0.274f),
            },
        },
        ["strongbox"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.strongbox", displayName = "Strongbox", description = "گاوصندوق را باز کن",
            mode = ColorLock, hits = 2, requiredColor = 1,
            defaultSkin = spriteSet.CreateSkin(Solid, "icon") with { progressSprites = spriteSet.GetNumberedSprites("body", 2) },
        },
        ["ordertray"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.ordertray", displayName = "Order tray", description = "سفارش را به ترتیب آماده کن",
            mode = Sequence, hits = 6, colorSequence = [0, 4, 2, 1, 5, 3], footprint = (3, 1),
            defaultSkin = spriteSet.CreateSkin(Solid, "icon") with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 1),
                drawOrderContents = true,
                orderSlotSpacing = 0.3f,
                orderCandySize = 0.62f,
            },
        },
        ["salver"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.cordials", displayName = "Salver of cordials", description = "سینی شربت را خالی کن",
            mode = ColorCollection, hits = 4, colorSequence = [0, 2, 4, 5], footprint = (2, 2),
            defaultSkin = AddColoredItemSprites(spriteSet, spriteSet.CreateSkin(Glass, "icon"), 0, 2, 4, 5) with
            {
                slotOffset = new(0, 0.0425f),
                slotSpacing = new(0.43f, 0.365f),
            },
        },
        ["gate"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.gardengate", displayName = "Garden gate", description = "از در باغ بگذر",
            mode = TurnGate, hits = 2,
            defaultSkin = spriteSet.CreateSkin(
                Solid, "body_0") with
            { progressSprites = spriteSet.GetNumberedSprites("body", 2), closedSprite = spriteSet["closed"] },
        },
        ["samovar"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.samovar", displayName = "Samovar", description = "سماور را به جوش بیاور",
            mode = Consecutive, hits = 3,
            defaultSkin = spriteSet.CreateSkin(Solid, "body_2", Breathe) with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 3),
                flyToTargetOnComplete = true,
                completionSprite = spriteSet["tea"],
            },
        },
        ["loaf"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.sugarloaf", displayName = "Sugar loaf", description = "کلهقند را بشکن",
            mode = TwoStage, coverHits = 1, hits = 2,
            defaultSkin = spriteSet.CreateSkin(Earth, "body_0") with { progressSprites = spriteSet.GetNumberedSprites("body", 3) },
        },
        ["suntile"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.suntile", displayName = "Sun and moon tile", description = "کاشی خورشید و ماه را بشکن",
            mode = Alternating, hits = 4,
            defaultSkin = spriteSet.CreateSkin(
                Glass, "body_0") with
            { progressSprites = spriteSet.GetNumberedSprites("body", 2), closedSprite = spriteSet["closed"] },
        },
        ["hourglass"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.hourglass", displayName = "Hourglass", description = "ساعت شکری را خالی کن",
            mode = MoveShield, hits = 3,
            defaultSkin = spriteSet.CreateSkin(Glass, "body_0") with { progressSprites = spriteSet.GetNumberedSprites("body", 3) },
        },
        ["comb"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.honeycomb", displayName = "Honeycomb", description = "کندو را خالی کن",
            mode = FocusCluster, hits = 2,
            defaultSkin = spriteSet.CreateSkin(Honey, "body_1") with { progressSprites = spriteSet.GetNumberedSprites("body", 2) },
        },
        ["lantern"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.lantern", displayName = "Relay lantern", description = "فانوسها را به نوبت روشن کن",
            mode = RelayLantern, hits = 2,
            defaultSkin = spriteSet.CreateSkin(Glass, "body_0", Sway) with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 2),
                closedSprite = spriteSet["closed"],
                feedingSprite = spriteSet["flame"],
                idleAmount = 0.04f,
                idleSpeed = 1.4f,
            },
        },
    };

    /// <summary>
    /// Adds the sprites for an object that holds coloured items, for example a tray of drinks. The player clears each item by matching its colour.
    /// </summary>
    private static MechanicSkin AddColoredItemSprites(BoardObjectSprites spriteSet, MechanicSkin skin, params int[] itemColors)
    {
        // The palette holds one "slot" sprite per colour, from index 0 to MaxColors - 1, so a
        // colour number is also an index into it and a number outside that range throws. The items
        // follow the order of itemColors, not of the palette: salver passes 0, 2, 4, 5, so its
        // second item gets salver_slot_2. Salver writes the same four numbers in its
        // colorSequence, and the two lists must be changed together, or an item's picture shows
        // another colour than the rule lists at that position. The whole palette stays on the skin
        // as well, beside the chosen items.
        var palette = spriteSet.GetSpriteForEachColor("slot");
        return skin with
        {
            progressSprites = spriteSet.GetNumberedSprites("body", 1),
            collectionSprites = [.. itemColors.Select(color => palette[color])],
            collectionPaletteSprites = palette,
        };
    }
}
