namespace Tarnvik.Football;

/// <summary>Shows the goalkeeper, who sways on the goal line until he dives.</summary>
internal sealed class Goalkeeper : Image
{
    public static readonly Point StartPosition = (360, 732);

    private const float ImageScale = 0.84f;

    /// <summary>The goalkeeper's images. The pivot is a point in the image: his feet in the standing pose, his gloves in all other poses.</summary>
    private static readonly (string Name, Point Pivot) standingPose = ("stand", (152, 274)), jumpPose = ("jump", (218, 66)),
        highDivePose = ("dive_high", (284, 76)), lowDivePose = ("dive_low", (306, 116));

    private readonly ActiveCardEffects activeEffects;
    private FootballTeam team;
    private bool isWaitingForKick, staysUpright;

    public Goalkeeper(FootballTeam team, ActiveCardEffects activeCardEffects) : base("keeper")
    {
        this.activeEffects = activeCardEffects;
        this.team = team;
        Anchor = Anchor.TopLeft;
        WaitOnGoalLine(team);
        Add(new FrameAction(UpdateIdleMotion));
    }

    public void WaitOnGoalLine(FootballTeam newTeam)
    {
        this.CancelTweens();
        team = newTeam;
        isWaitingForKick = true;
        staysUpright = false;
        Pose(standingPose, mirrored: false);
        Offset = StartPosition;
    }

    /// <summary>Makes the goalkeeper dive to a zone of the goal within 0.3 seconds. With zone 0, he doesn't dive.</summary>
    public void Dive(int zone)
    {
        if (zone == 0) return;
        isWaitingForKick = false;
        staysUpright = zone is 2 or 3 or 6 or 7;
        var zoneCenter = GoalZonePicker.GetZoneCenter(zone);
        var direction = GoalZonePicker.IsInRightHalf(zone) ? 1 : -1;
        if (zone is 6 or 7)
        {
            var start = Offset;
            Rotation = 0;
            this.Animate(0.3f, progress => Offset = (float.Lerp(start.X, zoneCenter.X, progress), StartPosition.Y - 36 * MathF.Sin(progress * MathF.PI)));
            return;
        }
        var pose = zone is 2 or 3 ? jumpPose : zone <= 4 ? highDivePose : lowDivePose;
        Pose(pose, mirrored: direction < 0);
        var from = new Point(StartPosition.X + direction * (pose == jumpPose ? 60 : 90), pose == jumpPose ? 538 : 530);
        var ground = new Point(zoneCenter.X + direction * 12, pose == jumpPose ? 538 : pose == highDivePose ? 652 : 680);
        // The images show the goalkeeper in full flight. At take-off, his body is more upright, so begin with a rotated image.
        var startRotation = direction * (pose == jumpPose ? 0 : pose == highDivePose ? 24 : 48);
        void Fly(float progress)
        {
            Offset = Point.Lerp(from, zoneCenter, progress);
            Rotation = startRotation * (1 - progress);
        }

        Fly(0);
        this.Animate(0.3f, Fly).WithEase(Easings.OutQuad);
        this.Animate(0.35f, progress =>
        {
            Offset = Point.Lerp(zoneCenter, ground, progress);
            Rotation = pose == highDivePose ? -direction * 24 * progress : 0;
        }).WithEase(Easings.InQuad).WithDelay(0.36f);
    }

    /// <summary>Makes the goalkeeper droop and shake his head after a goal, if he landed on his feet.</summary>
    public void ShowDisappointment()
    {
        if (staysUpright) World.Current.Tweens.CallAfter(0.4f, Droop, this);

        void Droop()
        {
            Pose(standingPose, mirrored: false);
            Offset = (Offset.X, StartPosition.Y);
            this.Animate(0.9f, progress =>
            {
                Scale = new Vector2(1, 1 - 0.07f * MathF.Min(1, 5 * progress));
                Rotation = 5 * MathF.Sin(progress * 2 * MathF.Tau) * (1 - progress);
            });
        }
    }

    private void Pose((string Name, Point Pivot) pose, bool mirrored)
    {
        this.ShowSprite($"fb_keeper_{team.SpriteKey}_{pose.Name}");
        Size = Sprite!.Size * ImageScale;
        Pivot = (pose.Pivot.X / Sprite.Size.X, pose.Pivot.Y / Sprite.Size.Y);
        Scale = new Vector2(mirrored ? -1 : 1, 1);
        Rotation = 0;
    }

    private void UpdateIdleMotion()
    {
        if (!isWaitingForKick) return;
        var time = (float)World.Current.Clock.GameTime;
        var isFrozen = activeEffects.Has(KickEffects.ghoflGoaler);
        Offset = isFrozen ? StartPosition : StartPosition + (12 * MathF.Sin(time * 3), -5 * MathF.Abs(MathF.Cos(time * 3)));
        Rotation = !isFrozen && activeEffects.Has(KickEffects.goaler_gij) ? 14 * MathF.Sin(time * 5) : 0;
    }
}
