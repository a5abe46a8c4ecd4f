using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>The settings for a burst of particles. If a property has two numbers, each particle gets a random value between them.</summary>
public readonly record struct ParticleSettings(string SpriteName, int Count)
{
    /// <summary>The minimum and maximum speed at which the particles fly apart, in world units per second.</summary>
    public (float, float) Speed { get; init; }

    /// <summary>The minimum and maximum diameter of a particle, in world units.</summary>
    public (float, float) Size { get; init; } = (0.3f, 0.3f);

    public (float, float) Life { get; init; } = (0.4f, 0.4f);

    /// <summary>A particle's size at the end of its life, relative to its size at the start.</summary>
    public float EndSizeFactor { get; init; } = 1;

    public float Gravity { get; init; }
    public float Drag { get; init; } = 3;

    /// <summary>The maximum speed of rotation, in degrees per second. The direction is random.</summary>
    public float Spin { get; init; }

    /// <summary>Each particle starts at a random place, up to this distance from the centre of the burst.</summary>
    public float Spread { get; init; }

    /// <summary>How much white is mixed into the colour of the particles: 0 keeps the colour, and 1 makes them white.</summary>
    public float Whiteness { get; init; }

    public float Alpha { get; init; } = 1;
    public float Delay { get; init; }

    /// <summary>Multiplied with the colour of each particle. White changes nothing.</summary>
    public Color Tint { get; init; } = Color.White;
}

/// <summary>Draws the particles from <see cref="Burst"/> and <see cref="AddStreak"/>. If the game runs without images, no particles are created.</summary>
public sealed class ParticleRenderer : Renderer
{
    private const int MaxParticles = 800;

    // Particles aren't scene objects, which would be too slow: a board can start dozens of bursts in one frame.
    private struct Particle
    {
        public Sprite Sprite;
        public Vector2 StartPosition, Velocity, Stretch;
        public float Gravity, Drag, Size, EndSizeFactor, StartRotation, Spin, Life;
        public double StartTime;
        public Color Color;
    }

    private static readonly PerWorldValue<ParticleRenderer?> currentRenderer = new();

    private readonly Particle[] particles = new Particle[MaxParticles];
    private int count;

    private static ParticleRenderer Current => currentRenderer.Value.NullIfDestroyed() ?? EnsureCreated();

    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    /// <summary>Returns the scene's particle renderer, and creates it if necessary. Called for each new board, so that the first burst isn't delayed.</summary>
    public static ParticleRenderer EnsureCreated()
    {
        if (currentRenderer.Value.NullIfDestroyed() is { } living) return living;
        var renderer = new ParticleRenderer { Layer = Layers.Effects, OrderInLayer = 100 };
        World.Current.Scenes.Add(new SceneObject("sparks") { Components = [renderer] });
        return currentRenderer.Value = renderer;
    }

    /// <param name="size">The size, speed and spread of the particles are multiplied by this number.</param>
    /// <param name="count">The number of particles. Null to use the number from the settings.</param>
    public static void Burst(in ParticleSettings settings, Vector2 position, Color color, float size = 1, int? count = null)
    {
        if (World.Current.Assets.FindSprite(settings.SpriteName) is not { Sheet: not null } sprite) return;
        var random = World.Current.EffectsRandom;
        for (var left = count ?? settings.Count; left > 0; left--)
        {
            var (sin, cos) = MathF.SinCos(random.NextInRange(0, MathF.Tau));
            Current.Add(new Particle
            {
                Sprite = sprite,
                StartPosition = position + random.NextPointInUnitCircle() * settings.Spread * size,
                Velocity = new Vector2(cos, sin) * random.NextInRange(settings.Speed.Item1, settings.Speed.Item2) * size,
                Stretch = Vector2.One,
                Gravity = settings.Gravity,
                Drag = settings.Drag,
                Size = random.NextInRange(settings.Size.Item1, settings.Size.Item2) * size,
                EndSizeFactor = settings.EndSizeFactor,
                StartRotation = settings.Spin == 0 ? 0 : random.NextInRange(0, 360f),
                Spin = random.NextInRange(-settings.Spin, settings.Spin),
                Life = random.NextInRange(settings.Life.Item1, settings.Life.Item2),
                StartTime = World.Current.Clock.GameTime + settings.Delay,
                Color = Color.Lerp(color, Color.White, settings.Whiteness).WithAlpha(settings.Alpha) * settings.Tint,
            });
        }
    }

    /// <summary>Adds a single particle with a given direction and shape, for example a long streak of light.</summary>
    public static void AddStreak(string spriteName, Vector2 position, Vector2 velocity, Vector2 size, float degrees, float lifeSeconds, Color color)
    {
        if (World.Current.Assets.FindSprite(spriteName) is not { Sheet: not null } sprite) return;
        Current.Add(new Particle
        {
            Sprite = sprite, StartPosition = position, Velocity = velocity, Stretch = size, Size = 1, EndSizeFactor = 1,
            StartRotation = degrees, Life = lifeSeconds, StartTime = World.Current.Clock.GameTime, Color = color,
        });
    }

    private void Add(in Particle particle)
    {
        if (count == MaxParticles) RemoveExpired();
        if (count < MaxParticles) particles[count++] = particle;
    }

    private void RemoveExpired()
    {
        var now = World.Current.Clock.GameTime;
        var keptCount = 0;
        for (var i = 0; i < count; i++)
        {
            if (now - particles[i].StartTime < particles[i].Life) particles[keptCount++] = particles[i];
        }
        count = keptCount;
    }

    public override void Draw(Painter painter)
    {
        if (count == 0) return;
        RemoveExpired();
        var view = painter.Transform;
        var now = World.Current.Clock.GameTime;
        for (var i = 0; i < count; i++)
        {
            ref readonly var particle = ref particles[i];
            var age = (float)(now - particle.StartTime);
            if (age < 0) continue;
            var t = age / particle.Life;
            var travelSeconds = particle.Drag > 0 ? (1 - MathF.Exp(-particle.Drag * age)) / particle.Drag : age;
            var position = particle.StartPosition + particle.Velocity * travelSeconds - new Vector2(0, particle.Gravity * age * age / 2);
            var halfSize = particle.Stretch * (particle.Size * float.Lerp(1, particle.EndSizeFactor, t) / 2);
            painter.Transform = Matrix3x2.CreateRotation((particle.StartRotation + particle.Spin * age) * (MathF.PI / 180))
                * Matrix3x2.CreateTranslation(position) * view;
            var fade = 1 - t * t;
            painter.DrawSprite(particle.Sprite, new SKRect(-halfSize.X, halfSize.Y, halfSize.X, -halfSize.Y),
                particle.Color.WithAlpha(particle.Color.A * fade));
        }
        painter.Transform = view;
    }
}
