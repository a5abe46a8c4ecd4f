using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>What a level shows of points and of striped pieces.</summary>
public static class LevelEffects
{
    /// <summary>A number that floats up from where points were made.</summary>
    public static void ShowPopupScore(this LevelManager manager, int value, Vector2 position, int color)
    {
        if (!manager.showPopupScores || !World.Current.Assets.HasImages || manager.BoardCamera is not { } camera) return;
        manager.ScorePopups?.Show(value, manager.ScorePopups.FromScreen(camera.WorldToScreen(position)), color);
    }

    /// <summary>The light that sweeps along a row or column.</summary>
    public static void StripedShow(this LevelManager manager, SceneObject? source, bool isHorizontal)
    {
        if (!source.Exists()) return;
        var position = source.WorldPosition;
        var isDrawn = JuiceImpact24.Stripe(manager.field, position, isHorizontal);
        JuiceImpact24.TraceStripe(manager.field, source, isHorizontal, isDrawn);
        JuiceAccentBoard.Ensure(manager.field)?.Stripe(source, isHorizontal);
        if (!isDrawn) BoardParticleEffects.PlayStripeLight(position, isHorizontal);
    }
}
