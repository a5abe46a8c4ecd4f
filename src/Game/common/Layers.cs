namespace Tarnvik.Common;

/// <summary>The drawing layers of the game, from back to front.</summary>
public static class Layers
{
    /// <summary>The picture behind everything.</summary>
    public const int Ground = -1;

    public const int Default = 0;

    /// <summary>Pieces that are still above the board: drawn like the others, but only inside the board's area.</summary>
    public const int ItemMask = 1;

    /// <summary>What special pieces do: flying bears, lightning, bursts.</summary>
    public const int Effects = 2;

    /// <summary>The panel of the level with its goals.</summary>
    public const int LevelPanel = 5;

    /// <summary>Flights of collected pieces and what must be seen above the panels.</summary>
    public const int Ui = 10;

    /// <summary>Windows, above everything of the level.</summary>
    public const int Windows = 20;

    /// <summary>What the log calls a layer.</summary>
    public static string NameOf(int layer) => layer switch
    {
        Ground => "Ground",
        Default => "Default",
        ItemMask => "Item mask",
        Effects => "Effects",
        LevelPanel => "Level panel",
        Ui => "UI",
        Windows => "Windows",
        _ => $"{layer}",
    };
}
