/*
 * Shows on the pitch which card effects are active. Each visual is registered once in the
 * constructor, together with a test of ActiveCardEffects and, if it moves, a callback that takes
 * the game time. ShowActiveEffects runs on each frame, applies the tests, and animates only the
 * visible ones, so a card takes effect here simply by its state in ActiveCardEffects. The pitch
 * calls Prepare before a kick, and ExplodeFirecracker once the kicker has reached the ball.
 * Visuals that belong behind the players go into the grass layer instead of this element.
 */
namespace Tarnvik.Football;

internal sealed class FootballCardEffectsView : Element
{
    private static readonly Color shieldAuraColor = Color.FromHex("#7CDBFF"), strongShieldAuraColor = Color.FromHex("#FFD84A");

    /// <summary>
    /// The test, the element and the optional movement of each effect. ShowActiveEffects loops over
    /// this list, so it must not be changed from inside an Animate callback.
    /// </summary>
    private readonly List<(Func<bool> IsActive, Element Visual, Action<float>? Animate)> effectVisuals = [];
    private readonly ActiveCardEffects activeEffects;
    private readonly Kicker kicker;
    private readonly Element smokeCloud = new("smoke") { Size = (0, 0) };
    private readonly Image firecrackerImage = UiFactory.CreateIcon("fb_option_grenade", 96).At(462, 972);
    private readonly Image[] decoyGoalkeepers = [CreateDecoyGoalkeeper(170), CreateDecoyGoalkeeper(550)];

    /// <param name="grassLayer">The layer for effects that must appear behind the kicker and the ball.</param>
    public FootballCardEffectsView(ActiveCardEffects activeCardEffects, Kicker kicker, Goalkeeper keeper, Element grassLayer) : base("effects")
    {
        this.activeEffects = activeCardEffects;
        this.kicker = kicker;
        Size = (720, 1280);
        IsTouchable = false;
        // The five puffs are children of an element without size, so Prepare can move the whole
        // cloud by setting one point.
        smokeCloud.WithChildren(new Point[] { (-70, -70), (64, -76), (0, 0), (-72, 72), (70, 66) }.Select(CreateSmokePuff));
        AddVisual(KickEffects.doodza_makan, smokeCloud);
        AddVisual(KickEffects.roghan_makan, new Image("oil", "fb_puddle").At(280, 1070), parent: grassLayer);
        // Rocks the firecracker by up to 12 degrees to each side, about three and a half times a
        // second.
        AddVisual(KickEffects.enfejari_makan, firecrackerImage, time => firecrackerImage.Rotation = 12 * MathF.Sin(time * 22), grassLayer);
        foreach (var decoy in decoyGoalkeepers)
        {
            AddVisual(KickEffects.jadoogar2, decoy, time => decoy.Alpha = 0.65f + 0.15f * MathF.Sin(time * 6), grassLayer);
        }
        AddVisual(KickEffects.ghoflGoaler, new Image("ice", "fb_ice").At(Goalkeeper.StartPosition.X, 622));
        // The centre is passed as a function because the goalkeeper moves; only X follows him,
        // while the height stays at 520.
        AddCirclingStars(KickEffects.goaler_gij, () => (keeper.Offset.X, 520));
        AddCirclingStars(KickEffects.masti, () => KickerHeadPosition + (0, -70));
        AddMovingVisual(KickEffects.zaribZedSepar, UiFactory.CreateIcon("fb_option_anti_shield", 110),
            time => KickerHeadPosition + (130, 8 * MathF.Sin(time * 4)));
        AddMovingVisual(KickEffects.kalagh, CreateGlowImage("#FFFFFFC0", 230).WithChildren(UiFactory.CreateIcon("fb_option_bird", 160)),
            time => (360 + 230 * MathF.Sin(time * 2), 560 + 26 * MathF.Sin(time * 9)));
        AddLaser();
        AddVisual(KickEffects.barghe_varzeshgah, new FullScreenCover("darkness", Color.FromHex("#07021C").WithAlpha(0.7f)));
        AddShield();
        Add(new FrameAction(ShowActiveEffects));
    }

    /// <summary>
    /// Lies 240 above the kicker's offset, and is worked out on each call so that the effects stay
    /// with him as he runs.
    /// </summary>
    private Point KickerHeadPosition => kicker.Offset + (0, -240);

    /// <summary>Moves the smoke, and shows the decoy goalkeepers in the colours of the defending team. Must be called before each kick.</summary>
    public void Prepare(FootballTeam defendingTeam, Point smokePosition)
    {
        smokeCloud.At(smokePosition.X, smokePosition.Y);
        // Undoes ExplodeFirecracker. Without this, a firecracker that went off once would stay
        // invisible in later kicks.
        firecrackerImage.Alpha = 1;
        foreach (var decoy in decoyGoalkeepers) decoy.ShowSprite($"fb_keeper_{defendingTeam.SpriteKey}_stand");
        // Hide the effects of the previous kick now. Otherwise, the old smoke would appear at the new position for one frame.
        ShowActiveEffects();
    }

