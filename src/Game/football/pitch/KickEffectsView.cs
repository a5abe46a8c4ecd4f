/*
 * Keeps a list of visuals, each with a condition, an element and an optional motion. The
 * constructor builds them all once, and UpdateVisuals then runs through the list in every frame,
 * so nobody has to announce that an effect began or ended. Prepare must be called before a kick,
 * to place the smoke, dress the phantoms in the defending team's sprites and bring back an
 * exploded cracker.
 */
namespace Tarnvik.Football;

/// <summary>What the options look like on the pitch. Each is seen for as long as its flag is set.</summary>
internal sealed class KickEffectsView : Element
{
    private static readonly Color blueShield = Color.Hex("#7CDBFF"), goldShield = Color.Hex("#FFD84A");

    private readonly List<(Func<bool> IsOn, Element Look, Action<float>? Move)> visuals = [];
    private readonly ActiveOptions activeOptions;
    private readonly Kicker kicker;
    private readonly Element smoke = new("smoke") { Size = (0, 0) };
    private readonly Image cracker = UiParts.Icon("fb_option_grenade", 96).At(462, 972);
    private readonly Image[] phantomKeepers = [PhantomKeeper(170), PhantomKeeper(550)];

    /// <param name="grass">Lies under the players.</param>
    public KickEffectsView(ActiveOptions flags, Kicker kicker, Goalkeeper keeper, Element grass) : base("effects")
    {
        this.activeOptions = flags;
        this.kicker = kicker;
        Size = (720, 1280);
        Touchable = false;
        // The five puffs are placed around an element without size, so Prepare can move the whole
        // cloud with one call.
        smoke.With(new Point[] { (-70, -70), (64, -76), (0, 0), (-72, 72), (70, 66) }.Select(SmokePuff));
        AddVisual(KickEffects.doodza_makan, smoke);
        AddVisual(KickEffects.roghan_makan, new Image("oil", "fb_puddle").At(280, 1070), parent: grass);
        AddVisual(KickEffects.enfejari_makan, cracker, time => cracker.Rotation = 12 * MathF.Sin(time * 22), grass);
        foreach (var phantom in phantomKeepers)
        {
            AddVisual(KickEffects.jadoogar2, phantom, time => phantom.Alpha = 0.65f + 0.15f * MathF.Sin(time * 6), grass);
        }
        AddVisual(KickEffects.ghoflGoaler, new Image("ice", "fb_ice").At(Goalkeeper.StartPosition.X, 622));
        // Only the keeper's sideways position is followed. The height stays at 520, even when he
        // hops.
        AddCirclingStars(KickEffects.goaler_gij, () => (keeper.Offset.X, 520));
        AddCirclingStars(KickEffects.masti, () => KickerHead + (0, -70));
        AddMovingVisual(KickEffects.zaribZedSepar, UiParts.Icon("fb_option_anti_shield", 110), time => KickerHead + (130, 8 * MathF.Sin(time * 4)));
        AddMovingVisual(KickEffects.kalagh, GlowImage("#FFFFFFC0", 230).With(UiParts.Icon("fb_option_bird", 160)),
            time => (360 + 230 * MathF.Sin(time * 2), 560 + 26 * MathF.Sin(time * 9)));
        AddLaser();
        AddVisual(KickEffects.barghe_varzeshgah, new Cover("darkness", Color.Hex("#07021C").WithAlpha(0.7f)));
        AddShield();
        Add(new EachFrame(UpdateVisuals));
    }

    /// <summary>
    /// Kicker.Offset is the point at his feet, so the head lies 240 above it. It is read anew at
    /// each call, which lets the visuals follow him.
    /// </summary>
    private Point KickerHead => kicker.Offset + (0, -240);

    /// <summary>Sets the scene for the next kick.</summary>
    public void Prepare(FootballTeam keepers, Point smokeAt)
    {
        smoke.At(smokeAt.X, smokeAt.Y);
        cracker.Alpha = 1;
        foreach (var phantom in phantomKeepers) phantom.Show($"fb_keeper_{keepers.Key}_stand");
        // What belonged to the last kick must not be seen at its new place.
        UpdateVisuals();
    }

    public void ExplodeCracker()
    {
        // Hidden through Alpha and not Active, because UpdateVisuals sets Active again in the next
        // frame while the flag is on. Prepare restores the Alpha.
        cracker.Alpha = 0;
        Add(new Sparkle("blast", 16).At(cracker.Offset.X, cracker.Offset.Y));
        Audio.Play("explosion");
    }

