/*
 * Shows short bursts and streaks of light for board events by choosing particle settings,
 * position, tint and scale and handing them to ParticleRenderer. Several methods share the same
 * settings, so one that needs another speed, alpha, tint or delay makes a copy using with.
 * GetPieceColor turns a colour index into the tint of effects that depend on a piece. The class
 * holds no changing state, so Trail relies on its caller to pass the stretch that an object has
 * just flown.
 */
namespace Tarnvik.Feedback;

/// <summary>Simple particle effects on the board. Most of them are left out if a more elaborate effect is shown for the same event.</summary>
public static class BoardParticleEffects
{
    /// <summary>The colours of the six kinds of pieces, by their colour index: heart, star, clover, gem, drop, orange.</summary>
    private static readonly Color[] pieceColors =
    [
        Color.FromHex("#F51F38"), Color.FromHex("#FFD11F"), Color.FromHex("#40D921"), Color.FromHex("#C229E8"), Color.FromHex("#14ADFF"),
        Color.FromHex("#FF7312"),
    ];

    private static readonly ParticleSettings flashParticles = new("glow", 1)
    {
        Size = (1.7f, 1.7f), Life = (0.2f, 0.2f), EndSizeFactor = 1.4f, Whiteness = 0.6f, Alpha = 0.75f,
    };
    private static readonly ParticleSettings rippleParticles = new("ring", 1)
    {
        Size = (0.6f, 0.6f), Life = (0.28f, 0.28f), EndSizeFactor = 2.6f, Whiteness = 0.5f, Alpha = 0.55f,
    };

    /// <summary>
    /// The low Whiteness keeps the shards close to the tint, so they carry the colour of the piece,
    /// while the flash, drops and smoke are more than half white.
    /// </summary>
    private static readonly ParticleSettings shards = new("shard_candy", 7)
    {
        Speed = (2.2f, 5.2f), Size = (0.16f, 0.34f), Life = (0.35f, 0.6f), EndSizeFactor = 0.35f, Gravity = 9, Spin = 420, Spread = 0.2f, Whiteness = 0.12f,
    };

    private static readonly ParticleSettings drops = new("spark", 4)
    {
        Speed = (1.5f, 4.5f), Size = (0.18f, 0.4f), Life = (0.3f, 0.55f), EndSizeFactor = 0.2f, Gravity = 2, Spin = 120, Spread = 0.3f, Whiteness = 0.7f,
    };

    private static readonly ParticleSettings smokeParticles = new("smoke_puff", 5)
    {
        Speed = (0.8f, 2), Size = (0.5f, 0.9f), Life = (0.4f, 0.7f), EndSizeFactor = 1.7f, Spin = 60, Spread = 0.25f, Whiteness = 0.75f, Alpha = 0.4f,
    };

    private static readonly ParticleSettings glintParticles = new("star_glint", 5)
    {
        Speed = (0.5f, 2.5f), Size = (0.25f, 0.55f), Life = (0.3f, 0.6f), EndSizeFactor = 0.3f, Spin = 90, Spread = 0.45f, Whiteness = 0.8f,
    };

    private const float TrailSpacing = 0.24f;

    private static readonly ParticleSettings trailGlowParticles = new(
        "glow", 1)
    { Size = (0.7f, 0.85f), Life = (0.3f, 0.4f), EndSizeFactor = 0.2f, Whiteness = 0.25f, Alpha = 0.6f };

    private static readonly ParticleSettings trailSparkParticles = new("spark", 1)
    {
        Size = (0.25f, 0.6f), Life = (0.3f, 0.5f), EndSizeFactor = 0.1f, Spread = 0.16f, Spin = 90, Whiteness = 0.75f, Speed = (0, 0.6f),
    };

    /// <summary>
    /// Only 0 to 5 are valid indexes into the table. Any other value gives white, so the splash,
    /// break flash and trail still appear for an object without a piece colour.
    /// </summary>
    public static Color GetPieceColor(int colorIndex) => colorIndex >= 0 && colorIndex < pieceColors.Length ? pieceColors[colorIndex] : Color.White;

    /// <summary>Shows the particles of a normal piece that bursts.</summary>
    /// <param name="particleCounts">The number of particles of each kind. Pass fewer if many pieces burst at the same time.</param>
    public static void PlayPieceSplash(Vector2 position, int colorIndex, (int Shards, int Sparks) particleCounts)
    {
        var tint = GetPieceColor(colorIndex);
        ParticleRenderer.Burst(flashParticles, position, tint, 0.8f);
        ParticleRenderer.Burst(rippleParticles, position, tint);
        ParticleRenderer.Burst(shards, position, tint, count: particleCounts.Shards);
        ParticleRenderer.Burst(drops, position, tint, count: particleCounts.Sparks);
    }

    /// <summary>Shows a flash where a piece breaks. The fragments of the piece are drawn separately.</summary>
    public static void PlayPieceBreakFlash(Vector2 position, int colorIndex)
    {
        var tint = GetPieceColor(colorIndex);
        ParticleRenderer.Burst(flashParticles with { Alpha = 0.3f }, position, tint);
        // Raises Alpha from 0.55 to 0.8, so that here the ring stands out more than the flash,
        // which is dimmed to 0.3.
        ParticleRenderer.Burst(rippleParticles with { Alpha = 0.8f }, position, tint, 1.2f);
        ParticleRenderer.Burst(drops, position, tint, 1.2f, count: 6);
    }

    /// <summary>
    /// Takes no colour index, because the smoke and shards share one dark purple. Without a count
    /// argument, the number of particles is left to the settings and ParticleRenderer.
    /// </summary>
    public static void PlayLiquoriceSplash(Vector2 position)
    {
        var liquorice = Color.FromHex("#4A2470");
        ParticleRenderer.Burst(smokeParticles, position, liquorice);
        ParticleRenderer.Burst(shards, position, liquorice);
    }

