namespace Tarnvik.Mechanics;

/// <summary>The material of an object. When the object breaks, the material determines how the fragments fly and which pitch the sound has.</summary>
public enum MechanicBreakMaterial { Solid, Wood, Earth, Leaf, Petal, Glass, Honey, Foam, Soft }

public enum MechanicIdleMotion { Breathe, Sway, Bob }

/// <summary>
/// The look of an object on the board: its sprites and the numbers needed to draw them. Positions and sizes are fractions of the object's size.
/// </summary>
public sealed partial record MechanicSkin
{
    /// <summary>The name of the skin in level files.</summary>
    public string name { get; init; } = "";

    // ---- the body

    /// <summary>The sprites that the object shows one after another as the player hits it. For a shelf, the first sprite shows the empty shelf.</summary>
    public Sprite[] progressSprites { get; init; } = [];

    /// <summary>If true, <see cref="progressSprites"/> are chosen by the number of remaining steps. If false, by the fraction of completed steps.</summary>
    public bool statesRepresentRemaining { get; init; }

    /// <summary>An alternative sprite of the object, for example for a closed gate, an empty mailbox or a blinking animal.</summary>
    public Sprite? closedSprite { get; init; }

    /// <summary>The sprite of an animal while it eats. Lanterns use this property for a different sprite: the flame that flies to the next lantern.</summary>
    public Sprite? feedingSprite { get; init; }

    public Sprite? completionSprite { get; init; }
    public Color tint { get; init; } = Color.White;

    /// <summary>The images that break into fragments, one for each layer of the object.</summary>
    public Sprite[] layerBreakSprites { get; init; } = [];

    public float damageRevealDelay { get; init; }

    // ---- pieces, order and slots

    public Sprite[] segmentSprites { get; init; } = [];
    public Sprite? directionalPieceSprite { get; init; }
    public float directionalPieceYOffset { get; init; } = 0.08f;

    /// <summary>If true, the object shows three sweets at once, in the order in which the player must match their colours.</summary>
    public bool drawOrderContents { get; init; }

    public float orderSlotSpacing { get; init; } = 0.255f;
    public float orderCandySize { get; init; } = 0.48f;

    /// <summary>The sprites of a lit lamp, one for each colour.</summary>
    public Sprite[] lampSprites { get; init; } = [];

    /// <summary>One sprite for each item on the object, such as each glass on a tray. For a shelf: one sprite for each damage stage of its items.</summary>
    public Sprite[] collectionSprites { get; init; } = [];

    /// <summary>The sprites of an object's items, one for each colour. Items whose colour has no sprite here use <see cref="collectionSprites"/>.</summary>
    public Sprite[] collectionPaletteSprites { get; init; } = [];

    public Vector2[] collectionSlotPositions { get; init; } = [];
    public bool showCollectionCandyBadges { get; init; }

    /// <summary>The distance between the centres of neighbouring items, such as the glasses on a tea tray. 0 means the default distance.</summary>
    public Vector2 slotSpacing { get; init; }

    public Vector2 slotOffset { get; init; }

    /// <summary>
    /// The size of the items on an object, such as the glasses on a tea tray. The unit is the object's shorter side, and 0 means the default size.
    /// </summary>
    public float slotScale { get; init; }

    // ---- containers

    public Sprite? containerCover { get; init; }
    public Sprite? containerOpen { get; init; }
    public Sprite? containerContent { get; init; }

    /// <summary>If true, the cover's sprites already include the container's body, so the body isn't drawn separately.</summary>
    public bool coverIncludesBody { get; init; }

    /// <summary>If true, the player collects the opened container itself, so no separate items are drawn in it.</summary>
    public bool containerOpenIsTarget { get; init; }

    public Vector2[] containerSlotPositions { get; init; } = [];
    public Vector2 containerContentOffset { get; init; }
    public float containerSlotSpacing { get; init; } = 0.2f;
    public float containerContentSize { get; init; } = 0.34f;

    // ---- blinds and shelves

    /// <summary>Sprites of the whole roller blind, one for each step of opening it. The first shows the closed blind.</summary>
    public Sprite[] blindsStates { get; init; } = [];

    public Sprite? blindPanel { get; init; }
    public Sprite? blindRail { get; init; }
    public Sprite? blindHem { get; init; }

    /// <summary>If true, the cloth of a roller blind is drawn as plain strips, one for each row or column. If false, it is drawn with pleats.</summary>
    public bool simpleBlindCloth { get; init; }

    public bool hideShelfFrame { get; init; }

    // ---- covers

    /// <summary>The sprites of a cover, such as a cloth or a lid. The last one is for a cover with one remaining hit.</summary>
    public Sprite[] coverStages { get; init; } = [];

    public Sprite[] paintedCoverStages { get; init; } = [];

    /// <summary>
    /// The ornaments on a painted cover. The first is for a cell that needs three more hits, the last for one more hit. Null means no ornament.
    /// </summary>
    public Sprite?[] paintedCoverDetails { get; init; } = [];

    /// <summary>If true, the pattern of a painted cover continues from cell to cell. If false, each cell shows the whole image.</summary>
    public bool fullMaterialCover { get; init; }

    /// <summary>
    /// The tiles of a cover that continues from cell to cell without seams. Each layer has 16 tiles, because a tile's edges depend on its four neighbours.
    /// </summary>
    public Sprite[] connectedCoverTiles { get; init; } = [];

    /// <summary>
    /// The tiles of a cover with rounded edges and no seams between cells. Each of the three layers has 47 tiles for different combinations of covered
    /// neighbours.
    /// </summary>
    public Sprite[] roundedCoverTiles { get; init; } = [];

    // ---- creatures

    public Sprite? birdIdle { get; init; }
    public Sprite? birdBlink { get; init; }
    public Sprite? birdWingsUp { get; init; }
    public Sprite? birdWingsDown { get; init; }

    /// <summary>If true, the animal is visible inside its cage.</summary>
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
