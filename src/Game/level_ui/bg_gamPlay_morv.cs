using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Shows the background image behind the board. After each win, a random image is chosen for the next level.</summary>
public sealed class bg_gamPlay_morv(SideDecorations sides) : Component
{
    private const string Key = LevelManager.LevelBackgroundIndexKey;
    private const int Count = LevelManager.LevelBackgroundCount;

    /// <summary>The colour of the sky in each background image. The borders at the sides of a wide app window use the same colour.</summary>
    private static readonly Color[] skyColors =
    [
        Color.FromHex("#8FD0FF"), Color.FromHex("#F0A8A0"), Color.FromHex("#F09CC8"), Color.FromHex("#D0D4FF"), Color.FromHex("#C890D0"),
        Color.FromHex("#80E0F0"), Color.FromHex("#FFB070"), Color.FromHex("#90E0C8"), Color.FromHex("#A878F0"), Color.FromHex("#6070D8"),
    ];

    private SceneObject? canvas;
    private string? shownSpriteSheetName;

    /// <summary>The name of the current background image. Its sprite sheet has the same name.</summary>
    public static string BackgroundSpriteSheetName => $"level_bg_{Number}";

    private static int Number => World.Current.Storage.GetInt(Key) is >= 0 and < Count and var number ? number : 0;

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

    private static void PreloadBackground() => World.Current.Assets.PreloadSpriteSheets(BackgroundSpriteSheetName);

    private void ShowBackground()
    {
        if (shownSpriteSheetName == BackgroundSpriteSheetName) return;
        if (shownSpriteSheetName != null) World.Current.Assets.UnloadSpriteSheets(shownSpriteSheetName);
        shownSpriteSheetName = BackgroundSpriteSheetName;
        canvas?.Destroy();
        canvas = Object.Add(new Canvas(
            "CanvasBack", Layers.Background)
        {
            Children = [
                new BackgroundImage(shownSpriteSheetName, shownSpriteSheetName) { VisibleWidth = SideDecorations.WidthBetweenPillarsInLevel }]
        });
        sides.SkyColor = skyColors[Number];
    }
}
