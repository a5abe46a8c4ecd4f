using SkiaSharp;

namespace Tarnvik.Feedback;

/// <summary>A kind of particles: how many leave a place, and how each of them lives. Pairs are from and to.</summary>
public readonly record struct ParticleSettings(string Sprite, int Count)
{
    /// <summary>World units a second, away from the middle.</summary>
    public (float, float) Speed { get; init; }

    /// <summary>World units across.</summary>
    public (float, float) Size { get; init; } = (0.3f, 0.3f);

    public (float, float) Life { get; init; } = (0.4f, 0.4f);

    /// <summary>Size at the end, as a share of that at the beginning.</summary>
    public float EndSizeFactor { get; init; } = 1;

    public float Gravity { get; init; }
    public float Drag { get; init; } = 3;

    /// <summary>Degrees a second, either way.</summary>
    public float Spin { get; init; }

    /// <summary>How far from the place they may begin.</summary>
    public float Spread { get; init; }

    /// <summary>How much of the asked colour is replaced by white.</summary>
    public float WhiteShare { get; init; }

    public float Alpha { get; init; } = 1;
    public float Delay { get; init; }

    /// <summary>Multiplies whatever colour comes of the rest.</summary>
    public Color Tint { get; init; } = Color.White;
}

/// <summary>
/// All short bursts of the scene in one picture, without an object for each: a board may throw dozens in one frame.
/// The whole path of a spark follows from its age,
/// so nothing is moved from frame to frame, and a world without pictures doesn't even make them.
/// </summary>
public sealed class ParticleRenderer : Renderer
{
    private const int MaxParticles = 800;

    private struct Particle
    {
        public Sprite Sprite;
        public Vector2 StartPosition, Velocity, Stretch;
        public float Gravity, Drag, Size, EndSizeFactor, StartRotation, Spin, Life;
        public double StartTime;
        public Color Color;
    }

    private static readonly WorldLocal<ParticleRenderer?> current = new();

    private readonly Particle[] particles = new Particle[MaxParticles];
    private int count;

    private static ParticleRenderer Current => current.Value.Live() ?? EnsureCreated();

    public override Matrix3x2 LocalToWorld => Matrix3x2.Identity;

    /// <summary>A board calls it before the first piece bursts.</summary>
    public static ParticleRenderer EnsureCreated()
    {
        if (current.Value.Live() is { } living) return living;
        var fresh = new ParticleRenderer { Layer = Layers.Effects, Order = 100 };
        World.Current.Scenes.Add(new SceneObject("sparks") { Components = [fresh] });
        return current.Value = fresh;
    }

    /// <param name="size">Multiplies sizes, speeds and spread.</param>
    /// <param name="count">Instead of the recipe's own count.</param>
    public static void Burst(in ParticleSettings recipe, Vector2 place, Color color, float size = 1, int? count = null)
    {
        if (World.Current.Assets.FindSprite(recipe.Sprite) is not { Sheet: not null } sprite) return;
        var random = World.Current.CosmeticRandom;
        for (var left = count ?? recipe.Count; left > 0; left--)
        {
            var (sin, cos) = MathF.SinCos(random.Range(0, MathF.Tau));
            Current.Add(new Particle
            {
                Sprite = sprite,
                StartPosition = place + random.InsideCircle() * recipe.Spread * size,
                Velocity = new Vector2(cos, sin) * random.Range(recipe.Speed.Item1, recipe.Speed.Item2) * size,
                Stretch = Vector2.One,
                Gravity = recipe.Gravity,
                Drag = recipe.Drag,
                Size = random.Range(recipe.Size.Item1, recipe.Size.Item2) * size,
                EndSizeFactor = recipe.EndSizeFactor,
                StartRotation = recipe.Spin == 0 ? 0 : random.Range(0, 360f),
                Spin = random.Range(-recipe.Spin, recipe.Spin),
                Life = random.Range(recipe.Life.Item1, recipe.Life.Item2),
                StartTime = World.Current.Clock.Time + recipe.Delay,
                Color = Color.Lerp(color, Color.White, recipe.WhiteShare).WithAlpha(recipe.Alpha) * recipe.Tint,
            });
        }
    }

    /// <summary>One particle that is aimed: a streak of light, longer than it is broad.</summary>
    public static void AddStreak(string sprite, Vector2 place, Vector2 velocity, Vector2 size, float degrees, float life, Color color)
    {
        if (World.Current.Assets.FindSprite(sprite) is not { Sheet: not null } picture) return;
        Current.Add(new Particle
        {
            Sprite = picture, StartPosition = place, Velocity = velocity, Stretch = size, Size = 1, EndSizeFactor = 1,
            StartRotation = degrees, Life = life, StartTime = World.Current.Clock.Time, Color = color,
        });
    }

    private void Add(in Particle spark)
    {
        if (count == MaxParticles) RemoveExpired();
        if (count < MaxParticles) particles[count++] = spark;
    }

    private void RemoveExpired()
    {
        var now = World.Current.Clock.Time;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            if (now - particles[i].StartTime < particles[i].Life) particles[kept++] = particles[i];
        }
        count = kept;
    }

    public override void Draw(Painter painter)
    {
        if (count == 0) return;
        RemoveExpired();
        var view = painter.Transform;
        var now = World.Current.Clock.Time;
        for (var i = 0; i < count; i++)
        {
            ref readonly var spark = ref particles[i];
            var age = (float)(now - spark.StartTime);
            if (age < 0) continue;
            var t = age / spark.Life;
            var way = spark.Drag > 0 ? (1 - MathF.Exp(-spark.Drag * age)) / spark.Drag : age;
            var place = spark.StartPosition + spark.Velocity * way - new Vector2(0, spark.Gravity * age * age / 2);
            var half = spark.Stretch * (spark.Size * float.Lerp(1, spark.EndSizeFactor, t) / 2);
            painter.Transform = Matrix3x2.CreateRotation((spark.StartRotation + spark.Spin * age) * (MathF.PI / 180))
                * Matrix3x2.CreateTranslation(place) * view;
            // Clear for the first half of its life, then gone quickly.
            var fade = 1 - t * t;
            painter.Sprite(spark.Sprite, new SKRect(-half.X, half.Y, half.X, -half.Y), spark.Color.WithAlpha(spark.Color.A * fade));
        }
        painter.Transform = view;
    }
}