    private static Image PhantomKeeper(float x) => new Image("phantom") { Size = (228, 216), Color = Color.Hex("#B8E4FF") }.At(x, 632);

    private static Image GlowImage(string color, float size) => new("light", "fb_glow") { Size = (size, size), Color = Color.Hex(color) };

    private static Element SmokePuff(Point place, int index) =>
        new Image("puff", "fb_smoke") { Components = [new PulseAnimation { MaxScale = 1.12f, Seconds = 1.1f + 0.17f * index }] }.At(place.X, place.Y);

    /// <summary>A beam from the stands, whose dot dances on the kicker's head.</summary>
    private void AddLaser()
    {
        Point source = (706, 470);
        var red = Color.Hex("#FF1E3CC0");
        var beam = new CustomDrawing("beam", (painter, size) => painter.Rect(new(0, 0, size.X, size.Y), red, 4));
        // The beam is a flat bar, centred halfway between source and dot and turned towards the
        // dot. With the dot at (406, 870), the way is (-300, 400), so the bar is 500 long and its
        // centre is (556, 670). Y is negated for the angle because it grows downwards on the
        // screen.
        AddVisual(KickEffects.leyzer1, beam.At(0, 0), time =>
        {
            var way = Dot(time) - source;
            beam.Offset = source + way * 0.5f;
            beam.Size = (way.Length, 8);
            beam.Rotation = float.RadiansToDegrees(MathF.Atan2(-way.Y, way.X));
        });
        // The dot uses the same flag and the same path as the beam, so the beam ends in it in
        // every frame.
        AddMovingVisual(KickEffects.leyzer1, GlowImage("#FF1E3C", 84), Dot);

        Point Dot(float time) => KickerHead + (60 * MathF.Sin(time * 7), 50 * MathF.Sin(time * 11));
    }

    private void AddShield()
    {
        var aura = new Image("bubble", "fb_bubble") { Size = (320, 470) };
        var shield = UiParts.Icon("fb_option_shield", 110).FromTop(130, 390);
        Add(aura.With(shield));
        // Added directly, because AddVisual tests only one flag and this bubble has two possible
        // reasons. If both hold, the strong shield decides colour and icon. The icon is a child of
        // the bubble and needs no entry of its own.
        visuals.Add((() => activeOptions.IsShielded || activeOptions.Has(KickEffects.total_Separ_ghodrati_badan), aura, _ =>
        {
            var isStrong = activeOptions.Has(KickEffects.total_Separ_ghodrati_badan);
            aura.At(kicker.Offset.X, kicker.Offset.Y - 185).Color = isStrong ? goldShield : blueShield;
            shield.Show(isStrong ? "fb_option_shield_strong" : "fb_option_shield");
        }
        ));
    }

    private void AddCirclingStars(KickEffects effect, Func<Point> middle)
    {
        // The angles are about a third of a full turn (6.28) apart, which spreads the three stars
        // evenly. The ellipse is 72 wide and 16 high to each side, like a ring seen almost from
        // its edge.
        foreach (var turn in (float[])[0, 2.1f, 4.2f])
        {
            AddMovingVisual(effect, UiParts.Icon("star", 42), time => middle() + (72 * MathF.Cos(time * 5 + turn), 16 * MathF.Sin(time * 5 + turn)));
        }
    }

    private void AddMovingVisual(KickEffects effect, Element look, Func<float, Point> place) =>
        AddVisual(effect, look.At(0, 0), time => look.Offset = place(time));

    /// <summary>
    /// A look with another parent, such as the grass, is still switched and moved by this view.
    /// Only its place in the element tree differs.
    /// </summary>
    private void AddVisual(KickEffects effect, Element look, Action<float>? move = null, Element? parent = null)
    {
        (parent ?? this).Add(look);
        visuals.Add((() => activeOptions.Has(effect), look, move));
    }

    private void UpdateVisuals()
    {
        foreach (var (isOn, look, move) in visuals)
        {
            var wasSeen = look.Active;
            look.Active = isOn();
            // Pops in only on the change from hidden to visible, else the animation would restart
            // in every frame. Covers appear without it.
            if (look.Active && !wasSeen && look is not Cover) look.PopIn();
            if (look.Active) move?.Invoke((float)World.Current.Clock.Time);
        }
    }
}
