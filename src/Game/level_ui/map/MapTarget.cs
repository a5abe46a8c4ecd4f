namespace Tarnvik.LevelUi;

/// <summary>Something on the map that a tap chooses a level with. It grows under the pointer and gives way to a press.</summary>
public abstract class MapTarget : Component, IPress, IHover
{
    private const float Over = 1.05f, Pressed = 0.95f;

    private bool isMeant;

    /// <summary>The level that it leads to.</summary>
    private protected abstract int Goal { get; }

    /// <summary>What is locked doesn't move.</summary>
    private protected virtual bool Moves => true;

    public void Enter() => Grow(Over);
    public void Leave() => Rest();

    public void Down(Touch touch)
    {
        isMeant = !LevelsMap.IsNextComing;
        Grow(Pressed);
    }

    public void Up(Touch touch) => Rest();
    public void Cancel() => Rest();

    public void Click(Touch touch)
    {
        if (!LevelsMap.GetIsClickEnabled()) return;
        if (isMeant) LevelsMap.OnLevelSelected(Goal);
        // A slow press has held the panel up.
        else if (!LevelsMap.IsNextComing) LevelsMap.OfferNext();
    }

    private protected void Rest() => Object.Scale = Vector2.One;

    private void Grow(float scale)
    {
        if (Moves && LevelsMap.GetIsClickEnabled()) Object.Scale = new Vector2(scale);
    }
}
