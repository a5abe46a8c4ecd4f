/*
 * Simulates up to six expanding shock waves and turns them into triangles. Start merges a new wave
 * into a matching one or adds it, making room if it must; Advance ages the waves, and Fill builds
 * rings, echoes and bomb bursts from their current age. GetPieceFragmentOpacityNearWaves reads the
 * same waves, so that PieceFragmentEffects can fade fragments where a ring passes. Positions given
 * to it must therefore use the same coordinates as the centres given to Start.
 */
using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>Glowing rings that spread from explosions: rainbow-coloured for colour bombs, and orange for other special pieces.</summary>
internal sealed class ShockWaves
{
    private const int MaxWaves = 6;
    private const int SegmentsPerRing = 96;

    /// <summary>The delay of the second, fainter ring that is shown when two special pieces are combined.</summary>
    private const float EchoRingDelaySeconds = 0.055f;

    private struct Wave : ITimedEffect
    {
        public Vector2 Center;
        /// <summary>
        /// Reach is what the radius grows from, not its end: RadiusAt finishes at 1.1 times Reach.
        /// Phase only varies the wobble and the angle of the spikes by position.
        /// </summary>
        public float Reach, Cell, Gain, Phase, Duration;
        public bool Rainbow, Echo, Bomb;
        public float Age { get; set; }
        /// <summary>
        /// An echo starts 0.055 s late and takes 0.045 s longer than the main ring, so the wave
        /// must live 0.1 s past Duration for the echo to finish.
        /// </summary>
        public readonly float Life => Duration + (Echo ? 0.1f : 0);
        public long BornFrame { get; init; }

        /// <param name="t">The progress of the wave, from 0 to 1.</param>
        public readonly float RadiusAt(float t) =>
            0.28f * Cell + Math.Clamp(t * (1.8f - 0.8f * t), 0, 1) * (1.1f * Reach - 0.28f * Cell);
    }

    private static readonly Color[] rainbowColors =
    [
        new(1, 0.27f, 0.35f), new(1, 0.65f, 0.17f), new(1, 0.91f, 0.34f), new(0.39f, 1, 0.47f), new(0.25f, 0.8f, 1), new(0.83f, 0.45f, 1),
    ];

    private static readonly Color bombWaveColor = new(1, 0.53f, 0.13f);
    private static readonly Color bombWaveRimColor = new(0.58f, 0.18f, 0.045f);

    /// <summary>
    /// The opacity across a ring, from its inner to its outer edge. Each Alpha applies at this distance from the ring's centre: radius + At * thickness.
    /// </summary>
    private static readonly (float At, float Alpha)[] ringOpacities =
    [
        (-0.8f, 0),
        (-0.46f, 0.25f),
        (-0.13f, 0.58f),
        (0.02f, 0.9f),
        (0.15f, 0.34f),
        (0.32f, 0),
    ];

    /// <summary>
    /// These index ringOpacities, and AddRing recolours the vertices by them. Change them together
    /// with the table.
    /// </summary>
    private const int IndexOfHighestRingOpacity = 3, IndexOfRimOpacity = 4;

    private readonly List<Wave> waves = new(MaxWaves);

    public int Count => waves.Count;

    /// <summary>Starts a shock wave, unless there are already too many.</summary>
    /// <param name="isCombo">If true, a second, fainter ring follows.</param>
    public void Start(Vector2 center, float radius, float cellSize, bool isRainbow, bool isCombo, bool isBomb)
    {
        var frame = World.Current.Clock.FrameNumber;
        // Merge shock waves that start at the same position in the same frame.
        for (var i = 0; i < waves.Count; i++)
        {
            var other = waves[i];
            // Rainbow and orange waves stay separate even at the same place, because a wave has
            // only one colour scheme.
            if (other.BornFrame != frame || other.Rainbow != isRainbow) continue;
            // Compares squares: 0.04 means that centres less than 0.2 cells apart count as the
            // same position.
            if (Vector2.DistanceSquared(other.Center, center) >= 0.04f * cellSize * cellSize) continue;
            other.Reach = MathF.Max(other.Reach, radius);
            other.Echo |= isCombo;
            other.Bomb |= isBomb;
            // Wave is a struct, so the changed copy has to be written back. Merging comes before
            // the capacity check and thus works with a full list too.
            waves[i] = other;
            return;
        }
        if (waves.Count == MaxWaves && !TryRemoveOldWave(isRainbow)) return;
        // Reach is at least one cell, which keeps the final radius above the starting 0.28 cells.
        // Gain is set once: an orange wave that starts while two or more others are alive stays at
        // 72% for its whole life.
        waves.Add(new Wave
        {
            Center = center,
            Reach = MathF.Max(radius, cellSize),
            Cell = cellSize,
            Gain = Math.Clamp(DestructionJuice.Strength, 0, 1) * (isRainbow || waves.Count < 2 ? 1 : 0.72f),
            Phase = center.X * 1.7f + center.Y * 2.1f,
            Duration = isRainbow ? 0.66f : isCombo ? 0.56f : 0.46f,
            Rainbow = isRainbow,
            Echo = isCombo,
            Bomb = isBomb,
            BornFrame = frame,
        });
    }