    /// <summary>
    /// Combines white light with shards in every piece colour: three for each of the six colours,
    /// 18 in total. A colour added to the table would add three more. The ring uses the entry at
    /// index 3, the purple one, so changing the order of the table also changes the ring.
    /// </summary>
    public static void PlayColorBombSplash(Vector2 position)
    {
        ParticleRenderer.Burst(flashParticles, position, Color.White, 1.6f);
        ParticleRenderer.Burst(rippleParticles, position, pieceColors[3], 1.5f);
        foreach (var tint in pieceColors) ParticleRenderer.Burst(shards, position, tint, 1.1f, count: 3);
        ParticleRenderer.Burst(glintParticles, position, Color.White, 1.4f);
    }

    /// <summary>
    /// Leaves out the ripple and shards of the full splash and uses a smaller flash, 0.9 instead of
    /// 1.6. It looks the same for every piece, as no colour index is passed.
    /// </summary>
    public static void PlayColorBombHitFlash(Vector2 position)
    {
        ParticleRenderer.Burst(flashParticles, position, Color.White, 0.9f);
        ParticleRenderer.Burst(glintParticles, position, Palette.LightRays);
    }

    /// <summary>Shows an explosion that reaches <paramref name="radius"/> cells in each direction.</summary>
    public static void Blast(Vector2 position, int radius, Color tint)
    {
        // Scales the explosion by its width in cells, with a width of three as the unit: radius 0
        // gives a third, radius 1 gives 1 and radius 2 gives 5 / 3. The flash is then drawn at
        // scale 2.6 for radius 1 and at about 4.33 for radius 2.
        var size = (2 * radius + 1) / 3f;
        ParticleRenderer.Burst(flashParticles, position, Color.FromHex("#FFE08A"), 2.6f * size);
        ParticleRenderer.Burst(rippleParticles, position, tint, 2.2f * size);
        ParticleRenderer.Burst(rippleParticles with { Delay = 0.07f }, position, Color.White, 1.7f * size);
        ParticleRenderer.Burst(smokeParticles with { Speed = (2, 5) }, position, tint, 1.1f * size, count: 9);
        ParticleRenderer.Burst(shards with { Speed = (3.5f, 8.5f) }, position, tint, MathF.Sqrt(size), count: 16);
        ParticleRenderer.Burst(glintParticles with { Speed = (2, 6) }, position, Color.White, MathF.Sqrt(size), count: 9);
    }

    /// <summary>Shows a burst where a flying object lands on the board, for example a bear (a special piece that flies to its target).</summary>
    public static void PlayLandingBurst(Vector2 position, LandingBurstStyle style)
    {
        // The tint of the style is set on a copy, so it applies to this landing only. The fixed
        // colour is passed as well, and ParticleRenderer receives both.
        ParticleRenderer.Burst(flashParticles with { Tint = style.Tint }, position, Color.FromHex("#FFD75A"), 1.1f * style.Size);
        ParticleRenderer.Burst(rippleParticles with { Tint = style.Tint }, position, Color.White, 1.1f * style.Size);
        ParticleRenderer.Burst(smokeParticles with { Tint = style.Tint }, position, Color.White, style.Size);
        ParticleRenderer.Burst(glintParticles with { Tint = style.Tint }, position, Palette.LightRays, style.Size);
    }

    /// <summary>Leaves a trail of sparks behind a flying object, without gaps even if the object moves fast.</summary>
    public static void Trail(Vector2 from, Vector2 to, int colorIndex)
    {
        var steps = (int)MathF.Ceiling(Vector2.Distance(from, to) / TrailSpacing);
        for (var step = 0; step < steps; step++)
        {
            // The first position is from itself and the last lies one step short of to. For 3
            // steps the fractions are 0, 1/3 and 2/3. A following call that starts at to therefore
            // doesn't place particles twice at the joint.
            var position = Vector2.Lerp(from, to, (float)step / steps);
            ParticleRenderer.Burst(trailGlowParticles, position, GetPieceColor(colorIndex));
            ParticleRenderer.Burst(trailSparkParticles, position, GetPieceColor(colorIndex));
        }
    }

    /// <summary>
    /// The variables along and degrees must agree: along gives the outer streaks their direction,
    /// and degrees turns their long side the same way. A row uses (-26, 0) and (26, 0) at 0
    /// degrees, a column (0, -26) and (0, 26) at 90 degrees.
    /// </summary>
    public static void PlayRowOrColumnLight(Vector2 position, bool isHorizontal)
    {
        var along = isHorizontal ? Vector2.UnitX : Vector2.UnitY;
        var degrees = isHorizontal ? 0 : 90;
        var core = Color.White.WithAlpha(0.95f);
        var glow = Palette.Gold.WithAlpha(0.7f);
        ParticleRenderer.AddStreak("glow", position, default, new Vector2(22, 1.5f), degrees, 0.3f, glow);
        ParticleRenderer.AddStreak("glow", position, default, new Vector2(24, 0.5f), degrees, 0.36f, core);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            ParticleRenderer.AddStreak("glow", position, along * (26 * side), new Vector2(3.4f, 1.1f), degrees, 0.34f, core);
            ParticleRenderer.AddStreak("spark", position, along * (26 * side), new Vector2(1.5f), degrees, 0.34f, core);
        }
        ParticleRenderer.Burst(flashParticles, position, Color.White, 1.2f);
        ParticleRenderer.Burst(glintParticles, position, Palette.LightRays, 1.2f);
    }
}
