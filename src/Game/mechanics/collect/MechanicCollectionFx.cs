using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>
/// The sparkles of collecting on one board, from a ring of sparkles that are made once.
/// When it fails it switches itself off: collecting goes on without it.
/// </summary>
public sealed class MechanicCollectionFx(SceneObject parent)
{
    public const int Capacity = 64;
    private const int FrameBudget = 24;
    private const float GoldenAngle = 2.39996f;

    private static readonly Color tint = new(1, 0.92f, 0.58f);

    private sealed class Particle
    {
        public required SpriteRenderer Art;
        public bool Active;
        public Vector2 Start, Velocity;
        public float At, Life, Size;
    }

    private readonly Particle?[] particles = new Particle?[Capacity];
    private readonly Sprite sparkle = World.Current.Assets.Sprite("star_glint");
    private int cursor, emittedThisFrame, activeCount;
    private float frameTime = -1;
    private bool disabled77;

    /// <summary>Sparkles made so far.</summary>
    public int Allocated { get; private set; }

    private static float Now => (float)World.Current.Clock.Time;

    public void Launch(Vector2 place, float cell) => RunSafely(() => Emit(place, cell, 7, arrival: false, Now));
    public void Trail(Vector2 place, float cell, float now) => RunSafely(() => Emit(place, cell, 1, arrival: false, now));

    /// <summary>Something reached its goal: seen, and heard.</summary>
    public void Arrival(Vector2 place, float cell, TargetGUI? icon, float now)
    {
        MechanicCollectSound.Arrival();
        RunSafely(() =>
        {
            Emit(place, cell, 10, arrival: true, now);
            icon?.StartIconPulse();
        });
    }

    public void Tick(float now)
    {
        if (activeCount > 0) RunSafely(() => Animate(now));
    }

    public void Clear()
    {
        foreach (var particle in particles) particle?.Art.Object.Destroy();
        Array.Clear(particles);
        cursor = emittedThisFrame = activeCount = Allocated = 0;
        frameTime = -1;
        disabled77 = false;
    }

    private void RunSafely(Action effect)
    {
        if (disabled77) return;
        try
        {
            effect();
        }
        catch (Exception error)
        {
            disabled77 = true;
            Log.Warning("Vudiv77: collection FX disabled; logical collection continues. " + error.Message);
        }
    }

    // ---- sparkles

    private void Emit(Vector2 place, float cell, int count, bool arrival, float now)
    {
        if (frameTime != now)
        {
            frameTime = now;
            emittedThisFrame = 0;
        }
        count = Math.Min(count, FrameBudget - emittedThisFrame);
        var (size, speed) = arrival ? (0.23f, 1.9f) : count == 1 ? (0.1f, 0.1f) : (0.16f, 1.1f);
        for (var i = 0; i < count; i++)
        {
            var particle = particles[cursor] ??= CreateParticle();
            cursor = (cursor + 1) % Capacity;
            if (!particle.Active) activeCount++;
            var (sin, cos) = MathF.SinCos(0.23f * cursor + GoldenAngle * i);
            particle.Active = true;
            particle.Start = place;
            particle.Velocity = new Vector2(sin, cos) * (speed * cell);
            particle.At = now;
            particle.Life = arrival ? 0.3f : 0.22f;
            particle.Size = size * cell;
            UpdateParticle(particle, place, particle.Size, 0, 1);
        }
        emittedThisFrame += Math.Max(0, count);
    }

    private Particle CreateParticle()
    {
        Allocated++;
        var art = new SpriteRenderer { Sprite = sparkle, Layer = Layers.Ui, Order = 19 };
        parent.Add(new SceneObject("Pooled collection sparkle") { Components = [art] });
        return new Particle { Art = art };
    }

    private void UpdateParticle(Particle particle, Vector2 place, float size, float turn, float alpha)
    {
        var thing = particle.Art.Object;
        var outer = Vector2.Max(Vector2.Abs(parent.WorldScale), new Vector2(0.01f));
        var own = MathF.Max(0.01f, MathF.Max(sparkle.WorldSize.X, sparkle.WorldSize.Y));
        thing.WorldPosition = place;
        thing.Scale = new Vector2(size / own) / outer;
        thing.Rotation = turn;
        particle.Art.Color = tint.WithAlpha(alpha);
        particle.Art.Enabled = true;
    }

    private void Animate(float now)
    {
        foreach (var particle in particles)
        {
            if (particle is not { Active: true }) continue;
            var age = now - particle.At;
            var over = age / particle.Life;
            if (over is < 0 or >= 1)
            {
                particle.Active = particle.Art.Enabled = false;
                activeCount--;
                continue;
            }
            UpdateParticle(particle, particle.Start + particle.Velocity * ((1 - 0.4f * over) * age), particle.Size * (1 - over), 100 * over, 1 - over);
        }
    }
}
