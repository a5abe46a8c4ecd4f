namespace Tarnvik.Board;

/// <summary>Data that is kept when another scene is loaded.</summary>
public static class CrosssceneData
{
    private static readonly PerWorldValue<bool> hasWonLevel = new();

    /// <summary>True if a level was won since the map was last shown.</summary>
    public static bool win { get => hasWonLevel.Value; set => hasWonLevel.Value = value; }
}
