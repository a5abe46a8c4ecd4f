namespace Tarnvik.Football;

/// <summary>The goal, the two players and the ball. It shows a kick; how that goes has been decided before.</summary>
public sealed class Pitch : Element
{
    private readonly OptionFlags flags;
    private readonly Image goal = new Image("goal", "fb_goal").At(360, 584);
    private readonly Scenery ground = new("pitch", "fb_pitch") { Reach = float.PositiveInfinity, Rim = 290 };
    private readonly Keeper keeper;
    private readonly Kicker kicker;
    private readonly EffectsView effects;
    private readonly Element players = Props.Stage("players");
    private bool? smokesRight;
    private bool isOurKick;

    public Pitch(OptionFlags flags, Squad kickers, Squad keepers) : base("zamin")
    {
        this.flags = flags;
        Tag = "copy_All";
        Anchor = Anchor.Stretch;
        keeper = new Keeper(keepers, flags);
        kicker = new Kicker(kickers, flags);
        Ball = new PitchBall(flags);
        effects = new EffectsView(flags, kicker, keeper, Grass);
        this.With(ground, players.With(goal, Mouth, keeper, Grass, Ball, kicker, effects));
        Add(new EachFrame(() => Mouth.Hide(flags.Has(KickEffects.doodza_makan) ? smokesRight : null)));
    }

    internal GoalMouth Mouth { get; } = new();

    internal PitchBall Ball { get; }

    /// <summary>For what stands between the keeper and the ball.</summary>
    public Element Grass { get; } = Props.Stage("grass");

    /// <param name="ours">The player kicks.</param>
    public void LineUp(Squad kickers, Squad keepers, bool ours)
    {
        isOurKick = ours;
        Mouth.Active = false;
        keeper.Wait(keepers);
        kicker.Enter(kickers);
        Ball.SiblingIndex = Grass.SiblingIndex + (Ball.SiblingIndex > Grass.SiblingIndex ? 1 : 0);
        Ball.Lay();
        // The player's own smoke hangs before the other kicker's eyes, not over the places to dive to.
        smokesRight = ours ? World.Current.Rules.Chance(0.5f) : null;
        effects.Prepare(keepers, smokesRight switch { true => (510, 590), false => (210, 590), null => (290, 900) });
    }

    /// <summary>Ends in the moment in which the kick is decided; ball and keeper come to rest afterwards.</summary>
    public IEnumerator Play(PenaltyShot shot)
    {
        yield return kicker.RunUp();
        if (flags.Has(KickEffects.enfejari_makan))
        {
            effects.Explode();
            Shake(14);
        }
        yield return shot.End == ShotEnd.Fell ? Stumble() : Strike(shot);
        Mouth.Active = false;
    }

    /// <summary>Draws nearer to the goal; 1 shows the whole pitch.</summary>
    public void Zoom(float by) => ground.Scale = players.Scale = new Vector2(by);

    /// <summary>The kicker makes room for who celebrates.</summary>
    internal void Host(Celebration celebration)
    {
        var from = kicker.Alpha;
        kicker.Animate(0.2f, share => kicker.Alpha = from * (1 - share));
        Add(celebration);
    }

    public void Shake(float by) => this.Animate(0.35f, share =>
        players.Position = new Vector2(MathF.Sin(share * 40), MathF.Cos(share * 31)) * by * (1 - share));

    private IEnumerator Stumble()
    {
        Audio.Play("jump_zur");
        Ball.Drop((430, 930), 86, 1.1f);
        yield return kicker.Fall();
        Audio.Play("drop_1", Strength.Full, pitch: 0.6f);
        Shake(8);
    }

    private IEnumerator Strike(PenaltyShot shot)
    {
        Audio.Play("kick", Strength.Full);
        Audio.Play(flags.Has(KickEffects.total_Ball_atashi) ? "strippedExplosion" : "swish_1", Strength.Soft);
        kicker.Strike();
        Flash(PitchBall.Spot, 170);
        Shake(4);
        var flight = Ball.Fly(shot.End == ShotEnd.Wide ? Beside(shot.Place) : GoalMouth.PlaceOf(shot.Place));
        yield return Wait.Seconds(0.08f);
        keeper.Dive(shot.Dive);
        yield return flight;
        if (shot.IsGoal) Net();
        else if (shot.End == ShotEnd.Saved) Rebound();
        else Ball.Vanish();
        if (!shot.IsGoal) kicker.Sulk();
    }

    /// <summary>Where the ball is hit, or hits.</summary>
    private void Flash(Point place, float size)
    {
        var flash = Parts.Icon("fb_burst", size).At(place.X, place.Y);
        flash.Touchable = false;
        Grass.Add(flash);
        flash.Animate(0.18f, share =>
        {
            flash.Scale = new Vector2(0.5f + 0.5f * share);
            flash.Alpha = 1 - share * share;
        }).Then(flash.Destroy);
    }

    /// <summary>Over the bar, or past the nearer post.</summary>
    private static Point Beside(int place) => place is 5 or 8 ? (place == 5 ? 712 : 8, 640) : (GoalMouth.PlaceOf(place).X, 372);

    /// <summary>Stars, and a lunge of the camera: only for what goes the player's way.</summary>
    private void Rejoice()
    {
        players.Add(new Sparkle("burst", 14).At(Ball.Place.X, Ball.Place.Y));
        this.Animate(0.5f, share => Zoom(1 + 0.05f * MathF.Sin(Eases.OutCubic(share) * MathF.PI)));
    }

    private void Net()
    {
        Ball.SiblingIndex = keeper.SiblingIndex;
        keeper.Sulk();
        if (isOurKick && flags.Has(KickEffects.total_Ball_enfejar_ghoal_shodan)) Rejoice();
        goal.Animate(0.6f, share => goal.Scale = Vector2.One + new Vector2(0.02f, 0.05f) * MathF.Sin(share * 16) * (1 - share));
        Ball.Drop((float.Lerp(Ball.Place.X, 360, 0.12f), 704), 50, 0.9f);
        Audio.Play("drop_1");
        Shake(10);
    }

    private void Rebound()
    {
        Flash(Ball.Place, 150);
        if (!isOurKick) Rejoice();
        Ball.Drop((float.Lerp(Ball.Place.X, 420, 0.4f) + 60, 880), 78, 1);
        Audio.Play("kick", pitch: 0.7f);
        Shake(6);
    }
}
