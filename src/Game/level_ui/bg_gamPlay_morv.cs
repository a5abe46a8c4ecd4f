using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>The picture behind the board. Each win draws the number of the next, which comes with the next level.</summary>
public sealed class bg_gamPlay_morv : Component
{
    private const string Key = LevelManager.BackgroundKey;
    private const int Count = LevelManager.Backgrounds;

    private SceneObject? canvas;
    private string? shown;

    /// <summary>The name of the picture that is due, which is that of its sheet, too.</summary>
    public static string Chosen
    {
        get
        {
            var number = World.Current.Store.Int(Key);
            return $"level_bg_{(number >= 0 && number < Count ? number : 0)}";
        }
    }

    protected override void OnEnabled()
    {
        Show();
        LevelManager.OnMenuPlay += ReadAhead;
        LevelManager.OnEnterGame += Show;
    }

    protected override void OnDisabled()
    {
        LevelManager.OnMenuPlay -= ReadAhead;
        LevelManager.OnEnterGame -= Show;
    }

    private static void ReadAhead() => World.Current.Assets.ReadAhead(Chosen);

    private void Show()
    {
        if (shown == Chosen) return;
        if (shown != null) World.Current.Assets.Drop(shown);
        shown = Chosen;
        canvas?.Destroy();
        canvas = Object.Add(new Canvas("CanvasBack", Layers.Ground)
        {
            Children = [new Scenery(shown, shown), new Drawing("sides", Scenery.DimSides) { Anchor = Anchor.Window }],
        });
    }
}
