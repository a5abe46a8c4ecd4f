/*
 * Shows a layer leaving its cell and holds the turn open meanwhile. Play creates an object of its
 * own for the animation, links it to the layer and cell, and has it registered with the level
 * manager. InitAnimation first tries to break the layer into fragments, and otherwise copies its
 * sprite and lets it fall. Either way, RunWhileBoardIsCurrent wraps the steps and calls Finish,
 * which releases the turn and destroys the object.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Board;

/// <summary>The animation of a layer that has been removed from its cell. The layer breaks into fragments, or falls off the board.</summary>
public sealed class LayerRemovalAnimation : AnimateItems
{
    private const float SpinDegreesPerSecond = 1000;
    /// <summary>
    /// Measured along the curve, not in real time. FallOffBoard advances by 0.4 to 0.6 per second,
    /// so the fall lasts about 0.83 to 1.25 seconds.
    /// </summary>
    private const float FallCurveSeconds = 0.5f;
    private const float FallEndY = -5;

    /// <summary>
    /// How long the turn waits for the fragments of a broken layer. Not used if <see cref="DestructionJuiceSettings.overlapDecorativeTails"/> is true.
    /// </summary>
    private const float FragmentDisplaySeconds = 0.52f;

    public static void Play(Square layer, int cellId)
    {
        var animation = World.Current.Scenes.Add(new SceneObject("fallen layer")).Add<LayerRemovalAnimation>();
        animation.LinkToLayer(layer.Object, cellId);
        animation.InitAnimation(layer);
    }

    private void InitAnimation(Square layer)
    {
        // Registered before the work that can throw. The catch block calls Finish, because an
        // entry left in animateItems would keep delaying the end of the turn.
        DelayTurnEnd();
        try
        {
            if (TryBreakIntoFragments(layer.Object))
            {
                RunCoroutine(RunWhileBoardIsCurrent(FinishDecorativeTicket()));
                return;
            }
            Object.Add(new SpriteRenderer
            {
                Sprite = layer.Object.FindComponentInSelfOrDescendants<SpriteRenderer>()?.Sprite, Layer = Layers.InFrontOfPanels, OrderInLayer = 10
            });
            Object.WorldPosition = layer.Object.WorldPosition;
            Object.Scale = layer.Object.WorldScale;
            // A 2x1 layer has length 2.24 and falls at half its scale. A 1x1 layer has length 1.41
            // and keeps its scale.
            var isLarge = new Vector2(layer.sizeInSquares.X, layer.sizeInSquares.Y).Length() >= 2;
            RunCoroutine(RunWhileBoardIsCurrent(FallOffBoard(isLarge ? Object.Scale / 2 : Object.Scale)));
        }
        catch
        {
            Finish();
            throw;
        }
    }

    private void Finish()
    {
        ReleaseAnimation75();
        Object.Destroy();
    }

    private static bool TryBreakIntoFragments(SceneObject layer)
    {
        if (!DestructionJuice.Enabled || DestructionJuice.Settings is not { legacyObstacleFracture: true, materialFragments: true }) return false;
        var board = layer.FindComponentInSelfOrAncestors<FieldBoard>() ?? LevelManager.THIS.field;
        // False if there is no visuals component, and the caller then plays the fall instead.
        return SafeCall.TryOrWarn("Juice fracture fallback: ", () =>
            DestructionJuiceVisuals.Ensure(board)?.Fracture(layer.FindComponentInSelfOrDescendants<SpriteRenderer>()) ?? false);
    }

    private static IEnumerator FinishDecorativeTicket()
    {
        yield return null;
        if (DestructionJuice.Settings is not { overlapDecorativeTails: true }) yield return Wait.Seconds(FragmentDisplaySeconds);
    }

    private IEnumerator FallOffBoard(Vector2 initialScale)
    {
        var random = World.Current.EffectsRandom;
        var clock = World.Current.Clock;
        var from = Object.Position;
        var y = new LinearCurve((0, from.Y), (0.2f, from.Y + random.NextInRange(-2f, 0.5f)), (FallCurveSeconds, FallEndY));
        var speed = random.NextInRange(0.4f, 0.6f);
        var start = clock.GameTime;
        for (var curvePosition = 0f; curvePosition < FallCurveSeconds;)
        {
            curvePosition = (float)(clock.GameTime - start) * speed;
            Object.Position = new Vector2(from.X, y.GetValueAt(curvePosition));
            Object.Rotation -= SpinDegreesPerSecond * clock.DeltaTime;
            // Shrinks to half along the curve: position 0.25 gives 0.75 of the scale, 0.5 gives
            // 0.5.
            Object.Scale = initialScale * (1 - 0.5f * Math.Clamp(2 * curvePosition, 0, 1));
            yield return null;
        }
    }

    /// <summary>Runs the animation as long as its board is being played. Always removes the animation afterwards, so that the turn can end.</summary>
    private IEnumerator RunWhileBoardIsCurrent(IEnumerator animationSteps)
    {
        var boardHandle = LevelManager.THIS.BoardHandle;
        try
        {
            while (boardHandle.IsCurrentBoard && animationSteps.MoveNext()) yield return animationSteps.Current;
        }
        finally
        {
            // Runs after normal completion, a board change or an exception. A destroyed object has
            // already released the turn in OnDisabled.
            if (!IsDestroyed) Finish();
        }
    }
}
