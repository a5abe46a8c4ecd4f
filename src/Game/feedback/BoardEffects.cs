/*
 * Turns board events such as a bursting piece, a blast or a landing into bursts and streaks that
 * ParticleRenderer draws. The static settings are shared templates: a method picks some, gives
 * them a place, a tint and often a scale, and changes a value only on a copy made by a with
 * expression. Piece colours come from ColorOf, while the other effects bring their own. Nothing is
 * remembered between calls, so a moving object needs a Trail call for each stretch it covers.
 */
namespace Tarnvik.Feedback;

/// <summary>The plain effects of a board: what is seen when nothing finer is drawn instead.</summary>
public static class BoardEffects
{
    /// <summary>By colour number: heart, star, clover, gem, drop, orange.</summary>
    private static readonly Color[] pieceColors =
    [
        Color.Hex("#F51F38"), Color.Hex("#FFD11F"), Color.Hex("#40D921"), Color.Hex("#C229E8"), Color.Hex("#14ADFF"), Color.Hex("#FF7312"),
    ];

    private static readonly ParticleSettings flash = new("glow", 1)
    {
        Size = (1.7f, 1.7f), Life = (0.2f, 0.2f), EndSizeFactor = 1.4f, WhiteShare = 0.6f, Alpha = 0.75f,
    };
    private static readonly ParticleSettings ripple = new("ring", 1)
    {
        Size = (0.6f, 0.6f), Life = (0.28f, 0.28f), EndSizeFactor = 2.6f, WhiteShare = 0.5f, Alpha = 0.55f,
    };

    private static readonly ParticleSettings shards = new("shard_candy", 7)
    {
        Speed = (2.2f, 5.2f), Size = (0.16f, 0.34f), Life = (0.35f, 0.6f), EndSizeFactor = 0.35f, Gravity = 9, Spin = 420, Spread = 0.2f, WhiteShare = 0.12f,
    };

    private static readonly ParticleSettings drops = new("spark", 4)
    {
        Speed = (1.5f, 4.5f), Size = (0.18f, 0.4f), Life = (0.3f, 0.55f), EndSizeFactor = 0.2f, Gravity = 2, Spin = 120, Spread = 0.3f, WhiteShare = 0.7f,
    };

    private static readonly ParticleSettings smoke = new("smoke_puff", 5)
    {
        Speed = (0.8f, 2), Size = (0.5f, 0.9f), Life = (0.4f, 0.7f), EndSizeFactor = 1.7f, Spin = 60, Spread = 0.25f, WhiteShare = 0.75f, Alpha = 0.4f,
    };

    private static readonly ParticleSettings glints = new("star_glint", 5)
    {
        Speed = (0.5f, 2.5f), Size = (0.25f, 0.55f), Life = (0.3f, 0.6f), EndSizeFactor = 0.3f, Spin = 90, Spread = 0.45f, WhiteShare = 0.8f,
    };

    private const float TrailSpacing = 0.24f;

    private static readonly ParticleSettings trailGlow = new("glow", 1) { Size = (0.7f, 0.85f), Life = (0.3f, 0.4f), EndSizeFactor = 0.2f, WhiteShare = 0.25f, Alpha = 0.6f };

    private static readonly ParticleSettings trailSparks = new("spark", 1)
    {
        Size = (0.25f, 0.6f), Life = (0.3f, 0.5f), EndSizeFactor = 0.1f, Spread = 0.16f, Spin = 90, WhiteShare = 0.75f, Speed = (0, 0.6f),
    };

    /// <summary>
    /// Accepts any number: 0 to 5 pick an entry of the table, and anything else, such as -1 or 6,
    /// gives white instead of an exception. A caller can therefore pass a number that stands for no
    /// piece colour.
    /// </summary>
    public static Color ColorOf(int color) => color >= 0 && color < pieceColors.Length ? pieceColors[color] : Color.White;

    /// <summary>A plain piece bursts.</summary>
    /// <param name="strength">Less when many burst at once: shards and sparks.</param>
    public static void Splash(Vector2 place, int color, (int Shards, int Sparks) strength)
    {
        var tint = ColorOf(color);
        ParticleRenderer.Burst(flash, place, tint, 0.8f);
        ParticleRenderer.Burst(ripple, place, tint);
        ParticleRenderer.Burst(shards, place, tint, count: strength.Shards);
        ParticleRenderer.Burst(drops, place, tint, count: strength.Sparks);
    }

    /// <summary>The light of a piece that bursts into parts of its own picture.</summary>
    public static void FragmentFlash(Vector2 place, int color)
    {
        var tint = ColorOf(color);
        // The copy lowers Alpha from 0.75 to 0.3, so the flash hides less of the parts that fly
        // out of the piece. The shared flash keeps its value for the other effects.
        ParticleRenderer.Burst(flash with { Alpha = 0.3f }, place, tint);
        ParticleRenderer.Burst(ripple with { Alpha = 0.8f }, place, tint, 1.2f);
        ParticleRenderer.Burst(drops, place, tint, 1.2f, count: 6);
    }

