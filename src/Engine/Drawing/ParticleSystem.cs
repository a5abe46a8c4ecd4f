using System.Numerics;
using SkiaSharp;

namespace Tarnvik.Engine;

/// <summary>So many particles at once, this long after the start.</summary>
public readonly record struct Burst(float At, int Count);

/// <summary>
/// Sprites thrown about for decoration. Each draws its values from the given ranges at birth, from the world's
/// decoration numbers. Starts when its object is shown. A world that nobody sees throws none, and no rule may need them.
/// </summary>
public sealed class ParticleSystem : Renderer, IUpdate
{
    private struct Particle
    {
        public Vector2 Place, Velocity;
        public float Age, Life, Size, Angle, Spin;
        public Color Color;
        public int Frame;
    }

    private Particle[] particles = [];
    private float wait, time, owed;
    private int fired;
    private bool emitting;

    /// <summary>What a particle may look like.</summary>
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Which of the sprites all new particles show; null lets each choose.</summary>
    public int? Frame { get; set; }

    /// <summary>Seconds.</summary>
    public (float From, float To) Lifetime { get; set; } = (1, 1);

    /// <summary>Height of a particle in the object's units.</summary>
    public (float From, float To) Size { get; set; } = (1, 1);

    /// <summary>Units a second.</summary>
    public (float From, float To) Speed { get; set; } = (1, 1);

    /// <summary>Seconds from the start to the first particle.</summary>
    public (float From, float To) Delay { get; set; }

    /// <summary>Degrees at birth, and degrees a second.</summary>
    public (float From, float To) Angle { get; set; }

    public (float From, float To) Spin { get; set; }
    public (Color From, Color To) StartColor { get; set; } = (Color.White, Color.White);

    /// <summary>Multiplies every new particle's size.</summary>
    public float SizeMultiplier { get; set; } = 1;

    /// <summary>Direction of flight in degrees, and how wide particles spread around it.</summary>
    public float Direction { get; set; } = 90;

    public float Spread { get; set; } = 360;

    /// <summary>They are born inside this circle.</summary>
    public float Radius { get; set; }

    /// <summary>Units a second, each second.</summary>
    public Vector2 Gravity { get; set; }

    /// <summary>The share of its speed that a particle loses in a second.</summary>
    public float Drag { get; set; }

    /// <summary>Size and opacity over a particle's life, from 0 to 1.</summary>
    public Curve SizeOverLife { get; set; } = new((0, 1));

    public Curve AlphaOverLife { get; set; } = new((0.6f, 1), (1, 0));

    public Burst[] Bursts { get; set; } = [];

    /// <summary>Particles a second, besides the bursts.</summary>
    public float Rate { get; set; }

    /// <summary>Seconds of emission.</summary>
    public float Duration { get; set; } = 1;

    public bool Loops { get; set; }
    public int MaxParticles { get; set; } = 1000;
    public float SimulationSpeed { get; set; } = 1;

    /// <summary>Particles stay where they were born while the object moves on.</summary>
    public bool Trails { get; set; }

    public int Count { get; private set; }

    /// <summary>Something is still to come or to be seen.</summary>
    public bool IsPlaying => emitting || Count > 0;

    public override Matrix3x2 Place => Trails ? Matrix3x2.Identity : Object.ToWorld;

    protected override void OnEnabled() => Play();

    protected override void OnDisabled() => Stop(clear: true);

    /// <summary>Begins anew; particles that still fly fly on.</summary>
    public void Play()
    {
        wait = Pick(Delay);
        (time, owed, fired, emitting) = (0, 0, 0, true);
    }

    public void Restart()
    {
        Count = 0;
        Play();
    }

    public void Stop(bool clear = false)
    {
        emitting = false;
        if (clear) Count = 0;
    }

    public void Update()
    {
        if (!IsPlaying) return;
        var step = World.Current.Clock.DeltaTime * SimulationSpeed;
        Fly(step);
        if (emitting) Emit(step);
    }

    private void Fly(float step)
    {
        var kept = 0;
        var slower = MathF.Max(1 - Drag * step, 0);
        for (var i = 0; i < Count; i++)
        {
            ref var one = ref particles[i];
            one.Age += step;
            if (one.Age >= one.Life) continue;
            one.Velocity = one.Velocity * slower + Gravity * step;
            one.Place += one.Velocity * step;
            one.Angle += one.Spin * step;
            particles[kept++] = one;
        }
        Count = kept;
    }

    private void Emit(float step)
    {
        if (wait > 0)
        {
            wait -= step;
            if (wait > 0) return;
            step = -wait;
        }
        while (emitting)
        {
            var until = MathF.Min(time + step, Duration);
            while (fired < Bursts.Length && Bursts[fired].At <= until) Throw(Bursts[fired++].Count);
            owed += (until - time) * Rate;
            Throw((int)owed);
            owed -= (int)owed;
            step -= until - time;
            time = until;
            if (time < Duration) return;
            (time, fired) = (0, 0);
            emitting = Loops && Duration > 0;
        }
    }

    private void Throw(int number)
    {
        if (!World.Current.Stage.IsSeen || Sprites.Length == 0) return;
        number = Math.Min(number, MaxParticles - Count);
        if (number <= 0) return;
        if (Count + number > particles.Length) Array.Resize(ref particles, Math.Min(Math.Max((Count + number) * 2, 16), MaxParticles));
        var random = World.Current.Decoration;
        var place = Trails ? Object.ToWorld : Matrix3x2.Identity;
        var scale = Trails ? MathF.Sqrt(MathF.Abs(place.GetDeterminant())) : 1;
        for (; number > 0; number--)
        {
            var (sin, cos) = MathF.SinCos((Direction + random.Range(-Spread, Spread) / 2) * (MathF.PI / 180));
            particles[Count++] = new Particle
            {
                Place = Vector2.Transform(Radius > 0 ? random.InsideCircle() * Radius : Vector2.Zero, place),
                Velocity = Vector2.TransformNormal(new Vector2(cos, sin) * Pick(Speed), place),
                Life = Pick(Lifetime),
                Size = Pick(Size) * SizeMultiplier * scale,
                Angle = Pick(Angle),
                Spin = Pick(Spin),
                Color = Color.Lerp(StartColor.From, StartColor.To, random.Value),
                Frame = Math.Clamp(Frame ?? random.Range(0, Sprites.Length), 0, Sprites.Length - 1),
            };
        }
    }

    private static float Pick((float From, float To) range) =>
        range.From == range.To ? range.From : World.Current.Decoration.Range(range.From, range.To);

    public override void Draw(Painter painter)
    {
        var home = painter.Transform;
        for (var i = 0; i < Count; i++)
        {
            ref var one = ref particles[i];
            if (one.Frame >= Sprites.Length) continue;
            var sprite = Sprites[one.Frame];
            var age = one.Age / one.Life;
            var (sin, cos) = MathF.SinCos(one.Angle * (MathF.PI / 180));
            var size = one.Size * SizeOverLife.At(age);
            painter.Transform = new Matrix3x2(cos * size, sin * size, -sin * size, cos * size, one.Place.X, one.Place.Y) * home;
            var half = sprite.Size.X / sprite.Size.Y / 2;
            painter.Sprite(sprite, new SKRect(-half, 0.5f, half, -0.5f), one.Color.WithAlpha(one.Color.A * AlphaOverLife.At(age)));
        }
        painter.Transform = home;
    }
}
