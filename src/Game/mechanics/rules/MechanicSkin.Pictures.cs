namespace Tarnvik.Mechanics;

/// <summary>Which picture belongs to which state.</summary>
public sealed partial record MechanicSkin
{
    /// <summary>A painted or rounded cover has a picture for each of so many layers.</summary>
    public const int SurfaceCount = 3;

    public bool HasPaintedCover => paintedCoverStages.Length == SurfaceCount;
    public bool HasRoundedCover => roundedCoverTiles.Length == SurfaceCount * MechanicCoverTopology.ShapeCount;
    public bool HasConnectedCover => connectedCoverTiles.Length >= 16 && connectedCoverTiles.Length % 16 == 0;
    public bool HasTiledCover => HasRoundedCover || HasConnectedCover;
    public bool UsePaintedCover => HasPaintedCover && !HasTiledCover;

    /// <summary>Covers of the two looks become one surface where they touch.</summary>
    public bool ConnectsToCover(MechanicSkin? other)
    {
        if (other == null || UsePaintedCover != other.UsePaintedCover) return false;
        if (UsePaintedCover) return paintedCoverStages[0] == other.paintedCoverStages[0];
        return HasRoundedCover || other.HasRoundedCover
            ? HasRoundedCover && other.HasRoundedCover && roundedCoverTiles[0] == other.roundedCoverTiles[0]
            : HasConnectedCover && other.HasConnectedCover && connectedCoverTiles[0] == other.connectedCoverTiles[0];
    }

    public Sprite? GetCover(int remaining) => coverStages.Length == 0 ? containerCover : SpriteForRemaining(coverStages, remaining);

    public Sprite? GetConnectedCover(int remaining, int mask)
    {
        if (!HasConnectedCover) return GetCover(remaining);
        var stages = connectedCoverTiles.Length / 16;
        return connectedCoverTiles[Math.Clamp(stages - remaining, 0, stages - 1) * 16 + (mask & 15)];
    }

    public Sprite? GetRoundedCover(int remaining, int mask) => HasRoundedCover
        ? roundedCoverTiles[MechanicCoverTopology.Index(mask) + MechanicCoverTopology.ShapeCount * Math.Clamp(SurfaceCount - remaining, 0, SurfaceCount - 1)]
        : GetConnectedCover(remaining, mask);

    public Sprite? GetSprite(int progress, int total, bool open)
    {
        if (!open && closedSprite != null) return closedSprite;
        if (progressSprites.Length == 0) return targetIcon;
        return statesRepresentRemaining
            ? SpriteForRemaining(progressSprites, total - progress)
            : progressSprites[Math.Min(progressSprites.Length - 1, progress * progressSprites.Length / Math.Max(total, 1))];
    }

    public Sprite? GetTargetIcon(MechanicMode mode) => targetIcon ?? mode switch
    {
        MechanicMode.Container when containerContent != null => containerContent,
        MechanicMode.Segmented when segmentSprites.Length > 0 => segmentSprites[0],
        MechanicMode.Blinds when blindsStates.Length > 0 => blindsStates[0],
        _ => GetSprite(0, 1, open: true),
    };

    public Sprite? GetIdleTarget() => birdIdle ?? GetSprite(0, 1, open: true);

    public bool HasWholeBlindStates(int rows) => blindsStates.Length > 0 && blindsStates.Length == rows;

    /// <summary>The last picture is for the last step, earlier ones for more.</summary>
    private static Sprite SpriteForRemaining(Sprite[] pictures, int remaining) =>
        pictures[Math.Clamp(pictures.Length - Math.Max(remaining, 1), 0, pictures.Length - 1)];
}
