namespace Tarnvik.Football;

/// <summary>Shows the goal, the players and the ball, and animates kicks whose results are already decided.</summary>
public sealed class FootballPitch : Element
{
    private readonly ActiveCardEffects activeEffects;
    private readonly Image goal = new Image("goal", "fb_goal").At(360, 584);
    private readonly BackgroundImage ground = new("pitch", "fb_pitch") { VisibleWidth = float.PositiveInfinity, MirroredEdgeWidth = 290 };
    private readonly Goalkeeper keeper;
    private readonly Kicker kicker;
    private readonly FootballCardEffectsView effects;
    private readonly Element playersLayer = FootballUi.CreateLayoutArea("players");
    private bool? smokeHidesRightGoalHalf;
    private bool isOurKick;

    public FootballPitch(ActiveCardEffects activeCardEffects, FootballTeam kickingTeam, FootballTeam defendingTeam) : base("zamin")
    {
        this.activeEffects = activeCardEffects;
        Tag = "copy_All";
        Anchor = Anchor.Stretch;
        keeper = new Goalkeeper(defendingTeam, activeCardEffects);
        kicker = new Kicker(kickingTeam, activeCardEffects);
        Ball = new BallView(activeCardEffects);
        effects = new FootballCardEffectsView(activeCardEffects, kicker, keeper, GrassLayer);
        this.WithChildren(ground, playersLayer.WithChildren(goal, ZonePicker, keeper, GrassLayer, Ball, kicker, effects));
        Add(new FrameAction(() => ZonePicker.HideGoalHalf(activeCardEffects.Has(KickEffects.doodza_makan) ? smokeHidesRightGoalHalf : null)));
    }

    internal GoalZonePicker ZonePicker { get; } = new();

    internal BallView Ball { get; }

    /// <summary>The layer for everything between the goalkeeper and the ball, such as defenders.</summary>
    public Element GrassLayer { get; } = FootballUi.CreateLayoutArea("grass");

    public void PrepareKick(FootballTeam kickingTeam, FootballTeam defendingTeam, bool playerKicks)
    {
        isOurKick = playerKicks;
        ZonePicker.Active = false;
        keeper.WaitOnGoalLine(defendingTeam);
        kicker.Enter(kickingTeam);
        Ball.SiblingIndex = GrassLayer.SiblingIndex + (Ball.SiblingIndex > GrassLayer.SiblingIndex ? 1 : 0);
        Ball.DropOntoPenaltySpot();
        // Smoke hides half of the goal when the player kicks. When the player defends, it hides only the kicker, so that the whole goal stays selectable.
        smokeHidesRightGoalHalf = playerKicks ? World.Current.GameplayRandom.NextBool(0.5f) : null;
        effects.Prepare(defendingTeam, smokeHidesRightGoalHalf switch { true => (510, 590), false => (210, 590), null => (290, 900) });
    }

    /// <summary>Animates a kick. Ends as soon as the result of the kick is visible, while the ball and the goalkeeper are still moving.</summary>
    public IEnumerator Play(PenaltyShot shot)
    {
        yield return kicker.RunToBall();
        if (activeEffects.Has(KickEffects.enfejari_makan))
        {
            effects.ExplodeFirecracker();
            Shake(14);
        }
        yield return shot.Result == ShotResult.KickerFell ? ShowKickerFall() : KickBall(shot);
        ZonePicker.Active = false;
    }

    /// <summary>A scale of 1 shows the whole pitch.</summary>
    public void SetZoom(float scale) => ground.Scale = playersLayer.Scale = new Vector2(scale);

    internal void ShowCelebration(GoalCelebration celebration)
    {
        var from = kicker.Alpha;
        kicker.Animate(0.2f, progress => kicker.Alpha = from * (1 - progress));
        Add(celebration);
    }

    public void Shake(float strength) => this.Animate(0.35f, progress =>
        playersLayer.Position = new Vector2(MathF.Sin(progress * 40), MathF.Cos(progress * 31)) * strength * (1 - progress));

    private IEnumerator ShowKickerFall()
    {
        Audio.Play("jump_zur");
        Ball.BounceTo((430, 930), 86, 1.1f);
        yield return kicker.ShowFall();
        Audio.Play("drop_1", SoundLevel.Full, pitch: 0.6f);
        Shake(8);
    }

    private IEnumerator KickBall(PenaltyShot shot)
    {
        Audio.Play("kick", SoundLevel.Full);
        Audio.Play(activeEffects.Has(KickEffects.total_Ball_atashi) ? "strippedExplosion" : "swish_1", SoundLevel.Soft);
        kicker.ShowFollowThrough();
        ShowImpact(BallView.PenaltySpot, 170);
        Shake(4);
        var flight = Ball.FlyTo(shot.Result == ShotResult.Wide ? GetPointBesideGoal(shot.BallZone) : GoalZonePicker.GetZoneCenter(shot.BallZone));
        yield return Wait.Seconds(0.08f);
        keeper.Dive(shot.KeeperZone);
        yield return flight;
        if (shot.IsGoal) ShowScoredGoal();
        else if (shot.Result == ShotResult.Saved) ShowRebound();
        else Ball.FlyIntoStands();
        if (!shot.IsGoal) kicker.ShowDisappointment();
    }

    /// <summary>Shows a short flash where the ball is kicked or saved.</summary>
    private void ShowImpact(Point position, float size)
    {
        var flash = UiFactory.CreateIcon("fb_burst", size).At(position.X, position.Y);
        flash.IsTouchable = false;
        GrassLayer.Add(flash);
        flash.Animate(0.18f, progress =>
        {
            flash.Scale = new Vector2(0.5f + 0.5f * progress);
            flash.Alpha = 1 - progress * progress;
        }).OnCompleted(flash.Destroy);
    }

    /// <summary>Returns the end point of a shot that misses the goal. Shots at the lower corners go past a post, and all others go over the bar.</summary>
    private static Point GetPointBesideGoal(int zone) => zone is 5 or 8 ? (zone == 5 ? 712 : 8, 640) : (GoalZonePicker.GetZoneCenter(zone).X, 372);

    /// <summary>Celebrates a kick that has ended well for the player: with a goal, or with a save by the player's goalkeeper.</summary>
    private void ShowSparksAndZoom()
    {
        playersLayer.Add(new Sparkle("burst", 14).At(Ball.BallPosition.X, Ball.BallPosition.Y));
        this.Animate(0.5f, progress => SetZoom(1 + 0.05f * MathF.Sin(Easings.OutCubic(progress) * MathF.PI)));
    }

    private void ShowScoredGoal()
    {
        Ball.SiblingIndex = keeper.SiblingIndex;
        keeper.ShowDisappointment();
        if (isOurKick && activeEffects.Has(KickEffects.total_Ball_enfejar_ghoal_shodan)) ShowSparksAndZoom();
        goal.Animate(0.6f, progress => goal.Scale = Vector2.One + new Vector2(0.02f, 0.05f) * MathF.Sin(progress * 16) * (1 - progress));
        Ball.BounceTo((float.Lerp(Ball.BallPosition.X, 360, 0.12f), 704), 50, 0.9f);
        Audio.Play("drop_1");
        Shake(10);
    }

    private void ShowRebound()
    {
        ShowImpact(Ball.BallPosition, 150);
        if (!isOurKick) ShowSparksAndZoom();
        Ball.BounceTo((float.Lerp(Ball.BallPosition.X, 420, 0.4f) + 60, 880), 78, 1);
        Audio.Play("kick", pitch: 0.7f);
        Shake(6);
    }
}
