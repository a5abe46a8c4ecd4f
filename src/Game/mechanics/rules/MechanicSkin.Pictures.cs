namespace Tarnvik.Mechanics;

/// <summary>Chooses the sprite that shows the current state of an object.</summary>
public sealed partial record MechanicSkin
{
    /// <summary>
    /// A cover, such as a quilt, has layers that hits remove one by one. The painted and rounded covers below need sprites for this many layers.
    /// </summary>
    public const int SurfaceCount = 3;

    public bool HasPaintedCover => paintedCoverStages.Length == SurfaceCount;
    public bool HasRoundedCover => roundedCoverTiles.Length == SurfaceCount * MechanicCoverTopology.TileShapeCount;
    public bool HasConnectedCover => connectedCoverTiles.Length >= 16 && connectedCoverTiles.Length % 16 == 0;
    public bool HasTiledCover => HasRoundedCover || HasConnectedCover;
    public bool UsePaintedCover => HasPaintedCover && !HasTiledCover;

    /// <summary>Returns whether a cover with this skin joins a neighbouring cover with the other skin without a visible seam.</summary>
    public bool ConnectsToCover(MechanicSkin? other)
    {
        if (other == null || UsePaintedCover != other.UsePaintedCover) return false;
        if (UsePaintedCover) return paintedCoverStages[0] == other.paintedCoverStages[0];
        return HasRoundedCover || other.HasRoundedCover
            ? HasRoundedCover && other.HasRoundedCover && roundedCoverTiles[0] == other.roundedCoverTiles[0]
            : HasConnectedCover && other.HasConnectedCover && connectedCoverTiles[0] == other.connectedCoverTiles[0];
    }

    public Sprite? GetCover(int remainingHits) => coverStages.Length == 0 ? containerCover : GetSpriteForRemainingHits(coverStages, remainingHits);

    public Sprite? GetConnectedCover(int remainingHits, int neighbourMask)
    {
        if (!HasConnectedCover) return GetCover(remainingHits);
        var stages = connectedCoverTiles.Length / 16;
        return connectedCoverTiles[Math.Clamp(stages - remainingHits, 0, stages - 1) * 16 + (neighbourMask & 15)];
    }

    public Sprite? GetRoundedCover(int remainingHits, int neighbourMask) => HasRoundedCover
        ? roundedCoverTiles[MechanicCoverTopology.Index(neighbourMask)
            + MechanicCoverTopology.TileShapeCount * Math.Clamp(SurfaceCount - remainingHits, 0, SurfaceCount - 1)]
        : GetConnectedCover(remainingHits, neighbourMask);

    public Sprite? GetSprite(int progress, int totalSteps, bool isOpen)
    {
        if (!isOpen && closedSprite != null) return closedSprite;
        if (progressSprites.Length == 0) return targetIcon;
        return statesRepresentRemaining
            ? GetSpriteForRemainingHits(progressSprites, totalSteps - progress)
            : progressSprites[Math.Min(progressSprites.Length - 1, progress * progressSprites.Length / Math.Max(totalSteps, 1))];
    }

    public Sprite? GetTargetIcon(MechanicMode mode) => targetIcon ?? mode switch
    {
        MechanicMode.Container when containerContent != null => containerContent,
        MechanicMode.Segmented when segmentSprites.Length > 0 => segmentSprites[0],
        MechanicMode.Blinds when blindsStates.Length > 0 => blindsStates[0],
        _ => GetSprite(0, 1, isOpen: true),
    };

    public Sprite? GetIdleTarget() => birdIdle ?? GetSprite(0, 1, isOpen: true);

    public bool HasWholeBlindStates(int rows) => blindsStates.Length > 0 && blindsStates.Length == rows;

    /// <summary>Returns the last sprite if one hit is left, and earlier sprites for more hits.</summary>
    private static Sprite GetSpriteForRemainingHits(Sprite[] sprites, int remainingHits) =>
        sprites[Math.Clamp(sprites.Length - Math.Max(remainingHits, 1), 0, sprites.Length - 1)];
}
