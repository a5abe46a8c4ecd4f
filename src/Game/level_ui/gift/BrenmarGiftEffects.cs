/*
 * Simulates and draws short-lived sparkles in a fixed pool of particles. The opening, launch,
 * trail and landing effects all write new particles into the pool, taking a dead slot first and,
 * where allowed, the one nearest its end. Step must then be called each frame: it ages the pool
 * and rebuilds the mesh from the particles still alive, so a new particle becomes visible only at
 * the next Step. Positions, sizes and colours are computed from the age, and the shapes come from
 * a small generated atlas.
 */
using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>Draws the sparkles around the gift that a player can get at the start of a level. All sparkles share one preallocated mesh.</summary>
public sealed class BrenmarGiftEffects
{
    /// <summary>
    /// The atlas has three tiles for four shapes, because Ray reuses the tile of Glow.
    /// </summary>
    private const int ShapeSizeInPixels = 32, ShapeCount = 3;
    /// <summary>
    /// Trail progress must grow by 0.055 between two emissions, which gives at most 19 over a
    /// flight from 0 to 1.
    /// </summary>
    private const float TrailIntervalProgress = 0.055f, RayWidth = 0.18f;

    /// <summary>
    /// The order matters: the numeric value selects the atlas tile, and Ray must stay at 3 so that
    /// it wraps round to tile 0.
    /// </summary>
    private enum ParticleShape { Glow, Sparkle, Ring, Ray }

    /// <summary>The appearance of a particle. Sizes and gravity are measured in cells of the board.</summary>
    private readonly record struct ParticleStyle(ParticleShape Shape, float StartSize, float EndSize, float LifeSeconds, Color Color, float Gravity = 0);

    /// <summary>
    /// A default particle has a life of 0 seconds and so counts as dead, which makes a new array a
    /// pool of free slots.
    /// </summary>
    private record struct Particle(ParticleStyle Style, Vector2 Origin, Vector2 Velocity, float Rotation, float RotationSpeed, float AgeSeconds = 0)
    {
        public readonly bool IsAlive => AgeSeconds < Style.LifeSeconds;
    }

    private static readonly Color flashColor = new(1, 1, 0.9f);
    /// <summary>
    /// Created on first use and then shared by all instances.
    /// </summary>
    private static readonly Lazy<SpriteSheet> atlas = new(CreateAtlas);

    private readonly RandomStream random = new(World.Current.EffectsRandom.NextULong());
    /// <summary>
    /// The progress from which each piece may emit its next trail. It starts at 0 and is not reset,
    /// so one instance covers one flight per piece index.
    /// </summary>
    private readonly float[] nextTrail = new float[BrenmarGiftRules.MaxRewards];
    private readonly Mesh mesh = new();
    private readonly Particle[] particles;
    private readonly float cell, strength;

    /// <param name="parent">Must be at the origin of the world. The sparkles are destroyed together with this object.</param>
    public BrenmarGiftEffects(SceneObject parent, float cell, int layer, int sortingOrder, int maxParticles, float intensity)
    {
        this.cell = cell;
        // Strength scales the burst counts and, up to 1, the opacity. At 0 nothing is emitted.
        strength = Math.Clamp(intensity, 0, 1.5f);
        particles = new Particle[Math.Clamp(maxParticles, 24, 160)];

        // Draw all particles once, so that the mesh reaches its full size here and allocates no memory during the animation.
        foreach (var particle in particles) Draw(particle);
        // Removes the quads of the warm-up, which would otherwise stay in the mesh until the first
        // Step.
        mesh.Clear();
        var sheet = World.Current.Assets.HasImages ? atlas.Value : null;
        var renderer = new MeshRenderer { Mesh = mesh, Sheet = sheet, Layer = layer, OrderInLayer = sortingOrder };
        parent.Add(new SceneObject("Gift sparkles - bounded mesh") { Components = [renderer] });
    }

    public int Capacity => particles.Length;
    /// <summary>
    /// Counted during Step, so particles emitted since then are not included yet.
    /// </summary>
    public int ActiveCount { get; private set; }

    public void Open(Vector2 position, float widthInCells)
    {
        Emit(new(ParticleShape.Glow, 1.15f * widthInCells, 1.75f * widthInCells, 0.6f, new(1, 0.74f, 0.28f, 0.65f)), position);
        Emit(new(ParticleShape.Ring, 0.35f, 1.3f * widthInCells, 0.4f, new(1, 0.88f, 0.5f, 0.7f)), position);
        Emit(new(ParticleShape.Sparkle, 1.15f, 0.25f, 0.28f, flashColor), position);
        // Six rays fan out over the upper half, from 0.12π (about 22°) to 0.88π (about 158°),
        // symmetrical about straight up.
        for (var i = 0; i < 6; i++)
        {
            var angle = (0.12f + 0.152f * i) * MathF.PI;
            var direction = Direction(angle) * cell;
            // A ray's long side points along its local up axis, so a quarter turn is subtracted to
            // align it with the direction.
            Emit(new(ParticleShape.Ray, 2.1f, 2.7f, 0.5f, new(1, 0.88f, 0.54f, 0.5f)), position + 0.7f * direction, 0.08f * direction, angle - MathF.PI / 2);
        }
        Burst(position, (int)MathF.Round(strength * 24), 2.8f, 0.72f);
    }

