namespace Tarnvik.Mechanics;

/// <summary>A blind that rolls up smoothly, row by row or column by column, towards the side it hangs from.</summary>
internal abstract class RollingView : MechanicView
{
    private const float SecondsOfRolling = 0.18f;

    private float? rolledAt;
    private bool moving = true;

    protected RollingView(MechanicInstance owner) : base(owner) => Blind = owner.Definition.GetBlindLayout(owner.Placement);

    protected MechanicBlindLayout Blind { get; }

    /// <summary>How much of the last step is still to be seen.</summary>
    protected float Trailing { get; private set; }

    /// <summary>Rows or columns that are still covered.</summary>
    protected float Covered => State.Remaining + Trailing;

    public override void Struck(in MechanicChange change, float now)
    {
        rolledAt = now;
        Trailing = 1;
        moving = true;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (!moving) return false;
        Trailing = rolledAt is { } since ? 1 - Math.Clamp((now - since) / SecondsOfRolling, 0, 1) : 0;
        Refresh();
        moving = Trailing > 0;
        if (!moving && LeftAt != null) Object.Destroy();
        return false;
    }
}
