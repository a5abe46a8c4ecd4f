/*
 * Maps each puzzle object's short name to a factory that builds its definition from the sprite set
 * passed in. The lambdas run only when called, so filling the dictionary looks up no sprites, and
 * each call builds a new definition. A factory first gets a base skin from CreateSkin, then
 * overrides parts of it using "with"; the salver also passes through WithColorSlots in between.
 * The key and targetId are separate names: "salver" has the target "tarnvik.cordials".
 * CashChallengeRules finds the carousel by its targetId and counts its completion towards step 3,
 * so changing that text in one place stops the counting.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What wants a certain colour, a certain order or a certain moment.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicDefinition>> puzzles = new()
    {
        ["carousel"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.213.musiccarousel", displayName = "Music carousel", description = "چراغهای چرخفلک را روشن کن",
            mode = CyclingLamps, hits = 4, footprint = (2, 2), goalUnit = AcceptedStep,
            defaultSkin = art.CreateSkin(Wood, "icon", Breathe) with
            {
                progressSprites = art.NumberedSprites("body", 1),
                lampSprites = art.ColorSprites("lamp"),
                slotOffset = new(0, -0.097f),
                slotSpacing = new(0.6f, 0.274f),
            },
        },
        ["strongbox"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.strongbox", displayName = "Strongbox", description = "گاوصندوق را باز کن",
            mode = ColorLock, hits = 2, requiredColor = 1,
            defaultSkin = art.CreateSkin(Solid, "icon") with { progressSprites = art.NumberedSprites("body", 2) },
        },
        ["ordertray"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.ordertray", displayName = "Order tray", description = "سفارش را به ترتیب آماده کن",
            mode = Sequence, hits = 6, colorSequence = [0, 4, 2, 1, 5, 3], footprint = (3, 1),
            defaultSkin = art.CreateSkin(Solid, "icon") with
            {
                progressSprites = art.NumberedSprites("body", 1),
                drawOrderContents = true,
                orderSlotSpacing = 0.3f,
                orderCandySize = 0.62f,
            },
        },
        ["salver"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.cordials", displayName = "Salver of cordials", description = "سینی شربت را خالی کن",
            mode = ColorCollection, hits = 4, colorSequence = [0, 2, 4, 5], footprint = (2, 2),
            defaultSkin = WithColorSlots(art, art.CreateSkin(Glass, "icon"), 0, 2, 4, 5) with
            {
                slotOffset = new(0, 0.0425f),
                slotSpacing = new(0.43f, 0.365f),
            },
        },
        ["gate"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.gardengate", displayName = "Garden gate", description = "از در باغ بگذر",
            mode = TurnGate, hits = 2,
            defaultSkin = art.CreateSkin(Solid, "body_0") with { progressSprites = art.NumberedSprites("body", 2), closedSprite = art["closed"] },
        },
        ["samovar"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.samovar", displayName = "Samovar", description = "سماور را به جوش بیاور",
            mode = Consecutive, hits = 3,
            defaultSkin = art.CreateSkin(Solid, "body_2", Breathe) with
            {
                progressSprites = art.NumberedSprites("body", 3),
                flyToTargetOnComplete = true,
                completionSprite = art["tea"],
            },
        },
        ["loaf"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.sugarloaf", displayName = "Sugar loaf", description = "کلهقند را بشکن",
            mode = TwoStage, coverHits = 1, hits = 2,
            defaultSkin = art.CreateSkin(Earth, "body_0") with { progressSprites = art.NumberedSprites("body", 3) },
        },
        ["suntile"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.suntile", displayName = "Sun and moon tile", description = "کاشی خورشید و ماه را بشکن",
            mode = Alternating, hits = 4,
            defaultSkin = art.CreateSkin(Glass, "body_0") with { progressSprites = art.NumberedSprites("body", 2), closedSprite = art["closed"] },
        },
        ["hourglass"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.hourglass", displayName = "Hourglass", description = "ساعت شکری را خالی کن",
            mode = MoveShield, hits = 3,
            defaultSkin = art.CreateSkin(Glass, "body_0") with { progressSprites = art.NumberedSprites("body", 3) },
        },
        ["comb"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.honeycomb", displayName = "Honeycomb", description = "کندو را خالی کن",
            mode = FocusCluster, hits = 2,
            defaultSkin = art.CreateSkin(Honey, "body_1") with { progressSprites = art.NumberedSprites("body", 2) },
        },
        ["lantern"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.lantern", displayName = "Relay lantern", description = "فانوسها را به نوبت روشن کن",
            mode = RelayLantern, hits = 2,
            defaultSkin = art.CreateSkin(Glass, "body_0", Sway) with
            {
                progressSprites = art.NumberedSprites("body", 2),
                closedSprite = art["closed"],
                feedingSprite = art["flame"],
                idleAmount = 0.04f,
                idleSpeed = 1.4f,
            },
        },
    };

    /// <summary>Slots that each want a colour, and show it.</summary>
    private static MechanicSkin WithColorSlots(SpriteSet art, MechanicSkin skin, params int[] colors)
    {
        // The colour numbers are used as indexes into this palette, so each one must have a "slot"
        // picture. The order of the arguments is the order of the slots: 0, 2, 4, 5 makes the
        // second slot show palette[2], not palette[1]. The salver writes the same four numbers in
        // its colorSequence, and its hits is 4 as well. Nothing here compares these lists, so
        // change them together, or the pictures no longer match the colours in the definition.
        var palette = art.ColorSprites("slot");
        // The result is a copy of the given skin with three values replaced, so progressSprites
        // set by the caller beforehand would be lost. Values that must differ have to be applied
        // to the result, as the salver does with slotOffset and slotSpacing. collectionSprites
        // holds one picture per requested colour and keeps repeats, while collectionPaletteSprites
        // keeps the whole palette, including colours that no slot asks for. With no colours,
        // collectionSprites is empty but the palette is still filled.
        return skin with
        {
            progressSprites = art.NumberedSprites("body", 1),
            collectionSprites = [.. colors.Select(color => palette[color])],
            collectionPaletteSprites = palette,
        };
    }
}
