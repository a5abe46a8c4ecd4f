/*
 * Checks a skin against the mode of its object and returns the first problem as a message, or
 * null. ValidateSkin is the entry point: covers and shelves each have one check of their own, and
 * the other modes pass through the slot, creature and body checks until one of them objects.
 * Within a check, GetFirstError takes a list of conditions in order of priority, so the order of
 * the entries decides which message is shown. Nothing here changes the definition or the skin.
 */
using static Tarnvik.Mechanics.MechanicMode;

namespace Tarnvik.Mechanics;

/// <summary>Checks whether a skin has all the sprites that its object needs.</summary>
public static partial class MechanicValidation
{
    /// <summary>Returns an error message, or null if the skin fits the object.</summary>
    public static string? ValidateSkin(MechanicDefinition definition, MechanicSkin? skin)
    {
        // This comes first because the checks below read the skin's members without testing it for
        // null.
        if (skin == null) return "Choose an appearance.";
        // The ?? chain runs the next check only if the one before it returned null. The body check
        // comes last, so its general message about a visible sprite appears only when nothing more
        // specific was found.
        return definition.mode switch
        {
            CoverGrid => ValidateCoverSkin(skin),
            JarShelf => ValidateShelfSkin(definition, skin),
            _ => ValidateSlotSkin(definition, skin) ?? ValidateCreatureSkin(definition, skin) ?? ValidateBodySkin(definition, skin),
        };
    }

    /// <summary>
    /// An empty array has no missing sprite and gives false. Where sprites are compulsory, a
    /// separate check of the length is therefore needed.
    /// </summary>
    private static bool HasMissingSprite(Sprite?[] sprites) => Array.IndexOf(sprites, null) >= 0;

    /// <summary>
    /// The caller evaluates all conditions before this method runs, even those after the first
    /// wrong one. Each condition must therefore work by itself and can't rely on an earlier entry
    /// having passed.
    /// </summary>
    private static string? GetFirstError(params (bool IsWrong, string Message)[] checks)
    {
        foreach (var (wrong, message) in checks)
        {
            if (wrong) return message;
        }
        return null;
    }

    private static string? ValidateCoverSkin(MechanicSkin skin)
    {
        // Without cover stages, the progress sprites serve as the tiles. The connected cover is
        // still counted against coverStages alone: three stages need 16 * 3 = 48 sprites, and with
        // no stages any connected sprites are refused. The painted details are the one array here
        // that may hold null entries, so only their count is checked.
        var tiles = skin.coverStages.Length > 0 ? skin.coverStages : skin.progressSprites;
        var connected = skin.connectedCoverTiles.Length;
        return GetFirstError(
            (skin.paintedCoverStages.Length > 0 && !skin.HasPaintedCover, "Painted cover needs three surface pictures."),
            (HasMissingSprite(skin.paintedCoverStages), "Every painted cover surface needs a picture."),
            (skin.paintedCoverDetails.Length is not (0 or 3), "Painted cover motifs need three damage-stage slots; empty slots are allowed."),
            (skin.roundedCoverTiles.Length > 0 && !skin.HasRoundedCover, "Rounded cover needs 47 shapes per stage (141 sprites)."),
            (HasMissingSprite(skin.roundedCoverTiles), "Rounded cover sprites must all be assigned."),
            (connected > 0 && !skin.HasConnectedCover, "A connected cover needs 16 neighbour sprites for every layer state."),
            (HasMissingSprite(skin.connectedCoverTiles), "Every connected cover neighbour sprite must be assigned."),
            (connected > 0 && connected != 16 * skin.coverStages.Length, "Connected cover and layer-state counts must match."),
            (tiles.Length == 0, "A cover needs at least one opaque tile picture."),
            (HasMissingSprite(tiles), "Every cover tile stage needs a picture."));
    }

    /// <summary>
    /// FirstOrDefault lets an empty array and an empty first slot give the same message. There may
    /// be more content pictures than hits, but none may be null: with hits = 3, two pictures fail
    /// and four complete ones pass.
    /// </summary>
    private static string? ValidateShelfSkin(MechanicDefinition definition, MechanicSkin skin) => GetFirstError(
        (!skin.hideShelfFrame && skin.progressSprites.FirstOrDefault() == null, "A shelf needs an empty frame picture."),
        (skin.collectionSprites.Length < definition.hits, "A shelf needs one content picture for each damage stage."),
        (HasMissingSprite(skin.collectionSprites), "Every shelf damage stage needs a picture."));

