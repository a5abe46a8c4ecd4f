using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>The bursts of destroyed pieces, and how they share a crowded moment.</summary>
public static class SplashParticles
{
    private sealed class BurstCountingPeriod
    {
        public double StartTime = -10;
        public int BurstCount;
        public bool HasWarned;
    }

    private const double BurstWindowSeconds = 0.12;
    private static readonly PerWorldValue<BurstCountingPeriod> burstWindow = new(() => new BurstCountingPeriod());

    public static void ResetBudget() => burstWindow.Value = new BurstCountingPeriod();

    /// <summary>A plain piece bursts: into textured pieces where the feedback layer draws them, else into sparks of its colour.</summary>
    public static void PlayPieceBurst(Vector2 position, int colorIndex, Sprite? sprite)
    {
        var showsFragments = DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;
        var isFractured = showsFragments && TryBreakIntoFragments(position, sprite);
        var particleCounts = showsFragments ? CountBurstParticles(isFractured) : (Shards: 7, Sparks: 4);
        if (!isFractured) BoardParticleEffects.PlayPieceSplash(position, colorIndex, particleCounts);
    }

    /// <summary>The piece breaks before our eyes: only a little light is missing.</summary>
    public static void PlayFragmentFlash(Vector2 position, int colorIndex)
    {
        if (CountBurstParticles(isFractured: true).Sparks > 0) BoardParticleEffects.PlayFragmentFlash(position, colorIndex);
    }

    private static bool TryBreakIntoFragments(Vector2 position, Sprite? sprite)
    {
        if (sprite == null || LevelManager.THIS.NullIfDestroyed()?.field is not { } board) return false;
        try
        {
            return DestructionJuiceVisuals.Ensure(board) is { } visuals
                && (visuals.CandyFracture(sprite, position) || visuals.MatchFracture(sprite, position));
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
    public static (int Shards, int Sparks) CountBurstParticles(bool isFractured)
    {
        var window = burstWindow.Value;
        var now = World.Current.Clock.GameTime;
        if (now < window.StartTime || now - window.StartTime >= BurstWindowSeconds)
        {
            window.StartTime = now;
            window.BurstCount = 0;
        }
        var earlierBursts = window.BurstCount++;
        if (isFractured) return (1, earlierBursts < 8 ? 1 : 0);
        return (earlierBursts < 4 ? 7 : earlierBursts < 12 ? 3 : 1, earlierBursts < 4 ? 2 : 0);
    }
}
