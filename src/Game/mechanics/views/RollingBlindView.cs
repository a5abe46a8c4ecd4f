namespace Tarnvik.Mechanics;

/// <summary>A blind that rolls up smoothly, row by row or column by column, towards the side it hangs from.</summary>
internal abstract class RollingBlindView : MechanicView
{
    private const float RollingSeconds = 0.18f;

    private float? rollStartedAt;
    private bool isMoving = true;

    protected RollingBlindView(MechanicInstance owner) : base(owner) => BlindLayout = owner.Definition.GetBlindLayout(owner.Placement);

    protected MechanicBlindLayout BlindLayout { get; }

    /// <summary>How much of the last step is still to be seen.</summary>
    protected float StepShareLeft { get; private set; }

    /// <summary>Rows or columns that are still covered.</summary>
    protected float CoveredSteps => State.Remaining + StepShareLeft;

    public override void OnHit(in HitOutcome change, float now)
    {
        rollStartedAt = now;
        StepShareLeft = 1;
        isMoving = true;
    }

    public override bool Animate(float now, bool idleAllowed)
    {
        if (!isMoving) return false;
        StepShareLeft = rollStartedAt is { } since ? 1 - Math.Clamp((now - since) / RollingSeconds, 0, 1) : 0;
        Refresh();
        isMoving = StepShareLeft > 0;
        if (!isMoving && LeftBoardAt != null) Object.Destroy();
        return false;
    }
}