    private bool TryRemoveOldWave(bool isNewWaveRainbow)
    {
        // Looks first for a wave past 65% of its duration, but a new rainbow wave never replaces
        // another rainbow one here. If none is found, a rainbow wave may push out an orange one of
        // any age, while an orange wave is dropped. With six rainbow waves alive, a seventh is
        // dropped as well.
        var oldWaveIndex = waves.FindIndex(wave => wave.Age > 0.65f * wave.Duration && !(isNewWaveRainbow && wave.Rainbow));
        if (oldWaveIndex < 0 && isNewWaveRainbow) oldWaveIndex = waves.FindIndex(static wave => !wave.Rainbow);
        if (oldWaveIndex >= 0) waves.RemoveAt(oldWaveIndex);
        return oldWaveIndex >= 0;
    }

    public void Advance(float seconds) => TimedEffects.Advance(waves, seconds);
    public void Clear() => waves.Clear();

    /// <summary>Returns the opacity of a fragment at this position. Fragments are more transparent while a shock wave passes over them.</summary>
    public float GetPieceFragmentOpacityNearWaves(Vector2 position)
    {
        var hidden = 0f;
        foreach (var wave in waves)
        {
            if (!wave.Rainbow && !wave.Bomb) continue;
            var t = wave.Age / wave.Duration;
            // A wave with an echo outlives its main ring, and the echo doesn't hide fragments.
            if (t >= 1) continue;
            var distance = MathF.Abs(Vector2.Distance(position, wave.Center) - wave.RadiusAt(t));
            // Overlapping waves don't add up: only the strongest counts, and a full effect of 1
            // halves the opacity rather than hiding the fragment.
            hidden = MathF.Max(hidden,
                wave.Gain * Interpolation.SmoothStepDown(0.18f, 1, t) * Interpolation.SmoothStepDown(0.18f * wave.Cell, 0.75f * wave.Cell, distance));
        }
        return 1 - 0.5f * hidden;
    }

    public void Fill(Mesh mesh)
    {
        foreach (var wave in waves)
        {
            if (wave.Bomb) AddBombBurst(mesh, wave);
            AddRing(mesh, wave, wave.Age / wave.Duration, 1, isEchoRing: false);
            if (wave.Echo && wave.Age >= EchoRingDelaySeconds)
                AddRing(mesh, wave, (wave.Age - EchoRingDelaySeconds) / (wave.Duration + 0.045f), 0.34f, isEchoRing: true);
        }
    }

    private static void AddRing(Mesh mesh, in Wave wave, float progress, float opacity, bool isEchoRing)
    {
        // A ring needs 97 * 6 = 582 vertices and is left out whole if they don't fit. Progress can
        // reach 1 here while the echo is still running.
        if (progress >= 1 || !mesh.HasSpaceForVertices((SegmentsPerRing + 1) * ringOpacities.Length)) return;
        var (thick, thin) = isEchoRing ? (0.24f, 0.1f) : wave.Bomb ? (0.82f, 0.4f) : (0.58f, 0.3f);
        var thickness = wave.Cell * float.Lerp(thick, thin, progress);
        var gain = wave.Gain * opacity * Interpolation.SmoothStepDown(0.18f, 1, progress);
        var waveRadius = wave.RadiusAt(progress);
        var first = mesh.VertexCount;
        // The last spoke repeats the angle of the first to close the ring. Colour and wobble meet
        // there too: spoke 96 gives colour position 6, which wraps to 0, and the wobble makes
        // seven whole turns.
        for (var spoke = 0; spoke <= SegmentsPerRing; spoke++)
        {
            var angle = MathF.Tau * spoke / SegmentsPerRing;
            var (sin, cos) = MathF.SinCos(angle);
            var tint = wave.Rainbow ? GetRainbowColor(spoke * rainbowColors.Length / (float)SegmentsPerRing) : bombWaveColor;
            var bright = Color.Lerp(tint, new Color(1, 0.98f, 0.85f), 0.86f);
            // The ring is slightly wavy at first, and becomes a regular circle while it grows.
            var wobblingRadius = waveRadius + (1 - progress) * 0.035f * wave.Cell * MathF.Sin(wave.Phase + 7 * angle);
            for (var opacityIndex = 0; opacityIndex < ringOpacities.Length; opacityIndex++)
            {
                var (at, alpha) = ringOpacities[opacityIndex];
                var color = opacityIndex == IndexOfHighestRingOpacity ? bright : tint;
                if (opacityIndex == IndexOfRimOpacity && wave.Bomb && !isEchoRing)
                {
                    color = bombWaveRimColor;
                    alpha = 0.58f;
                }
                // Keeps the inner edge from crossing the centre. A new bomb ring has a radius of
                // 0.28 cells and is 0.82 thick, so its inner edge would be at 0.28 - 0.656 =
                // -0.376 cells.
                var distance = MathF.Max(wobblingRadius + at * thickness, 0.045f * wave.Cell);
                mesh.AddVertex(wave.Center + new Vector2(cos, sin) * distance, color.WithAlpha(gain * alpha));
            }
        }
        // Each spoke is one row of six vertices, so the loops above must add them spoke by spoke,
        // from the inside out.
        mesh.ConnectVertexRows(first, SegmentsPerRing + 1, ringOpacities.Length);
    }

