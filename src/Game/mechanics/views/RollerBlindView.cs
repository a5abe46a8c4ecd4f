namespace Tarnvik.Mechanics;

/// <summary>Base class for drawing roller blinds that roll up smoothly. Each hit opens one row or column, beginning at the loose end of the blind.</summary>
internal abstract class RollerBlindView : BoardObjectView
{
    private const float RollUpSeconds = 0.18f;

    private float? rollUpStartTime;
    private bool isRollingUp = true;

    protected RollerBlindView(MechanicInstance owner) : base(owner) => BlindLayout = owner.Definition.GetBlindLayout(owner.Placement);

    protected MechanicBlindLayout BlindLayout { get; }

    /// <summary>
    /// Decreases from 1 to 0 while a hit rolls the blind up by one row or column. 0.25 means that a quarter of this row or column is still covered.
    /// </summary>
    protected float RemainingRollUpFraction { get; private set; }

    /// <summary>The number of rows or columns that are still covered, including a fraction while the blind is rolling up.</summary>
    protected float CoveredLengthInCells => State.Remaining + RemainingRollUpFraction;

    public override void OnHitAccepted(in BoardObjectHitOutcome outcome, float now)
    {
        rollUpStartTime = now;
        RemainingRollUpFraction = 1;
        isRollingUp = true;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (!isRollingUp) return false;
        RemainingRollUpFraction = rollUpStartTime is { } startTime ? 1 - Math.Clamp((now - startTime) / RollUpSeconds, 0, 1) : 0;
        Refresh();
        isRollingUp = RemainingRollUpFraction > 0;
        if (!isRollingUp && RemovalTime != null) RootObject.Destroy();
        return false;
    }
}