    /// <summary>
    /// Uses one fixed dark purple instead of a piece colour, and neither flash nor ripple. The
    /// shards keep most of the purple, whereas the smoke gets a much paler shade of it because its
    /// WhiteShare is 0.75 instead of 0.12.
    /// </summary>
    public static void SpiralSplash(Vector2 place)
    {
        var liquorice = Color.Hex("#4A2470");
        ParticleRenderer.Burst(smoke, place, liquorice);
        ParticleRenderer.Burst(shards, place, liquorice);
    }

    /// <summary>A colour bomb is used up: all colours fly.</summary>
    public static void MulticolorSplash(Vector2 place)
    {
        ParticleRenderer.Burst(flash, place, Color.White, 1.6f);
        ParticleRenderer.Burst(ripple, place, pieceColors[3], 1.5f);
        foreach (var tint in pieceColors) ParticleRenderer.Burst(shards, place, tint, 1.1f, count: 3);
        ParticleRenderer.Burst(glints, place, Color.White, 1.4f);
    }

    /// <summary>A piece is replaced or swept away.</summary>
    public static void ReplaceFlash(Vector2 place)
    {
        ParticleRenderer.Burst(flash, place, Color.White, 0.9f);
        ParticleRenderer.Burst(glints, place, Palette.Sunlight);
    }

    /// <summary>Clears a ring of this many cells around the place.</summary>
    public static void Blast(Vector2 place, int radius, Color tint)
    {
        // A blast is 2 * radius + 1 cells wide, and size is that width relative to three cells:
        // radius 1 gives 1, radius 2 about 1.67 and radius 4 gives 3. The radius must not be
        // negative, or the square roots below yield NaN.
        var size = (2 * radius + 1) / 3f;
        ParticleRenderer.Burst(flash, place, Color.Hex("#FFE08A"), 2.6f * size);
        ParticleRenderer.Burst(ripple, place, tint, 2.2f * size);
        ParticleRenderer.Burst(ripple with { Delay = 0.07f }, place, Color.White, 1.7f * size);
        ParticleRenderer.Burst(smoke with { Speed = (2, 5) }, place, tint, 1.1f * size, count: 9);
        // Shards and glints grow only with the square root of size, so radius 4 scales them by
        // about 1.73 while the flash, ripples and smoke are scaled by 3. Their counts are the same
        // for every radius.
        ParticleRenderer.Burst(shards with { Speed = (3.5f, 8.5f) }, place, tint, MathF.Sqrt(size), count: 16);
        ParticleRenderer.Burst(glints with { Speed = (2, 6) }, place, Color.White, MathF.Sqrt(size), count: 9);
    }

    /// <summary>A little bear has landed, or a light.</summary>
    public static void LandingBurst(Vector2 place, BurstStyle tone)
    {
        ParticleRenderer.Burst(flash with { Tint = tone.Tint }, place, Color.Hex("#FFD75A"), 1.1f * tone.Size);
        ParticleRenderer.Burst(ripple with { Tint = tone.Tint }, place, Color.White, 1.1f * tone.Size);
        ParticleRenderer.Burst(smoke with { Tint = tone.Tint }, place, Color.White, tone.Size);
        ParticleRenderer.Burst(glints with { Tint = tone.Tint }, place, Palette.Sunlight, tone.Size);
    }

    /// <summary>Something has flown this way since the last frame: sparks stay behind, evenly however fast it is.</summary>
    public static void Trail(Vector2 from, Vector2 to, int color)
    {
        // Rounding up keeps the gap at or below TrailSpacing: a distance of 0.6 gives 3 steps that
        // are 0.2 apart. If nothing has moved, steps is 0 and the loop is skipped, so the division
        // by steps is never reached with zero.
        var steps = (int)MathF.Ceiling(Vector2.Distance(from, to) / TrailSpacing);
        for (var step = 0; step < steps; step++)
        {
            var place = Vector2.Lerp(from, to, (float)step / steps);
            ParticleRenderer.Burst(trailGlow, place, ColorOf(color));
            ParticleRenderer.Burst(trailSparks, place, ColorOf(color));
        }
    }

    /// <summary>Light runs out along a row or a column from the middle.</summary>
    public static void StripeLine(Vector2 place, bool horizontal)
    {
        var along = horizontal ? Vector2.UnitX : Vector2.UnitY;
        var degrees = horizontal ? 0 : 90;
        var core = Color.White.WithAlpha(0.95f);
        var glow = Palette.Gold.WithAlpha(0.7f);
        // Both long streaks are sized as for a row, and degrees turns them for a column. The gold
        // one is three times as thick as the white one, so gold shows on both sides of the bright
        // core.
        ParticleRenderer.AddStreak("glow", place, default, new Vector2(22, 1.5f), degrees, 0.3f, glow);
        ParticleRenderer.AddStreak("glow", place, default, new Vector2(24, 0.5f), degrees, 0.36f, core);
        // One pass for each direction away from the middle; side only flips the sign of the
        // vector. The cast gives the list a span type, so the loop needs no array on the heap.
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            ParticleRenderer.AddStreak("glow", place, along * (26 * side), new Vector2(3.4f, 1.1f), degrees, 0.34f, core);
            ParticleRenderer.AddStreak("spark", place, along * (26 * side), new Vector2(1.5f), degrees, 0.34f, core);
        }
        ParticleRenderer.Burst(flash, place, Color.White, 1.2f);
        ParticleRenderer.Burst(glints, place, Palette.Sunlight, 1.2f);
    }
}
