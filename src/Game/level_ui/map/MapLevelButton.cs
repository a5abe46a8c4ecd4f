namespace Tarnvik.LevelUi;

/// <summary>Base class of buttons on the map that choose a level. The button grows under the pointer and shrinks while it is pressed.</summary>
public abstract class MapLevelButton : Component, IPressHandler, IHoverHandler
{
    private const float HoverScale = 1.05f, PressedScale = 0.95f;

    private bool canSelectLevel;

    private protected abstract int LevelToOpen { get; }

    /// <summary>True if the button changes its size when the player points at it or presses it. The buttons of locked levels don't.</summary>
    private protected virtual bool IsScaleAnimated => true;

    public void Enter() => SetScale(HoverScale);
    public void Leave() => ResetScale();

    public void Down(Touch touch)
    {
        // If the start window is about to open, don't choose another level. The player probably wanted to press a button in that window, but was too early.
        canSelectLevel = !LevelsMap.IsLevelStartMenuPending;
        SetScale(PressedScale);
    }

    public void Up(Touch touch) => ResetScale();
    public void Cancel() => ResetScale();

    public void Click(Touch touch)
    {
        if (!LevelsMap.GetIsClickEnabled()) return;
        if (canSelectLevel) LevelsMap.OnLevelSelected(LevelToOpen);
        // The start window of the next level was about to open, but a long press has prevented this. Schedule the window again.
        else if (!LevelsMap.IsLevelStartMenuPending) LevelsMap.ScheduleLevelStartMenu();
    }

    private protected void ResetScale() => Object.Scale = Vector2.One;

    private void SetScale(float scale)
    {
        if (IsScaleAnimated && LevelsMap.GetIsClickEnabled()) Object.Scale = new Vector2(scale);
    }
}
