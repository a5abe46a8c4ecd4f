namespace Tarnvik.Football;

/// <summary>The captain, seen from behind, who takes all of his team's kicks.</summary>
internal sealed class Kicker : Image
{
    private const float StepSeconds = 0.15f;

    private static readonly (string Pose, Point Feet, float Tall) standingPose = ("stand", (176, 1152), 1.16f), runningPose = ("run", (232, 1096), 1.1f),
        kickingPose = ("kick", (264, 1048), 1.04f);

    private readonly ActiveOptions activeOptions;
    private FootballTeam team;
    private bool isWaiting;

    public Kicker(FootballTeam team, ActiveOptions flags) : base("kicker")
    {
        this.activeOptions = flags;
        this.team = team;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 338 / 352f);
        Size = (304, 352);
        Add(new EachFrame(UpdateIdleMotion));
    }

    /// <summary>Comes in from the side.</summary>
    public void Enter(FootballTeam of)
    {
        this.StopMotion();
        team = of;
        isWaiting = true;
        Rotation = 0;
        Pose(standingPose.Pose);
        this.Animate(0.35f, share =>
        {
            Offset = standingPose.Feet + (-220 * (1 - share), 0);
            Alpha = MathF.Min(1, 3 * share);
        }).WithEase(Eases.OutCubic);
        Alpha = 0;
    }

    /// <summary>Ends in the moment in which the foot meets the ball.</summary>
    public IEnumerator RunUp()
    {
        this.StopMotion();
        isWaiting = false;
        Alpha = 1;
        var feints = activeOptions.Has(KickEffects.total_dirble_extra_bezan) ? 2 : activeOptions.Has(KickEffects.total_drible_sade_bezan) ? 1 : 0;
        yield return this.Animate(0.09f * feints, share => Offset = standingPose.Feet + (-16 * MathF.Sin(share * MathF.PI * feints), 10 * share));
        Pose(runningPose.Pose);
        yield return MoveBetweenPoses(standingPose, runningPose);
        yield return MoveBetweenPoses(runningPose, kickingPose);
    }

    public void FollowThrough()
    {
        Pose(kickingPose.Pose);
        var flips = activeOptions.Has(KickEffects.total_shoot_bargardoon_bezan);
        var spins = activeOptions.Has(KickEffects.total_shoot_acrobat_bezan);
        var height = flips || spins || activeOptions.Has(KickEffects.total_shoot_sade_bezan) ? 90 : 18;
        this.Animate(0.5f, share =>
        {
            var turn = flips ? share * MathF.Tau : 0;
            // He turns about his middle, while his place is that of his feet.
            Offset = kickingPose.Feet + (170 * MathF.Sin(turn), 170 * (MathF.Cos(turn) - 1) - height * MathF.Sin(share * MathF.PI));
            Rotation = float.RadiansToDegrees(turn);
            Scale = new Vector2(spins ? MathF.Max(0.1f, MathF.Abs(MathF.Cos(share * MathF.Tau))) : 1, 1) * kickingPose.Tall;
        }).Then(() => Pose(standingPose.Pose));
    }

    /// <summary>Sinks into himself, and shakes his head.</summary>
    public void ShowDisappointment() => this.Animate(0.8f, share =>
    {
        Scale = new Vector2(1, 1 - 0.08f * MathF.Min(1, 4 * share)) * kickingPose.Tall;
        Rotation = 5 * MathF.Sin(share * 2 * MathF.Tau);
    }).WithDelay(0.2f);

    public Tween Fall() => this.Animate(0.4f, share =>
    {
        Rotation = 84 * share;
        Offset = kickingPose.Feet + (90 * share, 30 * share - 70 * MathF.Sin(share * MathF.PI));
    }).WithEase(Eases.OutQuad);

    private Tween MoveBetweenPoses((string, Point Feet, float Tall) from, (string, Point Feet, float Tall) to) => this.Animate(StepSeconds, share =>
    {
        Offset = Point.Lerp(from.Feet, to.Feet, share) + (0, -16 * MathF.Sin(share * MathF.PI));
        Scale = new Vector2(float.Lerp(from.Tall, to.Tall, share));
        Rotation = 0;
    });

    private void Pose(string pose) => this.Show($"fb_kicker_{team.Key}_{pose}");

    private void UpdateIdleMotion()
    {
        if (!isWaiting) return;
        var time = (float)World.Current.Clock.Time;
        Scale = new Vector2(1, 1.01f + 0.01f * MathF.Sin(time * 4)) * standingPose.Tall;
        Rotation = activeOptions.Has(KickEffects.masti) ? 10 * MathF.Sin(time * 4) : 0;
    }
}
