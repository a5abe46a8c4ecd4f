namespace Tarnvik.Mechanics;

/// <summary>How the shards of an object fly.</summary>
public enum MechanicBreakMaterial { Solid, Wood, Earth, Leaf, Petal, Glass, Honey, Foam, Soft }

public enum MechanicIdleMotion { Breathe, Sway, Bob }

/// <summary>The look of an object: its pictures and the numbers that its drawing needs. Places and sizes are shares of the body.</summary>
public sealed partial record MechanicSkin
{
    /// <summary>What levels call it.</summary>
    public string name { get; init; } = "";

    // ---- the body

    /// <summary>One picture for each step, or fewer, shared evenly. The first is also the frame of a shelf and the cage of a bird.</summary>
    public Sprite[] progressSprites { get; init; } = [];

    /// <summary><see cref="progressSprites"/> are chosen by the steps that are left.</summary>
    public bool statesRepresentRemaining { get; init; }

    /// <summary>Closed, eyes shut, wanting a special piece, or an empty mailbox.</summary>
    public Sprite? closedSprite { get; init; }

    /// <summary>While it eats; also the flame of a relay.</summary>
    public Sprite? feedingSprite { get; init; }

    public Sprite? completionSprite { get; init; }
    public Color tint { get; init; } = Color.White;

    /// <summary>What breaks off with each layer.</summary>
    public Sprite[] layerBreakSprites { get; init; } = [];

    public float damageRevealDelay { get; init; }

    // ---- pieces, order and slots

    public Sprite[] segmentSprites { get; init; } = [];
    public Sprite? directionalPieceSprite { get; init; }
    public float directionalPieceYOffset { get; init; } = 0.08f;

    /// <summary>A sequence shows three sweets of its order.</summary>
    public bool drawOrderContents { get; init; }

    public float orderSlotSpacing { get; init; } = 0.255f;
    public float orderCandySize { get; init; } = 0.48f;

    /// <summary>One for each colour.</summary>
    public Sprite[] lampSprites { get; init; } = [];

    /// <summary>By slot; on shelves by hit.</summary>
    public Sprite[] collectionSprites { get; init; } = [];

    /// <summary>By the colour that a slot wants.</summary>
    public Sprite[] collectionPaletteSprites { get; init; } = [];

    public Vector2[] collectionSlotPositions { get; init; } = [];
    public bool showCollectionCandyBadges { get; init; }

    /// <summary>0 is automatic.</summary>
    public Vector2 slotSpacing { get; init; }

    public Vector2 slotOffset { get; init; }

    /// <summary>0 is automatic.</summary>
    public float slotScale { get; init; }

    // ---- containers

    public Sprite? containerCover { get; init; }
    public Sprite? containerOpen { get; init; }
    public Sprite? containerContent { get; init; }

    /// <summary>The pictures of the cover show the body, too.</summary>
    public bool coverIncludesBody { get; init; }

    /// <summary>The opened container itself is what is collected.</summary>
    public bool containerOpenIsTarget { get; init; }

    public Vector2[] containerSlotPositions { get; init; } = [];
    public Vector2 containerContentOffset { get; init; }
    public float containerSlotSpacing { get; init; } = 0.2f;
    public float containerContentSize { get; init; } = 0.34f;

    // ---- blinds and shelves

    /// <summary>One picture of the whole blind for each step.</summary>
    public Sprite[] blindsStates { get; init; } = [];

    public Sprite? blindPanel { get; init; }
    public Sprite? blindRail { get; init; }
    public Sprite? blindHem { get; init; }

    /// <summary>One strip of cloth for each row or column instead of pleats.</summary>
    public bool simpleBlindCloth { get; init; }

    public bool hideShelfFrame { get; init; }

    // ---- covers

    /// <summary>Plain tiles, or what stands in the place of a cover in lists; the last one is for one point.</summary>
    public Sprite[] coverStages { get; init; } = [];

    public Sprite[] paintedCoverStages { get; init; } = [];

    /// <summary>Ornaments on the painted cover; some may be missing.</summary>
    public Sprite?[] paintedCoverDetails { get; init; } = [];

    /// <summary>The pictures of a painted cover run on across its cells.</summary>
    public bool fullMaterialCover { get; init; }

    /// <summary>16 tiles for each number of points, by the sides that join.</summary>
    public Sprite[] connectedCoverTiles { get; init; } = [];

    /// <summary>47 shapes for each of three surfaces.</summary>
    public Sprite[] roundedCoverTiles { get; init; } = [];

    // ---- creatures

    public Sprite? birdIdle { get; init; }
    public Sprite? birdBlink { get; init; }
    public Sprite? birdWingsUp { get; init; }
    public Sprite? birdWingsDown { get; init; }

    /// <summary>The creature is seen in its cage.</summary>
    public bool renderTargetUnderCover { get; init; }

    // ---- the goal

    public Sprite? targetIcon { get; init; }
    public string targetDisplayName { get; init; } = "";
    public string targetDescription { get; init; } = "";
    public bool flyToTargetOnComplete { get; init; }

    // ---- breaking

    public Sprite? debrisSprite { get; init; }
    public Sprite[] debrisVariants { get; init; } = [];
    public Sprite? dustSprite { get; init; }
    public Sprite? impactSprite { get; init; }
    public Sprite? shockwaveSprite { get; init; }
    public Sprite? sparkleSprite { get; init; }
    public MechanicBreakMaterial breakMaterial { get; init; }

    // ---- motion

    public bool animateIdle { get; init; } = true;
    public float idleAmount { get; init; } = 0.018f;
    public MechanicIdleMotion idleMotion { get; init; }
    public float idleSpeed { get; init; } = 2.1f;
    public float hitDuration { get; init; } = 0.16f;
    public float completionDuration { get; init; } = 0.24f;
}
