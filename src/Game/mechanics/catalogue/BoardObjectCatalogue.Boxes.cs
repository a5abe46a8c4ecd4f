/*
 * Maps object keys to functions that build a definition together with its skin. The lambdas run
 * when a caller invokes them, so filling the two tables looks up no sprites, and a call returns a
 * new definition. The mode decides which other settings matter: containers set coverHits and
 * contentCount, while the remaining entries set hits. Containers pass their skin through
 * AddContainerSprites and shelves through AddShelfSprites, and a "with" block after such a call
 * overrides what the helper set. Hit counts and sprite counts are separate literals: the vase has
 * hits = 3 and asks for 3 "body" sprites, so change them together.
 */
using static Tarnvik.Mechanics.MechanicBreakMaterial;
using static Tarnvik.Mechanics.MechanicGoalUnit;
using static Tarnvik.Mechanics.MechanicIdleMotion;
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

internal static partial class BoardObjectCatalogue
{
    /// <summary>Definitions of objects that the player must hit several times, such as a vase or a cupboard. Each function creates one definition.</summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>> breakableDefinitionFactories = new()
    {
        ["nougat"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.segmented.cindral", displayName = "Nougat bar", description = "نوار گز را بشکن",
            mode = Segmented, hits = 3, footprint = (3, 1), goalUnit = AcceptedStep,
            defaultSkin = spriteSet.CreateSkin(Solid, "icon") with { segmentSprites = spriteSet.GetNumberedSprites("piece", 3) },
        },
        ["vase"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.214.porcelainvase", displayName = "Porcelain vase", description = "گلدان چینی را بشکن",
            mode = MechanicMode.Layers, hits = 3, footprint = (1, 2),
            defaultSkin = spriteSet.CreateSkin(Glass, "icon") with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 3),
                statesRepresentRemaining = true,
                layerBreakSprites = spriteSet.GetNumberedSprites("body", 3),
                damageRevealDelay = 0.07f,
                debrisVariants = [spriteSet["shard"], spriteSet["petal"]],
            },
        },
        ["puffs"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "tarnvik.creampuffs", displayName = "Cream puffs", description = "جعبهٔ نان خامهای را خالی کن",
            mode = MechanicMode.Layers, hits = 4, footprint = (2, 2),
            defaultSkin = spriteSet.CreateSkin(Soft, "piece") with
            {
                progressSprites = spriteSet.GetNumberedSprites("body", 1),
                directionalPieceSprite = spriteSet["piece"],
                directionalPieceYOffset = 0.04f,
                hitDuration = 0.28f,
                completionDuration = 0.4f,
            },
        },
        ["cupboard"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.cookie.cupboard", displayName = "Cookie cupboard", description = "شیرینیهای گنجه را بردار",
            mode = Container, coverHits = 2, contentCount = 4, footprint = (2, 2), goalUnit = CollectedContent,
            defaultSkin = AddContainerSprites(spriteSet, spriteSet.CreateSkin(Wood, "content"), 2) with
            {
                containerContentSize = 0.33f,
                containerContentOffset = new(0, -0.0425f),
                containerSlotSpacing = 0.1825f,
            },
        },
        ["rose"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.29.butterflyrose3", displayName = "Rose with butterflies",
            description = "پروانههای گل سرخ را آزاد کن",
            mode = Container, coverHits = 2, contentCount = 3, footprint = (2, 2), goalUnit = CollectedContent, compactContainerLayout = true,
            defaultSkin = AddContainerSprites(spriteSet, spriteSet.CreateSkin(Petal, "content", Breathe), 2) with
            {
                containerContentSize = 0.36f,
                containerSlotPositions = [new(-0.2f, 0.15f), new(0.21f, 0.12f), new(0, -0.2f)],
            },
        },
        ["leaf"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.210.ladybugleaf", displayName = "Leaf with ladybirds", description = "کفشدوزکها را بیدار کن",
            mode = Container, coverHits = 1, contentCount = 4, footprint = (2, 2), goalUnit = CollectedContent,
            defaultSkin = AddContainerSprites(spriteSet, spriteSet.CreateSkin(Leaf, "content", Sway), 1) with
            {
                containerContentSize = 0.34f,
                containerSlotPositions = [new(-0.18f, 0.19f), new(0.19f, 0.17f), new(-0.2f, -0.17f), new(0.2f, -0.2f)],
            },
        },
        ["snail"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.210.snailshell", displayName = "Snail shell", description = "حلزون را از لاکش بیرون بیاور",
            mode = Container, coverHits = 2, contentCount = 1, goalUnit = CollectedContent,
            defaultSkin = AddContainerSprites(spriteSet, spriteSet.CreateSkin(Earth, "content", Breathe), 2) with
            {
                containerContentSize = 0.95f,
                containerOpen = spriteSet["content"],
                containerOpenIsTarget = true,
                completionSprite = spriteSet["open"],
            },
        },
        ["starpost"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.213.starpostbox", displayName = "Star postbox", description = "ستارههای صندوقچه را بگیر",
            mode = Mailbox, hits = 5, footprint = (1, 2), goalUnit = AcceptedStep, leavesWhenEmpty = true,
            defaultSkin = spriteSet.CreateSkin(
                Solid, "icon", Breathe) with
            { progressSprites = spriteSet.GetNumberedSprites("body", 1), closedSprite = spriteSet["empty"] },
        },
        ["letterbox"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.29.lettermailbox", displayName = "Letter mailbox", description = "نامهها را از صندوق پست بگیر",
            mode = Mailbox, hits = 3, goalUnit = AcceptedStep, leavesWhenEmpty = true,
            defaultSkin = spriteSet.CreateSkin(
                Solid, "icon") with
            { progressSprites = spriteSet.GetNumberedSprites("body", 1), closedSprite = spriteSet["empty"] },
        },
    };

    /// <summary>
    /// Copies the skin and replaces five of its sprite settings, so the material and idle motion
    /// given to CreateSkin stay as they were. The coverCount argument repeats the coverHits of the
    /// definition: 2 for the cupboard, rose and snail, 1 for the leaf. Nothing here compares the
    /// two, so a new hit count needs a new argument too. The caller's own "with" block runs on the
    /// result and therefore wins. For the snail, this method first sets containerOpen to "open";
    /// the entry then replaces it with "content" and uses "open" as the completionSprite instead.
    /// </summary>
    private static MechanicSkin AddContainerSprites(BoardObjectSprites spriteSet, MechanicSkin skin, int coverCount) => skin with
    {
        coverStages = spriteSet.GetNumberedSprites("cover", coverCount),
        containerCover = spriteSet["cover_0"],
        coverIncludesBody = true,
        containerOpen = spriteSet["open"],
        containerContent = spriteSet["content"],
    };

    /// <summary>Functions that define the shelves. A shelf has one item in each cell, and the player collects the items one by one.</summary>
    private static readonly Dictionary<string, Func<BoardObjectSprites, MechanicDefinition>> shelfDefinitionFactories = new()
    {
        ["conveyor"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.214.jamconveyor", displayName = "Jam conveyor", description = "شیشههای مربا را از تسمه بردار",
            mode = JarShelf, hits = 2, footprint = (3, 1), goalUnit = ClearedCell, rotateContents = true,
            defaultSkin = AddShelfSprites(spriteSet, spriteSet.CreateSkin(Glass, "content_0")),
        },
        ["jamshelf"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.214.jamshelf", displayName = "Jam shelf", description = "شیشههای مربا را از قفسه بردار",
            mode = JarShelf, hits = 2, footprint = (3, 2), goalUnit = ClearedCell, releaseClearedCells = true,
            defaultSkin = AddShelfSprites(spriteSet, spriteSet.CreateSkin(Glass, "content_0")),
        },
        ["kites"] = static spriteSet => new()
        {
            name = spriteSet.ObjectName, targetId = "brenmar.213.kiteworkshop", displayName = "Kite workshop", description = "بادبادکها را هوا کن",
            mode = JarShelf, hits = 2, footprint = (3, 2), goalUnit = ClearedCell, releaseClearedCells = true,
            defaultSkin = AddShelfSprites(spriteSet, spriteSet.CreateSkin(Leaf, "content_1")),
        },
    };

    /// <summary>
    /// Returns a copy of the skin with one "frame" sprite as the whole progress list and two
    /// numbered "content" sprites for the items. The 2 is fixed here and equals the hits = 2 of the
    /// three shelves, so a shelf with another hit count or number of pictures needs a change in
    /// this method. It does not depend on the footprint: the conveyor has 3 × 1 = 3 cells and the
    /// jam shelf 3 × 2 = 6, yet both get two content sprites. The sprite chosen in CreateSkin, such
    /// as "content_1" for the kites, is passed in separately.
    /// </summary>
    private static MechanicSkin AddShelfSprites(BoardObjectSprites spriteSet, MechanicSkin skin) => skin with
    {
        progressSprites = [spriteSet["frame"]],
        collectionSprites = spriteSet.GetNumberedSprites("content", 2),
    };
}
