/*
 * Moves a scene object along a curved path to a piece over half a second, then plays a burst and
 * reports the landing. Create adds the object to the scene, and StartAnim must be called to set it
 * moving. The coroutine checks CanAnimate76 on every frame and ends through Cancel76, whether it
 * landed or was stopped.
 */
using Tarnvik.Feedback;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>A trail of light that flies from the move counter to a piece during the celebration of a win.</summary>
public sealed class TrailEffect : Component
{
    private const float Duration = 0.5f;

    public Item? target { get; init; }

    /// <summary>True as soon as the trail has reached its target or has been cancelled.</summary>
    public bool WorkComplete76 { get; private set; }

    public static TrailEffect Create(Vector2 from, Item? target)
    {
        var trail = new TrailEffect { target = target };
        World.Current.Scenes.Add(new SceneObject("win trail") { Position = from, Components = [trail] });
        return trail;
    }

    /// <summary>
    /// The attempt number and piece handle are captured at the start, so a restarted board or a
    /// piece that is gone stops the trail.
    /// </summary>
    public static bool CanAnimate76(LevelManager? manager, uint attempt, PieceHandle piece) =>
        manager.Exists() && LevelManager.THIS == manager && manager.BoardAttempt67 == attempt && !manager.skipWin
        && manager.GameStatus == GameState.PreWinAnimations && piece.IsStillValid;

    public void StartAnim(Action<Item>? onLanded)
    {
        WorkComplete76 = false;
        RunCoroutine(StartAnimation(onLanded));
    }

    private IEnumerator StartAnimation(Action<Item>? onLanded)
    {
        var manager = LevelManager.THIS;
        var piece = target;
        var attempt = manager.BoardAttempt67;
        var pieceHandle = piece?.CurrentHandle ?? default;
        bool ShouldContinue() => CanAnimate76(manager, attempt, pieceHandle);
        var clock = World.Current.Clock;
        var start = clock.GameTime;
        var from = Object.WorldPosition;
        var curveOffset = new Vector2(World.Current.EffectsRandom.NextInRange(-2.5f, 2.5f), World.Current.EffectsRandom.NextInRange(-2.5f, 2.5f));
        while (ShouldContinue() && clock.GameTime - start < Duration)
        {
            var progress = (float)(clock.GameTime - start) / Duration;
            var previousPosition = Object.WorldPosition;
            // Reads the piece's position on each frame, so the trail follows a moving target. The
            // sine is 0 at the start, 1 after 0.25 s and near 0 at the end, so the sideways offset
            // bends only the middle.
            Object.WorldPosition = Vector2.Lerp(from, piece!.Object.WorldPosition, progress) + curveOffset * MathF.Sin(progress * MathF.PI);
            BoardParticleEffects.Trail(previousPosition, Object.WorldPosition, piece.color);
            yield return null;
        }
        // The loop also ends when the animation is no longer allowed, so check again before
        // reporting a landing.
        if (ShouldContinue())
        {
            BoardParticleEffects.PlayLandingBurst(piece!.Object.WorldPosition, LandingBurstStyle.Default);
            onLanded?.Invoke(piece);
        }
        Cancel76();
    }

    public void Cancel76()
    {
        WorkComplete76 = true;
        Object.Destroy();
    }

    /// <summary>
    /// Covers a trail that is disabled without Cancel76, so code waiting for the flag doesn't wait
    /// forever.
    /// </summary>
    protected override void OnDisabled() => WorkComplete76 = true;
}
