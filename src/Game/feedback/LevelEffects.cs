using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>Shows the points that the player gets, and the light that sweeps along a cleared line.</summary>
public static class LevelEffects
{
    /// <summary>Shows a number that floats up from the position where the player got points.</summary>
    public static void ShowPopupScore(this LevelManager manager, int value, Vector2 position, int color)
    {
        if (!manager.showPopupScores || !World.Current.Assets.HasImages || manager.BoardCamera is not { } camera) return;
        manager.ScorePopups?.Show(value, manager.ScorePopups.FromScreen(camera.WorldToScreen(position)), color);
    }

    /// <summary>Shows the light that sweeps along a row or column when a striped piece clears it.</summary>
    public static void StripedShow(this LevelManager manager, SceneObject? source, bool isHorizontal)
    {
        if (!source.Exists()) return;
        var position = source.WorldPosition;
        var isDrawn = JuiceImpact24.Stripe(manager.field, position, isHorizontal);
        JuiceImpact24.TraceStripe(manager.field, source, isHorizontal, isDrawn);
        JuiceAccentBoard.Ensure(manager.field)?.Stripe(source, isHorizontal);
        if (!isDrawn) BoardParticleEffects.PlayRowOrColumnLight(position, isHorizontal);
    }
}