    /// <summary>
    /// Checks what lies in the slots, then the optional colour palette. An independent tray piece
    /// skips the checks for each mode, but not those of the palette.
    /// </summary>
    private static string? ValidateSlotSkin(MechanicDefinition definition, MechanicSkin skin)
    {
        var mode = definition.mode;
        var slots = definition.colorSequence;
        var palette = skin.collectionPaletteSprites;
        // Both collection modes need exactly one picture per entry of colorSequence. Slot
        // positions are optional, but if there are any, their number must match too: three slots
        // take either no positions or three.
        var isCollection = mode is ColorRescue or ColorCollection;
        if (skin.directionalPieceSprite != null)
        {
            if (mode != MechanicMode.Layers) return "Independent tray pieces require Layers mode.";
        }
        else if (GetFirstError(
            (mode == RelayLantern && skin.closedSprite == null, "A relay lantern needs a shielded picture."),
            (mode == SquirrelNest && skin.birdIdle == null, "A squirrel nest needs a standalone animal picture."),
            (isCollection && skin.collectionSlotPositions.Length > 0 && skin.collectionSlotPositions.Length != slots.Length,
                "Food bowl count must equal the number of collection slots."),
            (isCollection && skin.collectionSprites.Length != slots.Length, "Color collection needs one picture per slot."),
            (isCollection && HasMissingSprite(skin.collectionSprites), "Every collection slot needs a picture.")) is { } error) return error;
        // An empty palette is allowed. The indexes in the sequence are compared only with a
        // palette of four, so a sequence containing 4 is refused with four textures but gets
        // through this check with six.
        return GetFirstError(
            (palette.Length is not (0 or 4 or 6), "Color-specific content needs four or six textures in game-palette order."),
            (HasMissingSprite(palette), "Every palette color needs a content texture."),
            (palette.Length == 4 && Array.Exists(slots, static color => color is < 0 or > 3),
                "A four-color content palette requires sequence indexes 0 through 3."));
    }

    private static string? ValidateCreatureSkin(MechanicDefinition definition, MechanicSkin skin)
    {
        var mode = definition.mode;
        // The idle picture is asked for through GetIdleTarget, while a color rescue below needs
        // birdIdle itself.
        var hasFlightSprites = skin.GetIdleTarget() != null && skin is { birdBlink: not null, birdWingsUp: not null, birdWingsDown: not null };
        // The limit for the lamps is clamped first, so a setting of 0 still requires one lamp
        // sprite. The last entry has no condition on the mode: a gap in coverStages is an error
        // for each object that gets here, while an empty array is not.
        return GetFirstError(
            (mode == ColorRescue && skin.birdIdle == null, "A color rescue needs a standalone animal flight picture."),
            (mode == Mailbox && skin.closedSprite == null, "A content dispenser needs an empty-body picture."),
            (mode is CagedFalling or FallingBird && !hasFlightSprites, "A bird needs idle, blink, wings-up and wings-down pictures."),
            (mode == CyclingLamps && skin.lampSprites.Length < Math.Clamp(definition.cyclingPaletteLimit, 1, MechanicDefinition.MaxColors),
                "A lamp panel needs painted sprites for every configured cycling color, in candy-palette order."),
            (mode == CyclingLamps && HasMissingSprite(skin.lampSprites), "Every lamp color needs a texture."),
            (HasMissingSprite(skin.coverStages), "Every cover stage needs a picture."));
    }

    /// <summary>
    /// Segments are counted against the columns of the footprint and blinds against its rows. Modes
    /// without a case of their own only need GetSprite to find some picture for the open state.
    /// </summary>
    private static string? ValidateBodySkin(MechanicDefinition definition, MechanicSkin skin) => definition.mode switch
    {
        Container => skin is { containerCover: not null, containerOpen: not null, containerContent: not null }
            ? null : "A container needs cover, open body and content sprites.",
        Segmented => GetFirstError(
            (skin.segmentSprites.Length != definition.footprint.X, "A segmented bar needs one piece sprite per column, ordered left to right."),
            (HasMissingSprite(skin.segmentSprites), "Every segmented piece needs a visible sprite.")),
        Blinds => ValidateRollerBlindSkin(skin, definition.footprint.Y),
        _ => skin.GetSprite(0, 1, isOpen: true) != null ? null : "An appearance needs at least one visible sprite.",
    };

    private static string? ValidateRollerBlindSkin(MechanicSkin skin, int rows)
    {
        // A cloth panel decides the matter: strips and whole-state pictures are then not looked
        // at. BoardObjectView.Create also tests for the panel first when it picks the view.
        if (skin.blindPanel != null)
        {
            return skin is { blindRail: not null, blindHem: not null } ? null : "Resizable blinds need cloth, rail and hem textures.";
        }
        // Any whole-state picture commits the skin to that style. If their number is wrong, this
        // is reported, even if there is a complete set of strips as well.
        return skin.blindsStates.Length == 0
            ? GetFirstError(
                (skin.segmentSprites.Length != rows, "Blinds need one strip picture per row, from top to bottom."),
                (HasMissingSprite(skin.segmentSprites), "Every blind row needs a visible strip picture."))
            : GetFirstError(
                (!skin.HasWholeBlindStates(rows), "A blind needs one whole-object picture per remaining row count."),
                (HasMissingSprite(skin.blindsStates), "Every whole blind state needs a picture."));
    }
}
