/*
 * Plays a two-second dance and then destroys itself. The constructor builds the character and
 * light rays, looks up the dance for the cheer, and lets the local function Pose compute the whole
 * picture from the progress alone. Cheers from total_shodi_setare upwards also get confetti and
 * flying card icons, timed to end with the dance. Each cheer passed in needs a row in
 * dancesByCheer, or the lookup throws.
 */
namespace Tarnvik.Football;

/// <summary>Shows a large character who celebrates a goal.</summary>
internal sealed class GoalCelebration : Element
{
    public const float DurationSeconds = 2;

    /// <summary>How the character dances in each celebration. <c>Sway</c> is the tilt in degrees, <c>Slide</c> the distance to each side.</summary>
    private static readonly Dictionary<Cheer, (int Hops, float Height, float Sway, float Slide, float Squeeze, int Spins)> dancesByCheer = new()
    {
        [Cheer.total_shodi_victory1] = (4, 70, 0, 0, 0.08f, 0),
        [Cheer.total_shodi_victory2] = (1, 40, 0, 0, 0, 3),
        [Cheer.total_shodi_victory3] = (6, 10, 16, 20, 0.03f, 0),
        [Cheer.total_shodi_victory4] = (2, 0, 22, 170, 0, 0),
        [Cheer.total_shodi_victory5] = (6, 40, 0, 0, 0.22f, 0),
        [Cheer.total_shodi_victory6] = (2, 230, 0, 0, 0.12f, 0),
        [Cheer.total_shodi_setare] = (2, 150, 0, 0, 0.1f, 1),
        [Cheer.total_shodi_gun] = (5, 50, 8, 0, 0.12f, 0),
        [Cheer.total_shodi_gitar] = (8, 16, 13, 0, 0.05f, 0),
        [Cheer.total_shodi_clubC] = (4, 24, 18, 70, 0, 0),
        [Cheer.total_shadi_jet] = (2, 260, 30, 210, 0, 0),
    };

    public GoalCelebration(Footballer player, Cheer cheer, bool hasBackFlip) : base("shadi_goal")
    {
        Size = (720, 1280);
        IsTouchable = false;
        var dancer = new Element("dancer") { Size = (0, 0) }.At(360, 900).WithChildren(FootballUi.CreateCharacterImage(player.SpriteName, 0, 190, 1.25f));
        var rays = UiFactory.CreateLightRays(900, 0.7f).At(360, 880).PopIn();
        this.WithChildren(rays, dancer);
        // The order of the enum counts here: values from this one on are also used as card ids.
        if (cheer >= Cheer.total_shodi_setare) AddSpecialEffects(dancer, FootballCard.GetById((int)cheer));
        var (hops, height, sway, slide, squeeze, spins) = dancesByCheer[cheer];
        var flips = hasBackFlip && cheer == Cheer.total_shodi_victory6;
        // Sets the first pose at once, so the character starts at size 0 instead of appearing at
        // full size before the tween runs.
        Pose(0);
        this.Animate(DurationSeconds, Pose).OnCompleted(Destroy);

        void Pose(float progress)
        {
            // Makes one half wave per hop. Its absolute value lifts the dancer, while its sign
            // alternates the side for slide and sway.
            var beat = MathF.Sin(progress * hops * MathF.PI);
            // Grows in the first eighth, 0.25 seconds, and shrinks in the last.
            var size = Easings.OutBack(Math.Clamp(MathF.Min(progress, 1 - progress) * 8, 0, 1));
            // Positive on the ground and negative at the top: a squeeze of 0.22 gives 1.22 by
            // 0.78, then 0.78 by 1.22.
            var squeezed = squeeze * (1 - 2 * MathF.Abs(beat));
            dancer.Position = new Vector2(slide * beat, height * MathF.Abs(beat));
            // The back flip takes only the second half, which is the second of this cheer's two
            // hops.
            dancer.Rotation = flips ? 360 * Easings.SmoothStartAndEnd(Math.Clamp(progress * 2 - 1, 0, 1)) : -sway * beat;
            // Narrowing the width imitates a turn; the minimum of 0.1 keeps the character from
            // vanishing when seen edge-on.
            var facing = MathF.Max(0.1f, MathF.Abs(MathF.Cos(progress * spins * MathF.Tau)));
            dancer.Scale = size * new Vector2((1 + squeezed) * facing, 1 - squeezed);
            rays.Alpha = MathF.Min(1, (1 - progress) * 6);
        }
    }

    private void AddSpecialEffects(Element dancer, FootballCard card)
    {
        dancer.Add(card.CreateIcon(190).At(96, 70));
        Add(new Confetti("confetti"));
        for (var i = 0; i < 8; i++)
        {
            var flyingIcon = card.CreateIcon(90).At(360, 860);
            var startAngle = i * MathF.Tau / 8;
            Add(flyingIcon);
            flyingIcon.Animate(DurationSeconds, progress =>
            {
                // The eight icons start 45 degrees apart, reach radius 300 after a third of the
                // time, and keep circling.
                var (sin, cos) = MathF.SinCos(startAngle + progress * 3);
                flyingIcon.Position = new Vector2(cos, sin) * 300 * Easings.OutCubic(MathF.Min(1, progress * 3));
                flyingIcon.Alpha = MathF.Min(1, (1 - progress) * 5);
            });
        }
    }
}
