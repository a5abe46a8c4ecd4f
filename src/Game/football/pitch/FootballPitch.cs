namespace Tarnvik.Football;

/// <summary>The goal, the two players and the ball. It shows a kick; how that goes has been decided before.</summary>
public sealed class FootballPitch : Element
{
    private readonly ActiveOptions activeOptions;
    private readonly Image goal = new Image("goal", "fb_goal").At(360, 584);
    private readonly BackgroundImage ground = new("pitch", "fb_pitch") { VisibleWidth = float.PositiveInfinity, MirroredWidth = 290 };
    private readonly Goalkeeper keeper;
    private readonly Kicker kicker;
    private readonly KickEffectsView effects;
    private readonly Element players = FootballUi.DesignArea("players");
    private bool? isSmokeOnRight;
    private bool isOurKick;

    public FootballPitch(ActiveOptions flags, FootballTeam kickers, FootballTeam keepers) : base("zamin")
    {
        this.activeOptions = flags;
        Tag = "copy_All";
        Anchor = Anchor.Stretch;
        keeper = new Goalkeeper(keepers, flags);
        kicker = new Kicker(kickers, flags);
        Ball = new BallView(flags);
        effects = new KickEffectsView(flags, kicker, keeper, GrassLayer);
        this.With(ground, players.With(goal, ZonePicker, keeper, GrassLayer, Ball, kicker, effects));
        Add(new EachFrame(() => ZonePicker.HideHalf(flags.Has(KickEffects.doodza_makan) ? isSmokeOnRight : null)));
    }

    internal GoalZonePicker ZonePicker { get; } = new();

    internal BallView Ball { get; }

    /// <summary>For what stands between the keeper and the ball.</summary>
    public Element GrassLayer { get; } = FootballUi.DesignArea("grass");

    /// <param name="ours">The player kicks.</param>
    public void LineUp(FootballTeam kickers, FootballTeam keepers, bool ours)
    {
        isOurKick = ours;
        ZonePicker.Active = false;
        keeper.WaitOnLine(keepers);
        kicker.Enter(kickers);
        Ball.SiblingIndex = GrassLayer.SiblingIndex + (Ball.SiblingIndex > GrassLayer.SiblingIndex ? 1 : 0);
        Ball.DropOntoSpot();
        // The player's own smoke hangs before the other kicker's eyes, not over the places to dive to.
        isSmokeOnRight = ours ? World.Current.GameRandom.Chance(0.5f) : null;
        effects.Prepare(keepers, isSmokeOnRight switch { true => (510, 590), false => (210, 590), null => (290, 900) });
    }

    /// <summary>Ends in the moment in which the kick is decided; ball and keeper come to rest afterwards.</summary>
    public IEnumerator Play(PenaltyShot shot)
    {
        yield return kicker.RunUp();
        if (activeOptions.Has(KickEffects.enfejari_makan))
        {
            effects.ExplodeCracker();
            Shake(14);
        }
        yield return shot.Result == ShotResult.KickerFell ? ShowFall() : KickBall(shot);
        ZonePicker.Active = false;
    }

    /// <summary>Draws nearer to the goal; 1 shows the whole pitch.</summary>
    public void Zoom(float by) => ground.Scale = players.Scale = new Vector2(by);

    /// <summary>The kicker makes room for who celebrates.</summary>
    internal void ShowCelebration(Celebration celebration)
    {
        var from = kicker.Alpha;
        kicker.Animate(0.2f, share => kicker.Alpha = from * (1 - share));
        Add(celebration);
    }

    public void Shake(float by) => this.Animate(0.35f, share =>
        players.Position = new Vector2(MathF.Sin(share * 40), MathF.Cos(share * 31)) * by * (1 - share));

    private IEnumerator ShowFall()
    {
        Audio.Play("jump_zur");
        Ball.BounceTo((430, 930), 86, 1.1f);
        yield return kicker.Fall();
        Audio.Play("drop_1", SoundLevel.Full, pitch: 0.6f);
        Shake(8);
    }

    private IEnumerator KickBall(PenaltyShot shot)
    {
        Audio.Play("kick", SoundLevel.Full);
        Audio.Play(activeOptions.Has(KickEffects.total_Ball_atashi) ? "strippedExplosion" : "swish_1", SoundLevel.Soft);
        kicker.FollowThrough();
        ShowImpact(BallView.PenaltySpot, 170);
        Shake(4);
        var flight = Ball.FlyTo(shot.Result == ShotResult.Wide ? PointBesideGoal(shot.BallZone) : GoalZonePicker.CentreOf(shot.BallZone));
        yield return Wait.Seconds(0.08f);
        keeper.Dive(shot.KeeperZone);
        yield return flight;
        if (shot.IsGoal) ShowGoal();
        else if (shot.Result == ShotResult.Saved) Rebound();
        else Ball.FlyIntoStands();
        if (!shot.IsGoal) kicker.ShowDisappointment();
    }

    /// <summary>Where the ball is hit, or hits.</summary>
    private void ShowImpact(Point place, float size)
    {
        var flash = UiParts.Icon("fb_burst", size).At(place.X, place.Y);
        flash.Touchable = false;
        GrassLayer.Add(flash);
        flash.Animate(0.18f, share =>
        {
            flash.Scale = new Vector2(0.5f + 0.5f * share);
            flash.Alpha = 1 - share * share;
        }).Then(flash.Destroy);
    }

    /// <summary>Over the bar, or past the nearer post.</summary>
    private static Point PointBesideGoal(int place) => place is 5 or 8 ? (place == 5 ? 712 : 8, 640) : (GoalZonePicker.CentreOf(place).X, 372);

    /// <summary>Stars, and a lunge of the camera: only for what goes the player's way.</summary>
    private void ShowSuccessEffect()
    {
        players.Add(new Sparkle("burst", 14).At(Ball.BallPosition.X, Ball.BallPosition.Y));
        this.Animate(0.5f, share => Zoom(1 + 0.05f * MathF.Sin(Eases.OutCubic(share) * MathF.PI)));
    }

    private void ShowGoal()
    {
        Ball.SiblingIndex = keeper.SiblingIndex;
        keeper.ShowDisappointment();
        if (isOurKick && activeOptions.Has(KickEffects.total_Ball_enfejar_ghoal_shodan)) ShowSuccessEffect();
        goal.Animate(0.6f, share => goal.Scale = Vector2.One + new Vector2(0.02f, 0.05f) * MathF.Sin(share * 16) * (1 - share));
        Ball.BounceTo((float.Lerp(Ball.BallPosition.X, 360, 0.12f), 704), 50, 0.9f);
        Audio.Play("drop_1");
        Shake(10);
    }

    private void Rebound()
    {
        ShowImpact(Ball.BallPosition, 150);
        if (!isOurKick) ShowSuccessEffect();
        Ball.BounceTo((float.Lerp(Ball.BallPosition.X, 420, 0.4f) + 60, 880), 78, 1);
        Audio.Play("kick", pitch: 0.7f);
        Shake(6);
    }
}
