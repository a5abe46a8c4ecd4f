using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>What a level shows of points and of striped pieces.</summary>
public static class LevelEffects
{
    /// <summary>A number that floats up from where points were made.</summary>
    public static void ShowPopupScore(this LevelManager manager, int value, Vector2 position, int color)
    {
        if (!manager.showPopupScores || !World.Current.Assets.HasPictures || manager.BoardCamera is not { } camera) return;
        manager.ScorePopups?.Show(value, manager.ScorePopups.FromScreen(camera.ToScreen(position)), color);
    }

    /// <summary>The light that sweeps along a row or column.</summary>
    public static void StripedShow(this LevelManager manager, SceneObject? thing, bool horizontal)
    {
        if (!thing.Exists()) return;
        var place = thing.WorldPosition;
        var drawn = JuiceImpact24.Stripe(manager.field, place, horizontal);
        JuiceImpact24.TraceStripe(manager.field, thing, horizontal, drawn);
        JuiceAccentBoard.Ensure(manager.field)?.Stripe(thing, horizontal);
        if (!drawn) BoardEffects.StripeLine(place, horizontal);
    }
}
