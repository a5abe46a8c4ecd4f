using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The picture behind the board. Each win draws the number of the next, which comes with the next level.</summary>
public sealed class bg_gamPlay_morv(SideBorders sides) : Component
{
    private const string Key = LevelManager.BackgroundKey;
    private const int Count = LevelManager.BackgroundCount;

    /// <summary>The air of each picture, for the sides.</summary>
    private static readonly Color[] skyColors =
    [
        Color.Hex("#8FD0FF"), Color.Hex("#F0A8A0"), Color.Hex("#F09CC8"), Color.Hex("#D0D4FF"), Color.Hex("#C890D0"),
        Color.Hex("#80E0F0"), Color.Hex("#FFB070"), Color.Hex("#90E0C8"), Color.Hex("#A878F0"), Color.Hex("#6070D8"),
    ];

    private SceneObject? canvas;
    private string? shownSheet;

    /// <summary>The name of the picture that is due, which is that of its sheet, too.</summary>
    public static string SheetName => $"level_bg_{Number}";

    private static int Number => World.Current.Store.Int(Key) is >= 0 and < Count and var number ? number : 0;

    protected override void OnEnabled()
    {
        ShowBackground();
        LevelManager.OnMenuPlay += PreloadBackground;
        LevelManager.OnEnterGame += ShowBackground;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnMenuPlay -= PreloadBackground;
        LevelManager.OnEnterGame -= ShowBackground;
    }

    private static void PreloadBackground() => World.Current.Assets.PreloadSheets(SheetName);

    private void ShowBackground()
    {
        if (shownSheet == SheetName) return;
        if (shownSheet != null) World.Current.Assets.DropSheets(shownSheet);
        shownSheet = SheetName;
        canvas?.Destroy();
        canvas = Object.Add(new Canvas("CanvasBack", Layers.Ground) { Children = [new BackgroundImage(shownSheet, shownSheet) { VisibleWidth = SideBorders.LevelOpeningWidth }] });
        sides.SkyColor = skyColors[Number];
    }
}
