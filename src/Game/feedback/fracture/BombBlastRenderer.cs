/*
 * Start adds an explosion to a short list, Advance ages the list and drops what has ended, and
 * Draw turns each age into the size and opacity of three layers. The layers are meshes of about
 * unit size, built once and then scaled to each explosion, so their radii are fractions of the
 * size given in Draw. Ages change only in Advance, so without it the explosions would stand still
 * and fill the list until Start ignores new ones.
 */
namespace Tarnvik.Feedback;

/// <summary>Draws the explosion of a bomb: a bright core, streaks, and a thin wave that spreads beyond the screen.</summary>
internal sealed class BombBlastRenderer : Renderer
{
    private const int MaxBlasts = 6, MaxNewPerFrame = 2;

    private const float OverlappingWaveOpacity = 0.34f;

    private record struct Blast(Vector2 Center, float Radius, float EndRadius, bool Combo) : ITimedEffect
    {
        public float WaveGain = 1;
        public float Age { get; set; }
        public readonly float Life => Combo ? 0.7f : 0.62f;
        public long BornFrame { get; init; }
    }

    private readonly List<Blast> blasts = new(MaxBlasts);
    private readonly Mesh coreMesh = CreateCoreMesh(), waveMesh = CreateWaveMesh(), streakMesh = CreateStreakMesh();
    /// <summary>
    /// Must not be readonly: Increment changes the struct in place, and on a readonly field it
    /// would change only a copy.
    /// </summary>
    private PerFrameCounter blastsStartedThisFrame;

    /// <param name="endRadius">The radius at which the wave has left the screen.</param>
    public void Start(Vector2 center, float radius, float endRadius, bool isCombo)
    {
        if (blasts.Count == MaxBlasts || blastsStartedThisFrame.Count == MaxNewPerFrame) return;
        blastsStartedThisFrame.Increment();
        var newBlast = new Blast(center, radius, endRadius, isCombo) { BornFrame = World.Current.Clock.FrameNumber };
        for (var i = 0; i < blasts.Count; i++)
        {
            var other = blasts[i];
            if (Vector2.Distance(other.Center, center) > (other.Radius + radius) * 1.1f) continue;
            // Overlapping waves are dimmed on both sides, so that they don't add up to a glare.
            // Radii of 2 and 3 overlap up to a distance of 5.5. The value is set and not
            // multiplied, so further overlaps don't dim a wave more, and it stays dimmed after its
            // neighbour has ended.
            blasts[i] = other with { WaveGain = OverlappingWaveOpacity };
            newBlast.WaveGain = OverlappingWaveOpacity;
        }
        blasts.Add(newBlast);
    }

    /// <summary>Of the explosions that have just begun, returns the nearest one that reaches this position. Null if there is none.</summary>
    public (Vector2 Center, float Radius)? FindRecentBlastAt(Vector2 position)
    {
        (Vector2, float)? nearest = null;
        var best = float.MaxValue;
        foreach (var blast in blasts)
        {
            var distance = Vector2.DistanceSquared(blast.Center, position);
            // Compares squared distances, so 1.44 means 1.2 times the radius: a blast of radius 2
            // reaches positions up to 2.4 away. At equal distances the older blast wins.
            if (blast.Age > 0.12f || distance > 1.44f * blast.Radius * blast.Radius || distance >= best) continue;
            nearest = (blast.Center, blast.Radius);
            best = distance;
        }
        return nearest;
    }

    public void Advance(float seconds) => TimedEffects.Advance(blasts, seconds);
    public void Clear() => blasts.Clear();

