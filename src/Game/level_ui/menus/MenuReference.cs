namespace Tarnvik.LevelUi;

/// <summary>The windows around a level. What a scene doesn't have is null.</summary>
public sealed class MenuReference : Component
{
    private static readonly PerWorldValue<MenuReference?> instance = new();

    public static MenuReference? THIS => instance.Value.NullIfDestroyed();

    /// <summary>Before a level.</summary>
    public SceneObject? MenuPlay { get; init; }

    public SceneObject? MenuComplete { get; init; }
    public SceneObject? MenuFailed { get; init; }

    /// <summary>The offer to go on.</summary>
    public SceneObject? PreFailed { get; init; }

    public SceneObject? Settings { get; init; }
    public SceneObject? BoostShop { get; init; }

    /// <summary>Sells hearts.</summary>
    public SceneObject? LiveShop { get; init; }

    /// <summary>Sells coins.</summary>
    public SceneObject? GemsShop { get; init; }

    /// <summary>The way to the main page.</summary>
    public Action? ReturnToMainPage { get; init; }

    /// <summary>A window is open: the map behind it takes no taps.</summary>
    public bool IsMenuOpen => IsAnyWindowOpen(includeClosing: true);

    /// <summary>What stands around the map makes room for a window until that closes.</summary>
    public bool ShouldHideMapControls => IsAnyWindowOpen(includeClosing: false);

    protected override void OnCreated() => instance.Value = this;

    private bool IsAnyWindowOpen(bool includeClosing)
    {
        for (var i = 0; i < Object.Children.Count; i++)
        {
            if (Object.Children[i] is Window { Active: true } window && (includeClosing || !window.IsClosing)) return true;
        }
        return GemsShop is { Active: true } || LevelNotice.IsShown;
    }
}
