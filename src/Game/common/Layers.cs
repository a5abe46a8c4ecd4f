namespace Tarnvik.Common;

/// <summary>The drawing layers of the game, from back to front.</summary>
public static class Layers
{
    public const int Background = -1;

    public const int Default = 0;

    /// <summary>The layer for new pieces that fall onto the board. A mask hides the pieces while they are still above the board.</summary>
    public const int MaskedNewPieces = 1;

    /// <summary>Everything between the pieces and the panels, such as flying bears, lightning, explosions and points.</summary>
    public const int Effects = 2;

    /// <summary>The interface of the level and of the map, such as the panel with the goals, the booster bar and the icons on the map.</summary>
    public const int LevelPanel = 5;

    /// <summary>Collected pieces that fly to the goals, and everything else that must be in front of the panels.</summary>
    public const int InFrontOfPanels = 10;

    public const int Windows = 20;

    public static string GetLayerName(int layer) => layer switch
    {
        Background => "Ground",
        Default => "Default",
        MaskedNewPieces => "Item mask",
        Effects => "Effects",
        LevelPanel => "Level panel",
        InFrontOfPanels => "UI",
        Windows => "Windows",
        _ => $"{layer}",
    };
}
