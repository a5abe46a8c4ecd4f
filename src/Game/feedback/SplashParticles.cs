using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>The bursts of destroyed pieces, and how they share a crowded moment.</summary>
public static class SplashParticles
{
    private sealed class BurstWindow
    {
        public double StartTime = -10;
        public int BurstCount;
        public bool HasWarned;
    }

    private const double WindowSeconds = 0.12;
    private static readonly WorldLocal<BurstWindow> burstWindow = new(() => new BurstWindow());

    public static void ResetBudget() => burstWindow.Value = new BurstWindow();

    /// <summary>A plain piece bursts: into textured pieces where the feedback layer draws them, else into sparks of its colour.</summary>
    public static void PlayBurst(Vector2 place, int color, Sprite? sprite)
    {
        var fragments = DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;
        var fractured = fragments && TryFracture(place, sprite);
        var strength = fragments ? NextBurstStrength(fractured) : (Shards: 7, Sparks: 4);
        if (!fractured) BoardEffects.Splash(place, color, strength);
    }

    /// <summary>The piece breaks before our eyes: only a little light is missing.</summary>
    public static void PlayLight(Vector2 place, int color)
    {
        if (NextBurstStrength(fractured: true).Sparks > 0) BoardEffects.FragmentFlash(place, color);
    }

    private static bool TryFracture(Vector2 place, Sprite? sprite)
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
            if (!burstWindow.Value.HasWarned) Log.Warning("Juice candy fragments fell back to particles: " + error.Message);
            burstWindow.Value.HasWarned = true;
            return false;
        }
    }

    /// <summary>The first bursts of a moment are rich, later ones only hinted at.</summary>
    public static (int Shards, int Sparks) NextBurstStrength(bool fractured)
    {
        var share = burstWindow.Value;
        var now = World.Current.Clock.Time;
        if (now < share.StartTime || now - share.StartTime >= WindowSeconds)
        {
            share.StartTime = now;
            share.BurstCount = 0;
        }
        var before = share.BurstCount++;
        if (fractured) return (1, before < 8 ? 1 : 0);
        return (before < 4 ? 7 : before < 12 ? 3 : 1, before < 4 ? 2 : 0);
    }
}
