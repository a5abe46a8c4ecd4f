using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>The bursts of destroyed pieces, and how they share a crowded moment.</summary>
public static class SplashParticles
{
    private sealed class Budget
    {
        public double Start = -10;
        public int Bursts;
        public bool HasWarned;
    }

    private const double Window = 0.12;
    private static readonly WorldLocal<Budget> budget = new(() => new Budget());

    public static void ResetBudget() => budget.Value = new Budget();

    /// <summary>A plain piece bursts: into textured pieces where the feedback layer draws them, else into sparks of its colour.</summary>
    public static void Plain(Vector2 place, int color, Sprite? sprite)
    {
        var fragments = DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;
        var fractured = fragments && Fracture(place, sprite);
        var strength = fragments ? Next(fractured) : (Shards: 7, Sparks: 4);
        if (!fractured) BoardEffects.Splash(place, color, strength);
    }

    /// <summary>The piece breaks before our eyes: only a little light is missing.</summary>
    public static void Light(Vector2 place, int color)
    {
        if (Next(fractured: true).Sparks > 0) BoardEffects.Pop(place, color);
    }

    private static bool Fracture(Vector2 place, Sprite? sprite)
    {
        if (sprite == null || LevelManager.THIS.Live()?.field is not { } board) return false;
        try
        {
            return DestructionJuiceVisuals.Ensure(board) is { } visuals
                && (visuals.CandyFracture(sprite, place) || visuals.MatchFracture(sprite, place));
        }
        catch (Exception error)
        {
            // What fails for one piece fails for all: once says enough.
            if (!budget.Value.HasWarned) Log.Warning("Juice candy fragments fell back to particles: " + error.Message);
            budget.Value.HasWarned = true;
            return false;
        }
    }

    /// <summary>The first bursts of a moment are rich, later ones only hinted at.</summary>
    public static (int Shards, int Sparks) Next(bool fractured)
    {
        var share = budget.Value;
        var now = World.Current.Clock.Time;
        if (now < share.Start || now - share.Start >= Window)
        {
            share.Start = now;
            share.Bursts = 0;
        }
        var before = share.Bursts++;
        if (fractured) return (1, before < 8 ? 1 : 0);
        return (before < 4 ? 7 : before < 12 ? 3 : 1, before < 4 ? 2 : 0);
    }
}