    public void Launch(Vector2 position) => Emit(new(ParticleShape.Glow, 0.7f, 1.2f, 0.18f, new(1, 0.87f, 0.47f, 0.8f)), position);

    /// <summary>Adds sparkles behind a flying piece. Adds none while other effects use all particles.</summary>
    public void Trail(Vector2 position, int pieceIndex, float progress)
    {
        // A long frame yields one pair of particles, not several: a jump from 0.05 to 0.3 emits
        // once, and the next is due at 0.355.
        if (pieceIndex < 0 || pieceIndex >= nextTrail.Length || progress < nextTrail[pieceIndex]) return;
        nextTrail[pieceIndex] = progress + TrailIntervalProgress;
        var drift = new Vector2(random.NextInRange(-0.2f, 0.2f), random.NextInRange(-0.15f, 0.15f)) * cell;
        Emit(new(ParticleShape.Glow, 0.42f, 0.06f, 0.2f, new(1, 0.77f, 0.28f, 0.65f)), position, canReplaceOthers: false);
        Emit(new(ParticleShape.Sparkle, 0.12f, 0.02f, 0.26f, new(1, 0.97f, 0.74f, 0.9f)), position, drift, canReplaceOthers: false);
    }

    public void Land(Vector2 position)
    {
        Emit(new(ParticleShape.Glow, 0.95f, 1.45f, 0.24f, new(1, 0.95f, 0.67f, 0.9f)), position);
        Emit(new(ParticleShape.Ring, 0.25f, 1.65f, 0.32f, new(1, 0.9f, 0.5f, 0.85f)), position);
        Emit(new(ParticleShape.Sparkle, 0.8f, 0.2f, 0.22f, flashColor), position);
        // MathF.Round takes halves to the even number, so strength 1.5 gives 16.5 and thus 16
        // sparkles.
        Burst(position, (int)MathF.Round(strength * 11), 1.65f, 0.4f);
    }

    /// <summary>
    /// Speed is in cells per second and life in seconds; both are upper limits. With life 0.72,
    /// each sparkle lasts between 0.468 and 0.72 seconds.
    /// </summary>
    public void Burst(Vector2 position, int count, float speed, float life)
    {
        for (var i = 0; i < count; i++)
        {
            var velocity = Direction(random.NextInRange(0, MathF.Tau)) * cell * random.NextInRange(0.4f * speed, speed);
            var size = random.NextInRange(0.17f, 0.32f);
            var seconds = random.NextInRange(0.65f * life, life);
            Emit(new(ParticleShape.Sparkle, size, 0.035f, seconds, new(1, random.NextInRange(0.78f, 1), 0.55f), Gravity: 0.8f), position, velocity);
        }
    }

    public void Step(float seconds)
    {
        // The mesh is rebuilt from nothing, because quads of the previous frame would otherwise
        // pile up.
        mesh.Clear();
        ActiveCount = 0;
        // Iterates by reference, since Particle is a struct and its new age must be stored in the
        // array.
        foreach (ref var particle in particles.AsSpan())
        {
            particle.AgeSeconds += seconds;
            if (!particle.IsAlive) continue;
            ActiveCount++;
            Draw(particle);
        }
    }

    /// <summary>
    /// Sparkles ignore the rotation argument and get a random tilt and spin instead.
    /// </summary>
    private void Emit(ParticleStyle style, Vector2 position, Vector2 velocity = default, float rotation = 0, bool canReplaceOthers = true)
    {
        if (strength <= 0 || FindParticleSlot(canReplaceOthers) is not { } slot) return;
        particles[slot] = style.Shape == ParticleShape.Sparkle
            ? new(style, position, velocity, random.NextInRange(-0.3f, 0.3f), random.NextInRange(-2f, 2f))
            : new(style, position, velocity, rotation, 0);
    }