    private static Color GetRainbowColor(float position)
    {
        // The whole part picks a colour and the rest blends it into the next. Spoke 24 gives 24 *
        // 6 / 96 = 1.5, halfway between the second and third colours.
        var from = (int)position;
        return Color.Lerp(rainbowColors[from % rainbowColors.Length], rainbowColors[(from + 1) % rainbowColors.Length], position - from);
    }

    /// <summary>Draws the flash of a bomb, and the spikes that shoot out of it.</summary>
    private static void AddBombBurst(Mesh mesh, in Wave wave)
    {
        var t = wave.Age / (wave.Echo ? 0.28f : 0.23f);
        // Enough for the largest burst: 1 + 33 * 2 = 67 vertices for the flash and 16 * 4 = 64 for
        // the spikes make 131. Raise it if either gets more.
        if (t >= 1 || !mesh.HasSpaceForVertices(140)) return;
        var flash = wave.Age / 0.14f;
        if (flash < 1) AddBombFlash(mesh, wave, flash);

        var spikes = wave.Echo ? 16 : 12;
        var left = 1 - t;
        var cellSize = wave.Cell;
        for (var i = 0; i < spikes; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / spikes + 0.07f * wave.Phase);
            var (along, aside) = (new Vector2(cos, sin), new Vector2(-sin, cos) * (0.07f * cellSize * left));
            var length = (wave.Echo ? 2.25f : 1.55f) * (i % 3 == 0 ? 1 : 0.72f);
            // The tip shoots out fast and slows down, while the root trails it by a shrinking gap.
            // At the end both meet, so the spike closes up as it fades.
            var tip = float.Lerp(0.32f, length, 1 - left * left) * cellSize;
            var root = MathF.Max(0.2f * cellSize, tip - 0.65f * cellSize * left);
            var shoulder = wave.Center + along * float.Lerp(tip, root, 0.2f);
            var alpha = 0.72f * wave.Gain * left;
            var gold = new Color(1, 0.76f, 0.24f, alpha);
            var first = mesh.AddVertex(wave.Center + along * root, new Color(1, 0.48f, 0.08f, 0));
            mesh.AddVertex(shoulder + aside, gold);
            mesh.AddVertex(wave.Center + along * tip, new Color(1, 0.98f, 0.83f, alpha));
            mesh.AddVertex(shoulder - aside, gold);
            // The four corners form a kite, widest at a fifth of the way from tip to root.
            mesh.AddQuad(first, first + 1, first + 2, first + 3);
        }
    }

    /// <summary>Draws a bright disc. Its soft edge has eight bulges.</summary>
    private static void AddBombFlash(Mesh mesh, in Wave wave, float progress)
    {
        const int sides = 32;
        var radius = wave.Cell * (wave.Echo ? 0.82f : 0.62f) * (0.65f + 0.5f * progress);
        var alpha = wave.Gain * (1 - progress);
        SKColor inner = new Color(1, 0.86f, 0.35f, 0.7f * alpha), outer = new Color(1, 0.46f, 0.1f, 0);
        var middle = mesh.AddVertex(wave.Center, new Color(1, 0.98f, 0.8f, 0.85f * alpha));
        for (var i = 0; i <= sides; i++)
        {
            var angle = MathF.Tau * i / sides;
            var (sin, cos) = MathF.SinCos(angle);
            var offset = new Vector2(cos, sin) * radius;
            var near = mesh.AddVertex(wave.Center + offset * 0.5f, inner);
            // Eight whole waves around the circle make the edge close without a step; 32 sides
            // give each bulge four points.
            mesh.AddVertex(wave.Center + offset * (1 + 0.12f * MathF.Cos(8 * angle)), outer);
            // The first pair has no predecessor to join. After that, near - 2 and near - 1 are the
            // previous inner and outer vertices, which holds only while each step adds exactly
            // two.
            if (i == 0) continue;
            mesh.AddTriangle(middle, near - 2, near);
            mesh.AddQuad(near - 2, near - 1, near + 1, near);
        }
    }
}
