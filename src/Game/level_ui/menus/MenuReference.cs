namespace Tarnvik.LevelUi;

/// <summary>The windows that open before, during and after a level. A window is null if the scene doesn't have it.</summary>
public sealed class MenuReference : Component
{
    private static readonly PerWorldValue<MenuReference?> instance = new();

    public static MenuReference? THIS => instance.Value.NullIfDestroyed();

    /// <summary>The window in which the player starts a level.</summary>
    public SceneObject? MenuPlay { get; init; }

    public SceneObject? MenuComplete { get; init; }
    public SceneObject? MenuFailed { get; init; }

    /// <summary>The window that offers to continue a lost level.</summary>
    public SceneObject? PreFailed { get; init; }

    public SceneObject? Settings { get; init; }
    public SceneObject? BoostShop { get; init; }

    /// <summary>The window that sells hearts.</summary>
    public SceneObject? LiveShop { get; init; }

    /// <summary>The window that sells coins, despite the name of this property.</summary>
    public SceneObject? GemsShop { get; init; }

    public Action? ReturnToMainPage { get; init; }

    /// <summary>True while a window is open or closing. The map behind the window then ignores taps.</summary>
    public bool IsMenuOpen => IsAnyWindowOpen(includeClosing: true);

    /// <summary>
    /// True while a window is open. Most windows no longer count when they begin to close, so that the buttons around the map reappear early.
    /// </summary>
    public bool ShouldHideMapControls => IsAnyWindowOpen(includeClosing: false);

    protected override void OnCreated() => instance.Value = this;

    private bool IsAnyWindowOpen(bool includeClosing)
    {
        for (var i = 0; i < Object.Children.Count; i++)
        {
            if (Object.Children[i] is Window { Active: true } window && (includeClosing || !window.IsClosing)) return true;
        }
        return GemsShop is { Active: true } || MessageWindow.IsOpen;
    }
}
