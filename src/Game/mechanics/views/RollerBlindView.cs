namespace Tarnvik.Mechanics;

/// <summary>A blind that rolls up smoothly, row by row or column by column, towards the side it hangs from.</summary>
internal abstract class RollerBlindView : MechanicView
{
    private const float RollUpSeconds = 0.18f;

    private float? rollUpStartTime;
    private bool isRollingUp = true;

    protected RollerBlindView(MechanicInstance owner) : base(owner) => BlindLayout = owner.Definition.GetBlindLayout(owner.Placement);

    protected MechanicBlindLayout BlindLayout { get; }

    /// <summary>How much of the last step is still to be seen.</summary>
    protected float RemainingStepFraction { get; private set; }

    /// <summary>Rows or columns that are still covered.</summary>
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
