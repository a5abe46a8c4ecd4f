namespace Tarnvik.Football;

/// <summary>Sways on the line until he dives.</summary>
internal sealed class Goalkeeper : Image
{
    public static readonly Point StartPosition = (360, 732);

    private const float ImageScale = 0.84f;

    /// <summary>His poses with the point that is moved: the feet while he stands, else the gloves.</summary>
    private static readonly (string Name, Point Pivot) standingPose = ("stand", (152, 274)), jumpPose = ("jump", (218, 66)),
        highDivePose = ("dive_high", (284, 76)), lowDivePose = ("dive_low", (306, 116));

    private readonly ActiveOptions activeOptions;
    private FootballTeam team;
    private bool isWaiting, staysUpright;

    public Goalkeeper(FootballTeam team, ActiveOptions flags) : base("keeper")
    {
        this.activeOptions = flags;
        this.team = team;
        Anchor = Anchor.TopLeft;
        WaitOnLine(team);
        Add(new EachFrame(UpdateIdleMotion));
    }

    public void WaitOnLine(FootballTeam of)
    {
        this.StopMotion();
        team = of;
        isWaiting = true;
        staysUpright = false;
        Pose(standingPose, mirrored: false);
        Offset = StartPosition;
    }

    /// <summary>Reaches the place in 0.3 s, and comes down again.</summary>
    public void Dive(int place)
    {
        if (place == 0) return;
        isWaiting = false;
        staysUpright = place is 2 or 3 or 6 or 7;
        var goal = GoalZonePicker.CentreOf(place);
        var side = GoalZonePicker.IsInRightHalf(place) ? 1 : -1;
        if (place is 6 or 7)
        {
            var start = Offset;
            Rotation = 0;
            this.Animate(0.3f, share => Offset = (float.Lerp(start.X, goal.X, share), StartPosition.Y - 36 * MathF.Sin(share * MathF.PI)));
            return;
        }
        var pose = place is 2 or 3 ? jumpPose : place <= 4 ? highDivePose : lowDivePose;
        Pose(pose, mirrored: side < 0);
        var from = new Point(StartPosition.X + side * (pose == jumpPose ? 60 : 90), pose == jumpPose ? 538 : 530);
        var ground = new Point(goal.X + side * 12, pose == jumpPose ? 538 : pose == highDivePose ? 652 : 680);
        // He leaves the ground upright and stretches out in the air.
        var upright = side * (pose == jumpPose ? 0 : pose == highDivePose ? 24 : 48);
        void Fly(float share)
        {
            Offset = Point.Lerp(from, goal, share);
            Rotation = upright * (1 - share);
        }

        Fly(0);
        this.Animate(0.3f, Fly).WithEase(Eases.OutQuad);
        this.Animate(0.35f, share =>
        {
            Offset = Point.Lerp(goal, ground, share);
            Rotation = pose == highDivePose ? -side * 24 * share : 0;
        }).WithEase(Eases.InQuad).WithDelay(0.36f);
    }

    /// <summary>Who has not thrown himself down lands with hanging shoulders, and shakes his head.</summary>
    public void ShowDisappointment()
    {
        if (staysUpright) World.Current.Tweens.CallAfter(0.4f, Droop, this);

        void Droop()
        {
            Pose(standingPose, mirrored: false);
            Offset = (Offset.X, StartPosition.Y);
            this.Animate(0.9f, share =>
            {
                Scale = new Vector2(1, 1 - 0.07f * MathF.Min(1, 5 * share));
                Rotation = 5 * MathF.Sin(share * 2 * MathF.Tau) * (1 - share);
            });
        }
    }

    private void Pose((string Name, Point Pivot) pose, bool mirrored)
    {
        this.Show($"fb_keeper_{team.Key}_{pose.Name}");
        Size = Sprite!.Size * ImageScale;
        Pivot = (pose.Pivot.X / Sprite.Size.X, pose.Pivot.Y / Sprite.Size.Y);
        Scale = new Vector2(mirrored ? -1 : 1, 1);
        Rotation = 0;
    }

    private void UpdateIdleMotion()
    {
        if (!isWaiting) return;
        var time = (float)World.Current.Clock.Time;
        var frozen = activeOptions.Has(KickEffects.ghoflGoaler);
        Offset = frozen ? StartPosition : StartPosition + (12 * MathF.Sin(time * 3), -5 * MathF.Abs(MathF.Cos(time * 3)));
        Rotation = !frozen && activeOptions.Has(KickEffects.goaler_gij) ? 14 * MathF.Sin(time * 5) : 0;
    }
}
