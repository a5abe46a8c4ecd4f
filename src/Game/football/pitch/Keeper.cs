/*
 * Moves the goalkeeper's image between waiting, diving and sulking. Wait sets a flag that lets the
 * per-frame Sway write his offset and rotation. Dive clears it for a real place, so that its
 * animations no longer compete with Sway, and remembers whether he stays on his feet, which Sulk
 * reads later. Wait must run again before the next kick, because it stops leftover motion and sets
 * the flag.
 */
namespace Tarnvik.Football;

/// <summary>Sways on the line until he dives.</summary>
internal sealed class Keeper : Image
{
    public static readonly Point Home = (360, 732);

    private const float Tall = 0.84f;

    /// <summary>His poses with the point that is moved: the feet while he stands, else the gloves.</summary>
    private static readonly (string Name, Point Pivot) stand = ("stand", (152, 274)), jump = ("jump", (218, 66)),
        high = ("dive_high", (284, 76)), low = ("dive_low", (306, 116));

    private readonly OptionFlags flags;
    private Squad team;
    private bool waits, isUpright;

    public Keeper(Squad team, OptionFlags flags) : base("keeper")
    {
        this.flags = flags;
        this.team = team;
        Anchor = Anchor.TopLeft;
        Wait(team);
        Add(new EachFrame(Sway));
    }

    public void Wait(Squad of)
    {
        this.StopMotion();
        team = of;
        waits = true;
        isUpright = false;
        Pose(stand, mirrored: false);
        Offset = Home;
    }

    /// <summary>Reaches the place in 0.3 s, and comes down again.</summary>
    public void Dive(int place)
    {
        if (place == 0) return;
        waits = false;
        isUpright = place is 2 or 3 or 6 or 7;
        var goal = GoalMouth.PlaceOf(place);
        var side = GoalMouth.IsRight(place) ? 1 : -1;
        // For the low middle places he keeps the standing image, whose pivot is at the feet. So he
        // only slides sideways from where the swaying left him, with a hop of 36 at half time.
        if (place is 6 or 7)
        {
            var start = Offset;
            Rotation = 0;
            this.Animate(0.3f, share => Offset = (float.Lerp(start.X, goal.X, share), Home.Y - 36 * MathF.Sin(share * MathF.PI)));
            return;
        }
        var pose = place is 2 or 3 ? jump : place <= 4 ? high : low;
        Pose(pose, mirrored: side < 0);
        var from = new Point(Home.X + side * (pose == jump ? 60 : 90), pose == jump ? 538 : 530);
        // For place 1, the gloves fly from (450, 530) to (580, 516) and then sink to (592, 652).
        var ground = new Point(goal.X + side * 12, pose == jump ? 538 : pose == high ? 652 : 680);
        // He leaves the ground upright and stretches out in the air.
        var upright = side * (pose == jump ? 0 : pose == high ? 24 : 48);
        void Fly(float share)
        {
            Offset = Point.Lerp(from, goal, share);
            Rotation = upright * (1 - share);
        }

        // The pivot has just moved from the feet to the gloves, so the old offset no longer fits
        // and must be replaced at once.
        Fly(0);
        this.Animate(0.3f, Fly).With(Eases.OutQuad);
        // Starts after the flight of 0.3 s has ended, because both animations write Offset and
        // Rotation.
        this.Animate(0.35f, share =>
        {
            Offset = Point.Lerp(goal, ground, share);
            Rotation = pose == high ? -side * 24 * share : 0;
        }).With(Eases.InQuad).After(0.36f);
    }

    /// <summary>Who has not thrown himself down lands with hanging shoulders, and shakes his head.</summary>
    public void Sulk()
    {
        if (isUpright) World.Current.Tweens.After(0.4f, Droop, this);

        void Droop()
        {
            Pose(stand, mirrored: false);
            Offset = (Offset.X, Home.Y);
            this.Animate(0.9f, share =>
            {
                Scale = new Vector2(1, 1 - 0.07f * MathF.Min(1, 5 * share));
                Rotation = 5 * MathF.Sin(share * 2 * MathF.Tau) * (1 - share);
            });
        }
    }

    /// <summary>
    /// The sprite must be shown first, since size and pivot are computed from it. The pivot is
    /// turned from image coordinates into a fraction.
    /// </summary>
    private void Pose((string Name, Point Pivot) pose, bool mirrored)
    {
        this.Show($"fb_keeper_{team.Key}_{pose.Name}");
        Size = Sprite!.Size * Tall;
        Pivot = (pose.Pivot.X / Sprite.Size.X, pose.Pivot.Y / Sprite.Size.Y);
        Scale = new Vector2(mirrored ? -1 : 1, 1);
        Rotation = 0;
    }

    private void Sway()
    {
        if (!waits) return;
        var time = (float)World.Current.Clock.Time;
        var frozen = flags.Has(KickEffects.ghoflGoaler);
        Offset = frozen ? Home : Home + (12 * MathF.Sin(time * 3), -5 * MathF.Abs(MathF.Cos(time * 3)));
        Rotation = !frozen && flags.Has(KickEffects.goaler_gij) ? 14 * MathF.Sin(time * 5) : 0;
    }
}
