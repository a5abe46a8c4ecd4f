namespace Tarnvik.Board;

/// <summary>What outlives a scene.</summary>
public static class CrosssceneData
{
    private static readonly WorldLocal<bool> won = new();

    /// <summary>A level was won since the map was last shown.</summary>
    public static bool win { get => won.Value; set => won.Value = value; }
}
