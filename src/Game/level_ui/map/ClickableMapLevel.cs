namespace Tarnvik.LevelUi;

/// <summary>Something on the map that a tap chooses a level with. It grows under the pointer and gives way to a press.</summary>
public abstract class ClickableMapLevel : Component, IPressHandler, IHoverHandler
{
    private const float HoverScale = 1.05f, PressedScale = 0.95f;

    private bool canClickSelectLevel;

    /// <summary>The level that it leads to.</summary>
    private protected abstract int LevelToOpen { get; }

    /// <summary>What is locked doesn't move.</summary>
    private protected virtual bool IsScaleAnimated => true;

    public void Enter() => SetScale(HoverScale);
    public void Leave() => ResetScale();

    public void Down(Touch touch)
    {
        canClickSelectLevel = !LevelsMap.IsEntryMenuPending;
        SetScale(PressedScale);
    }

    public void Up(Touch touch) => ResetScale();
    public void Cancel() => ResetScale();

    public void Click(Touch touch)
    {
        if (!LevelsMap.GetIsClickEnabled()) return;
        if (canClickSelectLevel) LevelsMap.OnLevelSelected(LevelToOpen);
        // A slow press has held the panel up.
        else if (!LevelsMap.IsEntryMenuPending) LevelsMap.ScheduleLevelEntryMenu();
    }

    private protected void ResetScale() => Object.Scale = Vector2.One;

    private void SetScale(float scale)
    {
        if (IsScaleAnimated && LevelsMap.GetIsClickEnabled()) Object.Scale = new Vector2(scale);
    }
}