    /// <summary>
    /// Returns the index of an unused particle. If there is none, returns the particle that is closest to the end of its life, or null if
    /// <paramref name="canReplaceOthers"/> is false.
    /// </summary>
    private int? FindParticleSlot(bool canReplaceOthers)
    {
        var oldest = 0;
        for (var i = 0; i < particles.Length; i++)
        {
            if (!particles[i].IsAlive) return i;
            // Compares the share of life used, not the age: 0.2 of 0.24 seconds is replaced before
            // 0.3 of 0.6 seconds.
            if (GetLifeFraction(particles[i]) > GetLifeFraction(particles[oldest])) oldest = i;
        }
        return canReplaceOthers ? oldest : null;
    }

    /// <summary>
    /// Dead particles return 1 without dividing, which also avoids 0/0 for the default particles
    /// drawn in the constructor.
    /// </summary>
    private static float GetLifeFraction(in Particle particle) => particle.IsAlive ? particle.AgeSeconds / particle.Style.LifeSeconds : 1;

    private void Draw(in Particle particle)
    {
        var style = particle.Style;
        var age = particle.AgeSeconds;
        var lifeFraction = GetLifeFraction(particle);
        // Computed directly from the age, so the path doesn't depend on the frame rate. Gravity
        // 0.8 lowers a particle by 0.1 cells after half a second.
        var middle = particle.Origin + particle.Velocity * age - new Vector2(0, style.Gravity * cell * age * age / 2);
        // Half the size, because the quad extends this far to both sides of its middle.
        var across = Direction(particle.Rotation + particle.RotationSpeed * age) * float.Lerp(style.StartSize, style.EndSize, lifeFraction) * cell / 2;
        var up = new Vector2(-across.Y, across.X);
        // Must follow the computation of up, so that only the width shrinks: a ray 2.1 cells long
        // starts about 0.38 wide.
        if (style.Shape == ParticleShape.Ray) across *= RayWidth;

        // Sparkles stay bright for longer: halfway through life they keep 75% of their opacity,
        // the other shapes 50%.
        var fade = style.Shape == ParticleShape.Sparkle ? 1 - lifeFraction * lifeFraction : 1 - lifeFraction;
        SKColor color = style.Color.WithAlpha(style.Color.A * MathF.Min(strength, 1) * fade);
        var left = (int)style.Shape % ShapeCount * ShapeSizeInPixels;
        var size = new Vector2(ShapeCount * ShapeSizeInPixels, ShapeSizeInPixels);
        // Moves the edges in by half a pixel to sample at pixel centres, so filtering doesn't
        // reach into the next tile. Sparkle spans 32.5 to 63.5 of 96.
        Vector2 low = new Vector2(left + 0.5f, 0.5f) / size, high = new Vector2(left + ShapeSizeInPixels - 0.5f, ShapeSizeInPixels - 0.5f) / size;
        // The lower corners get the high V value, because world Y grows upwards while image rows
        // grow downwards.
        mesh.AddQuad(
            mesh.AddVertex(middle - across - up, new(low.X, high.Y), color),
            mesh.AddVertex(middle + across - up, high, color),
            mesh.AddVertex(middle + across + up, new(high.X, low.Y), color),
            mesh.AddVertex(middle - across + up, low, color));
    }

    private static Vector2 Direction(float radians) => new(MathF.Cos(radians), MathF.Sin(radians));

    /// <summary>Creates the sprite sheet of the particles: a soft dot, a star and a ring side by side.</summary>
    private static SpriteSheet CreateAtlas() =>
        ProceduralSpriteSheet.Create("Gift FX atlas", ShapeCount * ShapeSizeInPixels, ShapeSizeInPixels, static (x, y) =>
    {
        // Keep the border of each shape transparent. Otherwise, a thin line of the neighbouring shape would show at its edge.
        if (x % ShapeSizeInPixels is 0 or ShapeSizeInPixels - 1 || y is 0 or ShapeSizeInPixels - 1) return Color.Transparent;
        // Distance from the tile's centre on each axis, from 0 to almost 1. The absolute value
        // makes all four quadrants mirror images.
        var at = Vector2.Abs(new Vector2(x % ShapeSizeInPixels + 0.5f, y + 0.5f) / ShapeSizeInPixels * 2 - Vector2.One);
        // The star is solid along the axes up to 0.8 and fades out at 1, but on the diagonals it
        // ends at 1/7. The ring peaks at radius 0.72 and vanishes 0.09 to either side.
        var alpha = (ParticleShape)(x / ShapeSizeInPixels) switch
        {
            ParticleShape.Glow => MathF.Pow(MathF.Max(0, 1 - at.Length()), 2),
            ParticleShape.Sparkle => 5 * (1 - (at.X + at.Y + 5 * MathF.Min(at.X, at.Y))),
            _ => 1 - MathF.Abs(at.Length() - 0.72f) / 0.09f,
        };
        // The shapes are white, so that the vertex colours alone decide the tint.
        return Color.White.WithAlpha(alpha);
    });
}
