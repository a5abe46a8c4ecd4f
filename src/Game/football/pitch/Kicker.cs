namespace Tarnvik.Football;

/// <summary>The captain, seen from behind, who takes all of his team's kicks.</summary>
internal sealed class Kicker : Image
{
    private const float StepSeconds = 0.15f;

    private static readonly (string Pose, Point Feet, float Tall) stand = ("stand", (176, 1152), 1.16f), run = ("run", (232, 1096), 1.1f),
        kick = ("kick", (264, 1048), 1.04f);

    private readonly OptionFlags flags;
    private Squad team;
    private bool waits;

    public Kicker(Squad team, OptionFlags flags) : base("kicker")
    {
        this.flags = flags;
        this.team = team;
        Anchor = Anchor.TopLeft;
        Pivot = (0.5f, 338 / 352f);
        Size = (304, 352);
        Add(new EachFrame(Idle));
    }

    /// <summary>Comes in from the side.</summary>
    public void Enter(Squad of)
    {
        this.StopMotion();
        team = of;
        waits = true;
        Rotation = 0;
        Pose(stand.Pose);
        this.Animate(0.35f, share =>
        {
            Offset = stand.Feet + (-220 * (1 - share), 0);
            Alpha = MathF.Min(1, 3 * share);
        }).With(Eases.OutCubic);
        Alpha = 0;
    }

    /// <summary>Ends in the moment in which the foot meets the ball.</summary>
    public IEnumerator RunUp()
    {
        this.StopMotion();
        waits = false;
        Alpha = 1;
        var feints = flags.Has(KickEffects.total_dirble_extra_bezan) ? 2 : flags.Has(KickEffects.total_drible_sade_bezan) ? 1 : 0;
        yield return this.Animate(0.09f * feints, share => Offset = stand.Feet + (-16 * MathF.Sin(share * MathF.PI * feints), 10 * share));
        Pose(run.Pose);
        yield return Step(stand, run);
        yield return Step(run, kick);
    }

    public void Strike()
    {
        Pose(kick.Pose);
        var flips = flags.Has(KickEffects.total_shoot_bargardoon_bezan);
        var spins = flags.Has(KickEffects.total_shoot_acrobat_bezan);
        var height = flips || spins || flags.Has(KickEffects.total_shoot_sade_bezan) ? 90 : 18;
        this.Animate(0.5f, share =>
        {
            var turn = flips ? share * MathF.Tau : 0;
            // He turns about his middle, while his place is that of his feet.
            Offset = kick.Feet + (170 * MathF.Sin(turn), 170 * (MathF.Cos(turn) - 1) - height * MathF.Sin(share * MathF.PI));
            Rotation = float.RadiansToDegrees(turn);
            Scale = new Vector2(spins ? MathF.Max(0.1f, MathF.Abs(MathF.Cos(share * MathF.Tau))) : 1, 1) * kick.Tall;
        }).Then(() => Pose(stand.Pose));
    }

    /// <summary>Sinks into himself, and shakes his head.</summary>
    public void Sulk() => this.Animate(0.8f, share =>
    {
        Scale = new Vector2(1, 1 - 0.08f * MathF.Min(1, 4 * share)) * kick.Tall;
        Rotation = 5 * MathF.Sin(share * 2 * MathF.Tau);
    }).After(0.2f);

    public Tween Fall() => this.Animate(0.4f, share =>
    {
        Rotation = 84 * share;
        Offset = kick.Feet + (90 * share, 30 * share - 70 * MathF.Sin(share * MathF.PI));
    }).With(Eases.OutQuad);

    private Tween Step((string, Point Feet, float Tall) from, (string, Point Feet, float Tall) to) => this.Animate(StepSeconds, share =>
    {
        Offset = Point.Lerp(from.Feet, to.Feet, share) + (0, -16 * MathF.Sin(share * MathF.PI));
        Scale = new Vector2(float.Lerp(from.Tall, to.Tall, share));
        Rotation = 0;
    });

    private void Pose(string pose) => this.Show($"fb_kicker_{team.Key}_{pose}");

    private void Idle()
    {
        if (!waits) return;
        var time = (float)World.Current.Clock.Time;
        Scale = new Vector2(1, 1.01f + 0.01f * MathF.Sin(time * 4)) * stand.Tall;
        Rotation = flags.Has(KickEffects.masti) ? 10 * MathF.Sin(time * 4) : 0;
    }
}
