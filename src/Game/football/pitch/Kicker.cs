/*
 * Takes the kicker through one kick: Enter, then RunToBall, then the follow-through or the fall.
 * While he waits, UpdateIdleMotion writes Scale and Rotation in every frame, so RunToBall clears
 * the waiting flag before its own animations change them. Offset is the position of his feet, and
 * the run passes through the three poses' feet positions.
 */
namespace Tarnvik.Football;

/// <summary>Shows the footballer who takes a kick, seen from behind. This is always the captain of the team.</summary>
internal sealed class Kicker : Image
{
    private const float StepSeconds = 0.15f;

    /// <summary>
    /// The scale shrinks from 1.16 to 1.04 as the feet move up the screen from 1152 to 1048, so he
    /// seems to run away from the viewer.
    /// </summary>
    private static readonly (string Pose, Point FeetPosition, float HeightScale)
        standingPose = ("stand", (176, 1152), 1.16f),
        runningPose = ("run", (232, 1096), 1.1f),
        kickingPose = ("kick", (264, 1048), 1.04f);

    private readonly ActiveCardEffects activeEffects;
    private FootballTeam team;
    private bool isWaitingToKick;

    public Kicker(FootballTeam team, ActiveCardEffects activeCardEffects) : base("kicker")
    {
        this.activeEffects = activeCardEffects;
        this.team = team;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 338 / 352f);
        Size = (304, 352);
        Add(new FrameAction(UpdateIdleMotion));
    }

    /// <summary>Makes the kicker walk in from the left side and wait for his kick.</summary>
    public void Enter(FootballTeam newTeam)
    {
        this.CancelTweens();
        team = newTeam;
        isWaitingToKick = true;
        Rotation = 0;
        Pose(standingPose.Pose);
        this.Animate(0.35f, progress =>
        {
            Offset = standingPose.FeetPosition + (-220 * (1 - progress), 0);
            Alpha = MathF.Min(1, 3 * progress);
        }).WithEase(Easings.OutCubic);
        // Keeps him invisible until the animation takes over. It makes him opaque after a third of
        // its progress.
        Alpha = 0;
    }

    /// <summary>Makes the kicker run to the ball. Ends when his foot touches it.</summary>
    public IEnumerator RunToBall()
    {
        this.CancelTweens();
        isWaitingToKick = false;
        // The cancelled walk-in may have left him half transparent.
        Alpha = 1;
        // If both dribble effects are set, the extra one wins. Two feints take 0.18 s and sway him
        // 16 to the left, then 16 to the right. Without a feint the duration is 0.
        var feintCount = activeEffects.Has(KickEffects.total_dirble_extra_bezan) ? 2 : activeEffects.Has(KickEffects.total_drible_sade_bezan) ? 1 : 0;
        yield return this.Animate(
            0.09f * feintCount, progress => Offset = standingPose.FeetPosition + (-16 * MathF.Sin(progress * MathF.PI * feintCount), 10 * progress));
        Pose(runningPose.Pose);
        yield return MoveBetweenPoses(standingPose, runningPose);
        yield return MoveBetweenPoses(runningPose, kickingPose);
    }

    public void ShowFollowThrough()
    {
        Pose(kickingPose.Pose);
        var isOverheadKick = activeEffects.Has(KickEffects.total_shoot_bargardoon_bezan);
        var isSpinKick = activeEffects.Has(KickEffects.total_shoot_acrobat_bezan);
        var height = isOverheadKick || isSpinKick || activeEffects.Has(KickEffects.total_shoot_sade_bezan) ? 90 : 18;
        // In an overhead kick at half time, the angle is 180 degrees and the feet are 340 + 90 =
        // 430 above their start. A spin is faked by narrowing the image twice, and the minimum of
        // 0.1 keeps it from vanishing.
        this.Animate(0.5f, progress =>
        {
            var angle = isOverheadKick ? progress * MathF.Tau : 0;
            // The kicker turns around the middle of his body, but the image is positioned by his feet. So the feet must move in a circle.
            Offset = kickingPose.FeetPosition + (170 * MathF.Sin(angle), 170 * (MathF.Cos(angle) - 1) - height * MathF.Sin(progress * MathF.PI));
            Rotation = float.RadiansToDegrees(angle);
            Scale = new Vector2(isSpinKick ? MathF.Max(0.1f, MathF.Abs(MathF.Cos(progress * MathF.Tau))) : 1, 1) * kickingPose.HeightScale;
        }).OnCompleted(() => Pose(standingPose.Pose));
    }

    /// <summary>
    /// He sinks by 8 % in the first quarter and shakes twice. The sine ends at 0, so he finishes
    /// without a tilt.
    /// </summary>
    public void ShowDisappointment() => this.Animate(0.8f, progress =>
    {
        Scale = new Vector2(1, 1 - 0.08f * MathF.Min(1, 4 * progress)) * kickingPose.HeightScale;
        Rotation = 5 * MathF.Sin(progress * 2 * MathF.Tau);
    }).WithDelay(0.2f);

    /// <summary>
    /// Returns the tween, so that the caller can wait for the end of the fall.
    /// </summary>
    public Tween ShowFall() => this.Animate(0.4f, progress =>
    {
        Rotation = 84 * progress;
        Offset = kickingPose.FeetPosition + (90 * progress, 30 * progress - 70 * MathF.Sin(progress * MathF.PI));
    }).WithEase(Easings.OutQuad);

    /// <summary>
    /// Begins and ends exactly at the given poses, because the hop of 16 is 0 at both ends. So two
    /// moves join without a jump.
    /// </summary>
    private Tween MoveBetweenPoses((string, Point FeetPosition, float HeightScale) from, (string, Point FeetPosition, float HeightScale) to) =>
        this.Animate(StepSeconds, progress =>
    {
        Offset = Point.Lerp(from.FeetPosition, to.FeetPosition, progress) + (0, -16 * MathF.Sin(progress * MathF.PI));
        Scale = new Vector2(float.Lerp(from.HeightScale, to.HeightScale, progress));
        Rotation = 0;
    });

    private void Pose(string pose) => this.ShowSprite($"fb_kicker_{team.SpriteKey}_{pose}");

    private void UpdateIdleMotion()
    {
        if (!isWaitingToKick) return;
        var time = (float)World.Current.Clock.GameTime;
        // Breathes between 1 and 1.02 times the standing height. The pivot at the feet keeps them
        // on the ground.
        Scale = new Vector2(1, 1.01f + 0.01f * MathF.Sin(time * 4)) * standingPose.HeightScale;
        Rotation = activeEffects.Has(KickEffects.masti) ? 10 * MathF.Sin(time * 4) : 0;
    }
}
