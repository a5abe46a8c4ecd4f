/*
 * Keeps a list of visuals for the pitch, each with a condition and an optional movement, and shows
 * or hides them to match the option flags. The constructor fills the list through Show, Following,
 * Circling, Laser and Shield, and then has Follow run on each frame. Follow evaluates the
 * conditions and moves what is visible, so nothing else has to switch a visual on or off. Prepare
 * must run before a kick to place the smoke and to bring back a cracker that Explode has hidden.
 */
namespace Tarnvik.Football;

/// <summary>What the options look like on the pitch. Each is seen for as long as its flag is set.</summary>
internal sealed class EffectsView : Element
{
    private static readonly Color blueShield = Color.Hex("#7CDBFF"), goldShield = Color.Hex("#FFD84A");

    /// <summary>
    /// Follow goes through this list with foreach, so a Move callback must not register another
    /// look: changing the list during the loop would throw.
    /// </summary>
    private readonly List<(Func<bool> IsOn, Element Look, Action<float>? Move)> looks = [];
    private readonly OptionFlags flags;
    private readonly Kicker kicker;
    private readonly Element smoke = new("smoke") { Size = (0, 0) };
    private readonly Image cracker = Parts.Icon("fb_option_grenade", 96).At(462, 972);
    /// <summary>
    /// The two stand 190 to each side of X 360.
    /// </summary>
    private readonly Image[] phantoms = [Phantom(170), Phantom(550)];

    /// <param name="grass">Lies under the players.</param>
    public EffectsView(OptionFlags flags, Kicker kicker, Keeper keeper, Element grass) : base("effects")
    {
        this.flags = flags;
        this.kicker = kicker;
        Size = (720, 1280);
        Touchable = false;
        // The parent has no size, and the puffs are placed around its point, so moving the parent
        // moves the whole cloud.
        smoke.With(new Point[] { (-70, -70), (64, -76), (0, 0), (-72, 72), (70, 66) }.Select(Puff));
        Show(KickEffects.doodza_makan, smoke);
        Show(KickEffects.roghan_makan, new Image("oil", "fb_puddle").At(280, 1070), parent: grass);
        Show(KickEffects.enfejari_makan, cracker, time => cracker.Rotation = 12 * MathF.Sin(time * 22), grass);
        foreach (var phantom in phantoms)
        {
            // The opacity swings between 0.5 and 0.8, so a phantom is never fully solid.
            Show(KickEffects.jadoogar2, phantom, time => phantom.Alpha = 0.65f + 0.15f * MathF.Sin(time * 6), grass);
        }
        Show(KickEffects.ghoflGoaler, new Image("ice", "fb_ice").At(Keeper.Home.X, 622));
        Circling(KickEffects.goaler_gij, () => (keeper.Offset.X, 520));
        Circling(KickEffects.masti, () => Head + (0, -70));
        Following(KickEffects.zaribZedSepar, Parts.Icon("fb_option_anti_shield", 110), time => Head + (130, 8 * MathF.Sin(time * 4)));
        Following(KickEffects.kalagh, Light("#FFFFFFC0", 230).With(Parts.Icon("fb_option_bird", 160)),
            time => (360 + 230 * MathF.Sin(time * 2), 560 + 26 * MathF.Sin(time * 9)));
        Laser();
        Show(KickEffects.barghe_varzeshgah, new Cover("darkness", Color.Hex("#07021C").WithAlpha(0.7f)));
        Shield();
        Add(new EachFrame(Follow));
    }

    /// <summary>
    /// Read anew on each call, because the kicker moves; a stored point would leave the effects
    /// behind.
    /// </summary>
    private Point Head => kicker.Offset + (0, -240);

    /// <summary>Sets the scene for the next kick.</summary>
    public void Prepare(Squad keepers, Point smokeAt)
    {
        smoke.At(smokeAt.X, smokeAt.Y);
        cracker.Alpha = 1;
        foreach (var phantom in phantoms) phantom.Show($"fb_keeper_{keepers.Key}_stand");
        // What belonged to the last kick must not be seen at its new place.
        Follow();
    }

