namespace Tarnvik.Mechanics;

/// <summary>
/// Base class for drawing blinds that roll up smoothly. They open by one row or column at each hit, towards the side where they are attached.
/// </summary>
internal abstract class RollerBlindView : MechanicView
{
    private const float RollUpSeconds = 0.18f;

    private float? rollUpStartTime;
    private bool isRollingUp = true;

    protected RollerBlindView(MechanicInstance owner) : base(owner) => BlindLayout = owner.Definition.GetBlindLayout(owner.Placement);

    protected MechanicBlindLayout BlindLayout { get; }

    /// <summary>The share of the last opened row or column that is still covered during the animation. It decreases from 1 to 0.</summary>
    protected float RemainingStepFraction { get; private set; }

    /// <summary>The number of rows or columns that are still covered. It isn't a whole number while the blind moves.</summary>
    protected float CoveredRowsOrColumns => State.Remaining + RemainingStepFraction;

    public override void OnHitAccepted(in MechanicHitOutcome outcome, float now)
    {
        rollUpStartTime = now;
        RemainingStepFraction = 1;
        isRollingUp = true;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (!isRollingUp) return false;
        RemainingStepFraction = rollUpStartTime is { } startTime ? 1 - Math.Clamp((now - startTime) / RollUpSeconds, 0, 1) : 0;
        Refresh();
        isRollingUp = RemainingStepFraction > 0;
        if (!isRollingUp && LeaveBoardTime != null) ViewObject.Destroy();
        return false;
    }
}
