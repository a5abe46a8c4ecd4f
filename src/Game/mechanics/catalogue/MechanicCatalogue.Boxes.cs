/*
 * Describes two families of objects: those that are broken or emptied by hits, and shelves with
 * contents on their cells. MechanicAssets.FindDefinition asks the catalogue for a name once per
 * world and caches the result, so the factories run on demand and not when the tables are filled.
 * A default skin is built in layers: CreateSkin gives the base, WithContainerSprites or
 * WithShelfSprites adds the sprites that a family shares, and a last "with" sets what is
 * particular to one object. The later layer wins, so shared values belong in the helpers and
 * exceptions in the table entry.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class MechanicCatalogue
{
    /// <summary>What is broken or emptied hit by hit.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicDefinition>> boxes = new()
    {
        ["nougat"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.segmented.cindral", displayName = "Nougat bar", description = "نوار گز را بشکن",
            mode = Segmented, hits = 3, footprint = (3, 1), goalUnit = AcceptedStep,
            defaultSkin = art.CreateSkin(Solid, "icon") with { segmentSprites = art.NumberedSprites("piece", 3) },
        },
        ["vase"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.214.porcelainvase", displayName = "Porcelain vase", description = "گلدان چینی را بشکن",
            mode = MechanicMode.Layers, hits = 3, footprint = (1, 2),
            defaultSkin = art.CreateSkin(Glass, "icon") with
            {
                progressSprites = art.NumberedSprites("body", 3),
                statesRepresentRemaining = true,
                layerBreakSprites = art.NumberedSprites("body", 3),
                damageRevealDelay = 0.07f,
                debrisVariants = [art["shard"], art["petal"]],
            },
        },
        ["puffs"] = static art => new()
        {
            name = art.Name, targetId = "tarnvik.creampuffs", displayName = "Cream puffs", description = "جعبهٔ نان خامهای را خالی کن",
            mode = MechanicMode.Layers, hits = 4, footprint = (2, 2),
            defaultSkin = art.CreateSkin(Soft, "piece") with
            {
                progressSprites = art.NumberedSprites("body", 1),
                directionalPieceSprite = art["piece"],
                directionalPieceYOffset = 0.04f,
                hitDuration = 0.28f,
                completionDuration = 0.4f,
            },
        },
        ["cupboard"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.cookie.cupboard", displayName = "Cookie cupboard", description = "شیرینیهای گنجه را بردار",
            mode = Container, coverHits = 2, contentCount = 4, footprint = (2, 2), goalUnit = CollectedContent,
            defaultSkin = WithContainerSprites(art, art.CreateSkin(Wood, "content"), 2) with
            {
                containerContentSize = 0.33f,
                containerContentOffset = new(0, -0.0425f),
                containerSlotSpacing = 0.1825f,
            },
        },
        ["rose"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.29.butterflyrose3", displayName = "Rose with butterflies",
            description = "پروانههای گل سرخ را آزاد کن",
            mode = Container, coverHits = 2, contentCount = 3, footprint = (2, 2), goalUnit = CollectedContent, compactContainerLayout = true,
            defaultSkin = WithContainerSprites(art, art.CreateSkin(Petal, "content", Breathe), 2) with
            {
                containerContentSize = 0.36f,
                containerSlotPositions = [new(-0.2f, 0.15f), new(0.21f, 0.12f), new(0, -0.2f)],
            },
        },
        ["leaf"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.210.ladybugleaf", displayName = "Leaf with ladybirds", description = "کفشدوزکها را بیدار کن",
            mode = Container, coverHits = 1, contentCount = 4, footprint = (2, 2), goalUnit = CollectedContent,
            defaultSkin = WithContainerSprites(art, art.CreateSkin(Leaf, "content", Sway), 1) with
            {
                containerContentSize = 0.34f,
                containerSlotPositions = [new(-0.18f, 0.19f), new(0.19f, 0.17f), new(-0.2f, -0.17f), new(0.2f, -0.2f)],
            },
        },
        ["snail"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.210.snailshell", displayName = "Snail shell", description = "حلزون را از لاکش بیرون بیاور",
            mode = Container, coverHits = 2, contentCount = 1, goalUnit = CollectedContent,
            defaultSkin = WithContainerSprites(art, art.CreateSkin(Earth, "content", Breathe), 2) with
            {
                containerContentSize = 0.95f,
                containerOpen = art["content"],
                containerOpenIsTarget = true,
                completionSprite = art["open"],
            },
        },
        ["starpost"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.213.starpostbox", displayName = "Star postbox", description = "ستارههای صندوقچه را بگیر",
            mode = Mailbox, hits = 5, footprint = (1, 2), goalUnit = AcceptedStep, leavesWhenEmpty = true,
            defaultSkin = art.CreateSkin(Solid, "icon", Breathe) with { progressSprites = art.NumberedSprites("body", 1), closedSprite = art["empty"] },
        },
        ["letterbox"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.29.lettermailbox", displayName = "Letter mailbox", description = "نامهها را از صندوق پست بگیر",
            mode = Mailbox, hits = 3, goalUnit = AcceptedStep, leavesWhenEmpty = true,
            defaultSkin = art.CreateSkin(Solid, "icon") with { progressSprites = art.NumberedSprites("body", 1), closedSprite = art["empty"] },
        },
    };

    /// <summary>
    /// Adds the sprites shared by the Container objects to a copy of the skin; the skin passed in
    /// stays unchanged. The number of covers has to match the coverHits of the definition, so that
    /// there is one cover sprite for each hit: cupboard uses 2 in both places, leaf 1. Sizes and
    /// positions of the contents are left to the caller, where the count matters too: rose has
    /// contentCount 3 and three slot positions, leaf four and four. Callers may replace a value set
    /// here, as snail does: its containerOpen becomes the "content" sprite, and "open" is used as
    /// its completionSprite.
    /// </summary>
    private static MechanicSkin WithContainerSprites(SpriteSet art, MechanicSkin skin, int covers) => skin with
    {
        coverStages = art.NumberedSprites("cover", covers),
        containerCover = art["cover_0"],
        coverIncludesBody = true,
        containerOpen = art["open"],
        containerContent = art["content"],
    };

    /// <summary>What holds one thing on each cell.</summary>
    private static readonly Dictionary<string, Func<SpriteSet, MechanicDefinition>> shelves = new()
    {
        ["conveyor"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.214.jamconveyor", displayName = "Jam conveyor", description = "شیشههای مربا را از تسمه بردار",
            mode = JarShelf, hits = 2, footprint = (3, 1), goalUnit = ClearedCell, rotateContents = true,
            defaultSkin = WithShelfSprites(art, art.CreateSkin(Glass, "content_0")),
        },
        ["jamshelf"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.214.jamshelf", displayName = "Jam shelf", description = "شیشههای مربا را از قفسه بردار",
            mode = JarShelf, hits = 2, footprint = (3, 2), goalUnit = ClearedCell, releaseClearedCells = true,
            defaultSkin = WithShelfSprites(art, art.CreateSkin(Glass, "content_0")),
        },
        ["kites"] = static art => new()
        {
            name = art.Name, targetId = "brenmar.213.kiteworkshop", displayName = "Kite workshop", description = "بادبادکها را هوا کن",
            mode = JarShelf, hits = 2, footprint = (3, 2), goalUnit = ClearedCell, releaseClearedCells = true,
            defaultSkin = WithShelfSprites(art, art.CreateSkin(Leaf, "content_1")),
        },
    };

    /// <summary>
    /// Gives a shelf its frame as the only progress sprite, so the frame does not change with
    /// progress, and two content sprites. That 2 is fixed here and equals the hits of the three
    /// shelves that call this method; a shelf with another number of hits would need the count as a
    /// parameter. The sprite name given to CreateSkin is not touched, which lets kites choose
    /// content_1 where the jam shelves choose content_0. The "adrift" skin starts from the result
    /// for kites and replaces both content sprites, so it depends on this order of two.
    /// </summary>
    private static MechanicSkin WithShelfSprites(SpriteSet art, MechanicSkin skin) => skin with
    {
        progressSprites = [art["frame"]],
        collectionSprites = art.NumberedSprites("content", 2),
    };
}
