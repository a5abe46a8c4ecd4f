namespace Tarnvik.Board;

/// <summary>What outlives a scene.</summary>
public static class CrosssceneData
{
    private static readonly PerWorldValue<bool> hasWonLevel = new();

    /// <summary>A level was won since the map was last shown.</summary>
    public static bool win { get => hasWonLevel.Value; set => hasWonLevel.Value = value; }
}