    public void Explode()
    {
        // Hidden by Alpha rather than Active, because Follow would set Active again on the next
        // frame while the flag is still on.
        cracker.Alpha = 0;
        Add(new Sparkle("blast", 16).At(cracker.Offset.X, cracker.Offset.Y));
        Audio.Play("explosion");
    }

    private static Image Phantom(float x) => new Image("phantom") { Size = (228, 216), Color = Color.Hex("#B8E4FF") }.At(x, 632);

    private static Image Light(string color, float size) => new("light", "fb_glow") { Size = (size, size), Color = Color.Hex(color) };

    /// <summary>
    /// The period grows from 1.1 seconds for the first puff to 1.78 for the fifth, so they do not
    /// breathe in step.
    /// </summary>
    private static Element Puff(Point place, int index) =>
        new Image("puff", "fb_smoke") { Components = [new Breathing { To = 1.12f, Seconds = 1.1f + 0.17f * index }] }.At(place.X, place.Y);

    /// <summary>A beam from the stands, whose dot dances on the kicker's head.</summary>
    private void Laser()
    {
        Point source = (706, 470);
        var red = Color.Hex("#FF1E3CC0");
        var beam = new Drawing("beam", (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), red, 4));
        Show(KickEffects.leyzer1, beam.At(0, 0), time =>
        {
            var way = Dot(time) - source;
            // The beam is placed by its middle, made as long as the distance, and turned. With the
            // dot at (306, 770), the way is (-400, 300), the length 500 and the middle (506, 620).
            // Y is negated because offsets grow downwards.
            beam.Offset = source + way * 0.5f;
            beam.Size = (way.Length, 8);
            beam.Rotation = float.RadiansToDegrees(MathF.Atan2(-way.Y, way.X));
        });
        Following(KickEffects.leyzer1, Light("#FF1E3C", 84), Dot);

        // Beam and glow both call this with the same time, so the beam ends exactly in the dot.
        Point Dot(float time) => Head + (60 * MathF.Sin(time * 7), 50 * MathF.Sin(time * 11));
    }

    private void Shield()
    {
        var aura = new Image("bubble", "fb_bubble") { Size = (320, 470) };
        var shield = Parts.Icon("fb_option_shield", 110).FromTop(130, 390);
        Add(aura.With(shield));
        // Added directly because Show ties a look to a single flag, and the aura has two
        // conditions. When both hold, the strong shield decides the colour and icon.
        looks.Add((() => flags.IsShielded || flags.Has(KickEffects.total_Separ_ghodrati_badan), aura, _ =>
        {
            var isStrong = flags.Has(KickEffects.total_Separ_ghodrati_badan);
            aura.At(kicker.Offset.X, kicker.Offset.Y - 185).Color = isStrong ? goldShield : blueShield;
            shield.Show(isStrong ? "fb_option_shield_strong" : "fb_option_shield");
        }
        ));
    }

    private void Circling(KickEffects effect, Func<Point> middle)
    {
        // The angles are in radians, about a third of a turn apart, so the three stars are spread
        // evenly over a flat ellipse.
        foreach (var turn in (float[])[0, 2.1f, 4.2f])
        {
            Following(effect, Parts.Icon("star", 42), time => middle() + (72 * MathF.Cos(time * 5 + turn), 16 * MathF.Sin(time * 5 + turn)));
        }
    }

    private void Following(KickEffects effect, Element look, Func<float, Point> place) =>
        Show(effect, look.At(0, 0), time => look.Offset = place(time));

    private void Show(KickEffects effect, Element look, Action<float>? move = null, Element? parent = null)
    {
        (parent ?? this).Add(look);
        looks.Add((() => flags.Has(effect), look, move));
    }

    private void Follow()
    {
        foreach (var (isOn, look, move) in looks)
        {
            // Must be read before Active is overwritten, as the pop belongs only to the change
            // from hidden to visible.
            var wasSeen = look.Active;
            look.Active = isOn();
            if (look.Active && !wasSeen && look is not Cover) look.Popping();
            // Runs after Active is set, so a look that appears is put in its current place in the
            // same pass.
            if (look.Active) move?.Invoke((float)World.Current.Clock.Time);
        }
    }
}
