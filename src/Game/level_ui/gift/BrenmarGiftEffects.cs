using SkiaSharp;

namespace Tarnvik.LevelUi;

/// <summary>The sparkles of a gift: a fixed pool, drawn as one mesh. Nothing here makes garbage once it is built.</summary>
public sealed class BrenmarGiftEffects
{
    private const int ShapePixels = 32, ShapeCount = 3;
    private const float TrailInterval = 0.055f, RayWidth = 0.18f;

    private enum ParticleShape { Glow, Sparkle, Ring, Ray }

    /// <summary>Sizes and gravity are in cells.</summary>
    private readonly record struct ParticleStyle(ParticleShape Shape, float StartSize, float EndSize, float LifeSeconds, Color Color, float Gravity = 0);

    private record struct Particle(ParticleStyle Style, Vector2 Origin, Vector2 Velocity, float Rotation, float RotationSpeed, float AgeSeconds = 0)
    {
        public readonly bool IsAlive => AgeSeconds < Style.LifeSeconds;
    }

    private static readonly Color flashColor = new(1, 1, 0.9f);
    private static readonly Lazy<Sheet> atlas = new(CreateAtlas);

    private readonly RandomStream random = new(World.Current.CosmeticRandom.Next());
    private readonly float[] nextTrail = new float[BrenmarGiftRules.MaxRewards];
    private readonly Mesh mesh = new();
    private readonly Particle[] particles;
    private readonly float cell, strength;

    /// <param name="parent">Stands at the origin of the world; the sparkles go with it.</param>
    public BrenmarGiftEffects(SceneObject parent, float cell, int layer, int order, int budget, float intensity)
    {
        this.cell = cell;
        strength = Math.Clamp(intensity, 0, 1.5f);
        particles = new Particle[Math.Clamp(budget, 24, 160)];

        // The mesh grows to its full size now, and never again.
        foreach (var particle in particles) Draw(particle);
        mesh.Clear();
        var sheet = World.Current.Assets.HasPictures ? atlas.Value : null;
        var renderer = new MeshRenderer { Mesh = mesh, Sheet = sheet, Layer = layer, Order = order };
        parent.Add(new SceneObject("Gift sparkles - bounded mesh") { Components = [renderer] });
    }

    public int Capacity => particles.Length;
    public int ActiveCount { get; private set; }

    public void Open(Vector2 place, float widthInCells)
    {
        Emit(new(ParticleShape.Glow, 1.15f * widthInCells, 1.75f * widthInCells, 0.6f, new(1, 0.74f, 0.28f, 0.65f)), place);
        Emit(new(ParticleShape.Ring, 0.35f, 1.3f * widthInCells, 0.4f, new(1, 0.88f, 0.5f, 0.7f)), place);
        Emit(new(ParticleShape.Sparkle, 1.15f, 0.25f, 0.28f, flashColor), place);
        for (var i = 0; i < 6; i++)
        {
            var angle = (0.12f + 0.152f * i) * MathF.PI;
            var way = Direction(angle) * cell;
            Emit(new(ParticleShape.Ray, 2.1f, 2.7f, 0.5f, new(1, 0.88f, 0.54f, 0.5f)), place + 0.7f * way, 0.08f * way, angle - MathF.PI / 2);
        }
        Burst(place, (int)MathF.Round(strength * 24), 2.8f, 0.72f);
    }

    public void Launch(Vector2 place) => Emit(new(ParticleShape.Glow, 0.7f, 1.2f, 0.18f, new(1, 0.87f, 0.47f, 0.8f)), place);

    /// <summary>A full pool drops these first.</summary>
    public void Trail(Vector2 place, int piece, float progress)
    {
        if (piece < 0 || piece >= nextTrail.Length || progress < nextTrail[piece]) return;
        nextTrail[piece] = progress + TrailInterval;
        var drift = new Vector2(random.Range(-0.2f, 0.2f), random.Range(-0.15f, 0.15f)) * cell;
        Emit(new(ParticleShape.Glow, 0.42f, 0.06f, 0.2f, new(1, 0.77f, 0.28f, 0.65f)), place, priority: false);
        Emit(new(ParticleShape.Sparkle, 0.12f, 0.02f, 0.26f, new(1, 0.97f, 0.74f, 0.9f)), place, drift, priority: false);
    }

    public void Land(Vector2 place)
    {
        Emit(new(ParticleShape.Glow, 0.95f, 1.45f, 0.24f, new(1, 0.95f, 0.67f, 0.9f)), place);
        Emit(new(ParticleShape.Ring, 0.25f, 1.65f, 0.32f, new(1, 0.9f, 0.5f, 0.85f)), place);
        Emit(new(ParticleShape.Sparkle, 0.8f, 0.2f, 0.22f, flashColor), place);
        Burst(place, (int)MathF.Round(strength * 11), 1.65f, 0.4f);
    }