    public void ExplodeFirecracker()
    {
        // Active cannot be used to hide it, since ShowActiveEffects turns that back on while the
        // card is active. The icon stays transparent until the next Prepare.
        firecrackerImage.Alpha = 0;
        Add(new Sparkle("blast", 16).At(firecrackerImage.Offset.X, firecrackerImage.Offset.Y));
        Audio.Play("explosion");
    }

    private static Image CreateDecoyGoalkeeper(float x) => new Image("phantom") { Size = (228, 216), Color = Color.FromHex("#B8E4FF") }.At(x, 632);

    private static Image CreateGlowImage(string color, float size) => new("light", "fb_glow") { Size = (size, size), Color = Color.FromHex(color) };

    /// <summary>
    /// Each puff pulses 0.17 seconds slower than the one before it, which keeps the cloud from
    /// swelling as one piece.
    /// </summary>
    private static Element CreateSmokePuff(Point position, int index) =>
        new Image("puff", "fb_smoke") { Components = [new PulseAnimation { MaxScale = 1.12f, PeriodSeconds = 1.1f + 0.17f * index }] }.At(
            position.X, position.Y);

    private void AddLaser()
    {
        Point source = (706, 470);
        var red = Color.FromHex("#FF1E3CC0");
        var beam = new CustomDrawing("beam", (painter, size) => painter.DrawRect(new(0, 0, size.X, size.Y), red, 4));
        AddVisual(KickEffects.leyzer1, beam.At(0, 0), time =>
        {
            // Stretches a bar 8 thick from the source to the dot: its centre goes halfway along
            // the vector, its width is the vector's length, and its rotation is the vector's
            // angle. The minus sign is needed because Y grows downwards in offsets, so a dot below
            // the source gives a negative angle.
            var beamVector = Dot(time) - source;
            beam.Offset = source + beamVector * 0.5f;
            beam.Size = (beamVector.Length, 8);
            beam.Rotation = float.RadiansToDegrees(MathF.Atan2(-beamVector.Y, beamVector.X));
        });
        AddMovingVisual(KickEffects.leyzer1, CreateGlowImage("#FF1E3C", 84), Dot);

        // The two axes swing at different speeds, 7 and 11, so the dot wanders within 60 by 50 of
        // the head instead of following a simple ellipse.
        Point Dot(float time) => KickerHeadPosition + (60 * MathF.Sin(time * 7), 50 * MathF.Sin(time * 11));
    }

    private void AddShield()
    {
        var aura = new Image("bubble", "fb_bubble") { Size = (320, 470) };
        var shield = UiFactory.CreateIcon("fb_option_shield", 110).WithOffsetFromTopCentre(130, 390);
        Add(aura.WithChildren(shield));
        // Goes around AddVisual, which can test only one effect: the aura is also shown for
        // IsShielded. If both are true, the strong look wins, and it is chosen anew on each frame,
        // so the aura can change while visible.
        effectVisuals.Add((() => activeEffects.IsShielded || activeEffects.Has(KickEffects.total_Separ_ghodrati_badan), aura, _ =>
        {
            var isStrong = activeEffects.Has(KickEffects.total_Separ_ghodrati_badan);
            aura.At(kicker.Offset.X, kicker.Offset.Y - 185).Color = isStrong ? strongShieldAuraColor : shieldAuraColor;
            shield.ShowSprite(isStrong ? "fb_option_shield_strong" : "fb_option_shield");
        }
        ));
    }

    private void AddCirclingStars(KickEffects effect, Func<Point> getCenter)
    {
        // A full turn is about 6.28 radians, so steps of 2.1 space the stars almost evenly. At 5
        // radians a second, one round takes about 1.26 seconds.
        foreach (var angle in (float[])[0, 2.1f, 4.2f])
        {
            AddMovingVisual(effect, UiFactory.CreateIcon("star", 42),
                time => getCenter() + (72 * MathF.Cos(time * 5 + angle), 16 * MathF.Sin(time * 5 + angle)));
        }
    }

    /// <summary>
    /// The position (0, 0) is only a start value; the callback replaces it in the same pass that
    /// makes the visual active.
    /// </summary>
    private void AddMovingVisual(KickEffects effect, Element visual, Func<float, Point> getPosition) =>
        AddVisual(effect, visual.At(0, 0), time => visual.Offset = getPosition(time));

    /// <summary>
    /// Without a parent, the visual becomes a child of this element, which the pitch adds after the
    /// kicker and the ball.
    /// </summary>
    private void AddVisual(KickEffects effect, Element visual, Action<float>? animate = null, Element? parent = null)
    {
        (parent ?? this).Add(visual);
        effectVisuals.Add((() => activeEffects.Has(effect), visual, animate));
    }

    private void ShowActiveEffects()
    {
        foreach (var (isActive, visual, animate) in effectVisuals)
        {
            var wasVisible = visual.Active;
            visual.Active = isActive();
            // Pops in only when it has just become visible; otherwise the animation would restart
            // on each frame. The darkness is left out because it has to cover the whole screen at
            // once.
            if (visual.Active && !wasVisible && visual is not FullScreenCover) visual.PopIn();
            if (visual.Active) animate?.Invoke((float)World.Current.Clock.GameTime);
        }
    }
}
