using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Shows how destroyed pieces burst. If many pieces burst at once, the later ones get fewer particles.</summary>
public static class SplashParticles
{
    private sealed class RecentPieceBursts
    {
        public double FirstBurstTime = -10;
        public int BurstCount;
        public bool HasLoggedError;
    }

    private const double BurstGroupSeconds = 0.12;
    private static readonly PerWorldValue<RecentPieceBursts> recentBursts = new(() => new RecentPieceBursts());

    public static void ResetBudget() => recentBursts.Value = new RecentPieceBursts();

    /// <summary>Bursts a normal piece into fragments of its image or, if that isn't possible, into coloured particles.</summary>
    public static void PlayPieceBurst(Vector2 position, int colorIndex, Sprite? sprite)
    {
        var showsFragments = DestructionJuice.Enabled && DestructionJuice.Settings!.materialFragments;
        var isFractured = showsFragments && TryBreakIntoFragments(position, sprite);
        var particleCounts = showsFragments ? GetParticleCountsForNextBurst(isFractured) : (Shards: 7, Sparks: 4);
        if (!isFractured) BoardParticleEffects.PlayPieceSplash(position, colorIndex, particleCounts);
    }

    /// <summary>Shows a flash where a piece has broken into fragments. If many pieces burst at once, only the first ones get a flash.</summary>
    public static void PlayFragmentFlash(Vector2 position, int colorIndex)
    {
        if (GetParticleCountsForNextBurst(isFractured: true).Sparks > 0) BoardParticleEffects.PlayPieceBreakFlash(position, colorIndex);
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
            // An error that affects one piece affects all of them, so log the warning only once.
            if (!recentBursts.Value.HasLoggedError) Log.Warning("Juice candy fragments fell back to particles: " + error.Message);
            recentBursts.Value.HasLoggedError = true;
            return false;
        }
    }

    /// <summary>Limits the number of particles: the first bursts within a short time get many, later ones only a few.</summary>
    public static (int Shards, int Sparks) GetParticleCountsForNextBurst(bool isFractured)
    {
        var state = recentBursts.Value;
        var now = World.Current.Clock.GameTime;
        if (now < state.FirstBurstTime || now - state.FirstBurstTime >= BurstGroupSeconds)
        {
            state.FirstBurstTime = now;
            state.BurstCount = 0;
        }
        var earlierBursts = state.BurstCount++;
        if (isFractured) return (1, earlierBursts < 8 ? 1 : 0);
        return (earlierBursts < 4 ? 7 : earlierBursts < 12 ? 3 : 1, earlierBursts < 4 ? 2 : 0);
    }
}