    public void Burst(Vector2 place, int count, float speed, float life)
    {
        for (var i = 0; i < count; i++)
        {
            var velocity = Direction(random.Range(0, MathF.Tau)) * cell * random.Range(0.4f * speed, speed);
            var size = random.Range(0.17f, 0.32f);
            var seconds = random.Range(0.65f * life, life);
            Emit(new(ParticleShape.Sparkle, size, 0.035f, seconds, new(1, random.Range(0.78f, 1), 0.55f), Gravity: 0.8f), place, velocity);
        }
    }

    public void Step(float seconds)
    {
        mesh.Clear();
        ActiveCount = 0;
        foreach (ref var particle in particles.AsSpan())
        {
            particle.AgeSeconds += seconds;
            if (!particle.IsAlive) continue;
            ActiveCount++;
            Draw(particle);
        }
    }

    private void Emit(ParticleStyle recipe, Vector2 place, Vector2 velocity = default, float rotation = 0, bool priority = true)
    {
        if (strength <= 0 || FindParticleSlot(priority) is not { } slot) return;
        particles[slot] = recipe.Shape == ParticleShape.Sparkle
            ? new(recipe, place, velocity, random.Range(-0.3f, 0.3f), random.Range(-2f, 2f))
            : new(recipe, place, velocity, rotation, 0);
    }

    /// <summary>A free one; else, for what matters, that of the particle nearest to its end.</summary>
    private int? FindParticleSlot(bool priority)
    {
        var oldest = 0;
        for (var i = 0; i < particles.Length; i++)
        {
            if (!particles[i].IsAlive) return i;
            if (LifeFraction(particles[i]) > LifeFraction(particles[oldest])) oldest = i;
        }
        return priority ? oldest : null;
    }

    private static float LifeFraction(in Particle particle) => particle.IsAlive ? particle.AgeSeconds / particle.Style.LifeSeconds : 1;

    private void Draw(in Particle particle)
    {
        var recipe = particle.Style;
        var age = particle.AgeSeconds;
        var lived = LifeFraction(particle);
        var middle = particle.Origin + particle.Velocity * age - new Vector2(0, recipe.Gravity * cell * age * age / 2);
        var across = Direction(particle.Rotation + particle.RotationSpeed * age) * float.Lerp(recipe.StartSize, recipe.EndSize, lived) * cell / 2;
        var up = new Vector2(-across.Y, across.X);
        if (recipe.Shape == ParticleShape.Ray) across *= RayWidth;

        var fade = recipe.Shape == ParticleShape.Sparkle ? 1 - lived * lived : 1 - lived;
        SKColor color = recipe.Color.WithAlpha(recipe.Color.A * MathF.Min(strength, 1) * fade);
        var left = (int)recipe.Shape % ShapeCount * ShapePixels;
        var size = new Vector2(ShapeCount * ShapePixels, ShapePixels);
        Vector2 low = new Vector2(left + 0.5f, 0.5f) / size, high = new Vector2(left + ShapePixels - 0.5f, ShapePixels - 0.5f) / size;
        mesh.Quad(
            mesh.Add(middle - across - up, new(low.X, high.Y), color),
            mesh.Add(middle + across - up, high, color),
            mesh.Add(middle + across + up, new(high.X, low.Y), color),
            mesh.Add(middle - across + up, low, color));
    }

    private static Vector2 Direction(float radians) => new(MathF.Cos(radians), MathF.Sin(radians));

    /// <summary>A soft dot, a star and a ring, side by side, each with a clear rim so that none bleeds into the next.</summary>
    private static Sheet CreateAtlas() => ProceduralSheet.Create("Gift FX atlas", ShapeCount * ShapePixels, ShapePixels, static (x, y) =>
    {
        if (x % ShapePixels is 0 or ShapePixels - 1 || y is 0 or ShapePixels - 1) return Color.Clear;
        var at = Vector2.Abs(new Vector2(x % ShapePixels + 0.5f, y + 0.5f) / ShapePixels * 2 - Vector2.One);
        var alpha = (ParticleShape)(x / ShapePixels) switch
        {
            ParticleShape.Glow => MathF.Pow(MathF.Max(0, 1 - at.Length()), 2),
            ParticleShape.Sparkle => 5 * (1 - (at.X + at.Y + 5 * MathF.Min(at.X, at.Y))),
            _ => 1 - MathF.Abs(at.Length() - 0.72f) / 0.09f,
        };
        return Color.White.WithAlpha(alpha);
    });
}