    public override void Draw(Painter painter)
    {
        var view = painter.Transform;
        foreach (var blast in blasts)
        {
            var age = blast.Age;
            var (length, fade) = blast.Combo ? (0.4f, 0.105f) : (0.34f, 0.085f);
            // Falls from 1 to 0 over the length of the streaks. Its cube makes them shoot out fast
            // and then slow down, from 0.44 to 1.22 times the radius.
            var left = 1 - Math.Clamp(age / length, 0, 1);
            var t = age / blast.Life;
            // Runs slightly ahead of time at first but still ends at exactly 1: halfway through
            // its life, the wave has covered 0.5625 of its way, and its opacity is down to a
            // quarter.
            var waveProgress = Math.Clamp(t * (1.25f - 0.25f * t), 0, 1);
            var lit = Math.Clamp(age / 0.045f, 0, 1);
            // The order matters, as later layers cover earlier ones: the core lies on top. Only
            // the wave lasts for the whole life; the core of a single bomb is gone after 0.11
            // seconds.
            Layer(waveMesh, float.Lerp(0.32f * blast.Radius, blast.EndRadius, waveProgress), blast.WaveGain * 0.72f * (1 - t) * (1 - t));
            Layer(streakMesh, blast.Radius * (0.44f + 0.78f * (1 - left * left * left)), lit * Interpolation.SmoothStepDown(0.13f, length - 0.04f, age));
            Layer(coreMesh, blast.Radius * (0.36f + 0.25f * Math.Clamp(age / 0.055f, 0, 1)), Interpolation.SmoothStepDown(0.025f, 0.025f + fade, age));

            void Layer(Mesh mesh, float size, float alpha)
            {
                if (alpha <= 0.001f) return;
                painter.Transform = Matrix3x2.CreateScale(size) * Matrix3x2.CreateTranslation(blast.Center) * view;
                painter.DrawMesh(mesh, null, Color.White.WithAlpha(alpha * DestructionJuice.Strength));
            }
        }
        painter.Transform = view;
    }

    /// <summary>Creates a disc whose soft edge has eight bulges.</summary>
    private static Mesh CreateCoreMesh() => CreateRingMesh(
        [(0, new(1, 1, 0.96f)), (0.43f, new(1, 1, 0.85f)), (0.76f, new(1, 0.76f, 0.18f, 0.94f)), (1, new(1, 0.44f, 0.06f, 0))],
        static angle => 1 + 0.085f * MathF.Cos(8 * angle), static _ => 1);

    private static Mesh CreateWaveMesh()
    {
        var pale = new Color(1, 0.88f, 0.55f);
        return CreateRingMesh(
            [
                (0.9f, pale.WithAlpha(0)),
                (0.925f, pale.WithAlpha(0.12f)),
                (0.955f, pale.WithAlpha(0.65f)),
                (0.98f, pale.WithAlpha(0.22f)),
                (1, pale.WithAlpha(0)),
            ],
            static _ => 1, static angle => 0.85f + 0.15f * MathF.Cos(3 * angle + 0.4f));
    }

    /// <summary>
    /// The last spoke repeats the first one at a full turn, which closes the ring without a gap.
    /// Both functions must therefore give the same result at 0 and at a full turn, as a cosine of a
    /// whole multiple of the angle does.
    /// </summary>
    private static Mesh CreateRingMesh((float Radius, Color Color)[] rings, Func<float, float> getRadiusFactor, Func<float, float> getOpacity)
    {
        const int spokes = 64;
        var mesh = new Mesh();
        for (var spoke = 0; spoke <= spokes; spoke++)
        {
            var angle = MathF.Tau * spoke / spokes;
            var (sin, cos) = MathF.SinCos(angle);
            foreach (var (radius, color) in rings)
                mesh.AddVertex(new Vector2(cos, sin) * (radius * getRadiusFactor(angle)), color.WithAlpha(color.A * getOpacity(angle)));
        }
        mesh.ConnectVertexRows(0, spokes + 1, rings.Length);
        return mesh;
    }

    private static Mesh CreateStreakMesh()
    {
        const int count = 12;
        var mesh = new Mesh();
        for (var i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.27f) * MathF.Tau / count);
            var (along, aside) = (new Vector2(cos, sin), new Vector2(-sin, cos) * 0.038f);
            var end = i % 2 == 0 ? 1 : 0.84f;
            var gold = new Color(1, 0.83f, 0.28f);
            // Four corners form a slim kite: a transparent inner point, two shoulders and a bright
            // tip. They are added in order around the outline, because the quad joins them in that
            // order. Every second streak ends at 0.84 instead of 1.
            var first = mesh.AddVertex(along * 0.56f, new Color(1, 0.57f, 0.08f, 0));
            mesh.AddVertex(along * (end - 0.13f) - aside, gold);
            mesh.AddVertex(along * end, new Color(1, 1, 0.93f));
            mesh.AddVertex(along * (end - 0.13f) + aside, gold);
            mesh.AddQuad(first, first + 1, first + 2, first + 3);
        }
        return mesh;
    }
}
