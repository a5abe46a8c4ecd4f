/*
 * Marks the launch, flight and arrival of collected items with short-lived sparkles taken from a
 * fixed pool. Launch, Trail and Arrival ask Emit for a number of sparkles; it takes slots in a
 * ring and writes each one's starting state. Tick then has Animate place the active sparkles from
 * their age and hide those whose life is over. All this work runs through RunOrDisableEffects, so
 * one exception stops it until Clear is called. Calls that pass the same time value share one
 * frame budget.
 */
using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Shows sparkles when items are collected. If an error occurs, the effects are turned off and the game continues.</summary>
public sealed class MechanicCollectionFx(SceneObject parent)
{
    public const int Capacity = 64;
    private const int FrameBudget = 24;
    private const float GoldenAngleRadians = 2.39996f;

    private static readonly Color tint = new(1, 0.92f, 0.58f);

    private sealed class Particle
    {
        public required SpriteRenderer Art;
        public bool Active;
        public Vector2 Start, Velocity;
        public float At, Life, Size;
    }

    private readonly Particle?[] particles = new Particle?[Capacity];
    /// <summary>
    /// Looked up during construction, so World.Current and its assets must be ready before this
    /// object is created.
    /// </summary>
    private readonly Sprite sparkle = World.Current.Assets.GetSprite("star_glint");
    /// <summary>
    /// activeCount must match the number of particles whose Active is set, because Tick skips the
    /// whole pool when it is zero.
    /// </summary>
    private int cursor, emittedThisFrame, activeCount;
    private float frameTime = -1;
    private bool disabled77;

    /// <summary>The number of sparkles in memory. Faded sparkles are reused, so there are never more than <see cref="Capacity"/>.</summary>
    public int Allocated { get; private set; }

    private static float Now => (float)World.Current.Clock.GameTime;

    public void Launch(Vector2 position, float cellHeight) => RunOrDisableEffects(() => Emit(position, cellHeight, 7, isArrival: false, Now));
    public void Trail(Vector2 position, float cellHeight, float now) => RunOrDisableEffects(() => Emit(position, cellHeight, 1, isArrival: false, now));

    /// <summary>Shows sparkles and plays a sound when an item arrives at its goal. The sound is played even if the sparkles are turned off.</summary>
    public void Arrival(Vector2 position, float cellHeight, TargetGUI? icon, float now)
    {
        MechanicCollectSound.Arrival();
        RunOrDisableEffects(() =>
        {
            Emit(position, cellHeight, 10, isArrival: true, now);
            // The pulse belongs to the guarded action, so it is skipped too once the effects are
            // off.
            icon?.StartIconPulse();
        });
    }

    public void Tick(float now)
    {
        if (activeCount > 0) RunOrDisableEffects(() => Animate(now));
    }

    public void Clear()
    {
        foreach (var particle in particles) particle?.Art.Object.Destroy();
        Array.Clear(particles);
        cursor = emittedThisFrame = activeCount = Allocated = 0;
        frameTime = -1;
        // Clearing also lifts the shutdown after an error, so the next Emit starts again with an
        // empty pool.
        disabled77 = false;
    }

    private void RunOrDisableEffects(Action effect)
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

    private void Emit(Vector2 position, float cellHeight, int count, bool isArrival, float now)
    {
        if (frameTime != now)
        {
            frameTime = now;
            emittedThisFrame = 0;
        }
        // With 20 sparkles already started at this time, a request for 10 is cut to 4. At 24 the
        // result is 0 and the loop does not run.
        count = Math.Min(count, FrameBudget - emittedThisFrame);
        var (size, speed) = isArrival ? (0.23f, 1.9f) : count == 1 ? (0.1f, 0.1f) : (0.16f, 1.1f);
        for (var i = 0; i < count; i++)
        {
            var particle = particles[cursor] ??= CreateParticle();
            cursor = (cursor + 1) % Capacity;
            // After 64 sparkles the ring returns to the oldest slot. If that one is still visible,
            // it restarts at the new place and must not be counted twice.
            if (!particle.Active) activeCount++;
            var (sin, cos) = MathF.SinCos(0.23f * cursor + GoldenAngleRadians * i);
            particle.Active = true;
            particle.Start = position;
            particle.Velocity = new Vector2(sin, cos) * (speed * cellHeight);
            particle.At = now;
            particle.Life = isArrival ? 0.3f : 0.22f;
            particle.Size = size * cellHeight;
            // Sets the first image right away, so a reused sparkle does not keep its old place and
            // faded colour until the next Tick.
            UpdateParticle(particle, position, particle.Size, 0, 1);
        }
        emittedThisFrame += Math.Max(0, count);
    }

    private Particle CreateParticle()
    {
        Allocated++;
        var renderer = new SpriteRenderer { Sprite = sparkle, Layer = Layers.InFrontOfPanels, OrderInLayer = 19 };
        parent.Add(new SceneObject("Pooled collection sparkle") { Components = [renderer] });
        return new Particle { Art = renderer };
    }

    private void UpdateParticle(Particle particle, Vector2 position, float size, float rotationDegrees, float alpha)
    {
        var particleObject = particle.Art.Object;
        // Dividing by the parent's scale keeps the sparkle's world size the same: under a parent
        // scaled by 2, the local scale is halved. The lower limit of 0.01 prevents a division by
        // zero.
        var parentScale = Vector2.Max(Vector2.Abs(parent.WorldScale), new Vector2(0.01f));
        var spriteLength = MathF.Max(0.01f, MathF.Max(sparkle.WorldSize.X, sparkle.WorldSize.Y));
        particleObject.WorldPosition = position;
        particleObject.Scale = new Vector2(size / spriteLength) / parentScale;
        particleObject.Rotation = rotationDegrees;
        particle.Art.Color = tint.WithAlpha(alpha);
        particle.Art.Enabled = true;
    }

    private void Animate(float now)
    {
        foreach (var particle in particles)
        {
            if (particle is not { Active: true }) continue;
            var age = now - particle.At;
            var progress = age / particle.Life;
            // Progress is negative if the clock has gone back since the launch; such a sparkle is
            // retired as well.
            if (progress is < 0 or >= 1)
            {
                particle.Active = particle.Art.Enabled = false;
                activeCount--;
                continue;
            }
            // The sparkle slows down as it ages and covers 60% of speed times life in total. An
            // arrival sparkle travels 1.9 * 0.3 * 0.6 = 0.34 cell heights.
            UpdateParticle(particle, particle.Start + particle.Velocity * ((1 - 0.4f * progress) * age), particle.Size * (1 - progress), 100 * progress,
                1 - progress);
        }
    }
}
