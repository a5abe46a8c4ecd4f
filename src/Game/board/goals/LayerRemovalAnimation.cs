using Tarnvik.Feedback;

namespace Tarnvik.Board;

/// <summary>A layer that has been struck off its cell: it breaks where it stands, or else drops off the board.</summary>
public sealed class LayerRemovalAnimation : AnimateItems
{
    private const float SpinDegreesPerSecond = 1000;
    private const float CurveLength = 0.5f;
    private const float EndY = -5;

    /// <summary>So long the turn waits for the pieces of a broken layer to be seen.</summary>
    private const float FragmentSeconds = 0.52f;

    /// <param name="cell">The number of its cell.</param>
    public static void Play(Square layer, int cell)
    {
        var fallen = World.Current.Scenes.Add(new SceneObject("fallen layer")).Add<LayerRemovalAnimation>();
        fallen.LinkToLayer(layer.Object, cell);
        fallen.InitAnimation(layer);
    }

    private void InitAnimation(Square layer)
    {
        BlockTurnEnd();
        try
        {
            if (TryFracture(layer.Object))
            {
                RunCoroutine(RunWhileBoardIsCurrent(FinishDecorativeTicket()));
                return;
            }
            Object.Add(new SpriteRenderer { Sprite = layer.Object.GetInChildren<SpriteRenderer>()?.Sprite, Layer = Layers.Ui, Order = 10 });
            Object.WorldPosition = layer.Object.WorldPosition;
            Object.Scale = layer.Object.WorldScale;
            var large = new Vector2(layer.sizeInSquares.X, layer.sizeInSquares.Y).Length() >= 2;
            RunCoroutine(RunWhileBoardIsCurrent(FallOffBoard(large ? Object.Scale / 2 : Object.Scale)));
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

    private static bool TryFracture(SceneObject layer)
    {
        if (!DestructionJuice.Enabled || DestructionJuice.Settings is not { legacyObstacleFracture: true, materialFragments: true }) return false;
        var board = layer.GetInParents<FieldBoard>() ?? LevelManager.THIS.field;
        return SafeCall.TryOrWarn("Juice fracture fallback: ", () =>
            DestructionJuiceVisuals.Ensure(board)?.Fracture(layer.GetInChildren<SpriteRenderer>()) ?? false);
    }

    private static IEnumerator FinishDecorativeTicket()
    {
        yield return null;
        if (DestructionJuice.Settings is not { overlapDecorativeTails: true }) yield return Wait.Seconds(FragmentSeconds);
    }

    /// <summary>A short arc, spinning and shrinking to half the size.</summary>
    private IEnumerator FallOffBoard(Vector2 size)
    {
        var random = World.Current.CosmeticRandom;
        var clock = World.Current.Clock;
        var from = Object.Position;
        var y = new Curve((0, from.Y), (0.2f, from.Y + random.Range(-2f, 0.5f)), (CurveLength, EndY));
        var speed = random.Range(0.4f, 0.6f);
        var start = clock.Time;
        for (var covered = 0f; covered < CurveLength;)
        {
            covered = (float)(clock.Time - start) * speed;
            Object.Position = new Vector2(from.X, y.At(covered));
            Object.Rotation -= SpinDegreesPerSecond * clock.DeltaTime;
            Object.Scale = size * (1 - 0.5f * Math.Clamp(2 * covered, 0, 1));
            yield return null;
        }
    }

    /// <summary>Steps the flight while its board is still the one that is played, and ends it in every case.</summary>
    private IEnumerator RunWhileBoardIsCurrent(IEnumerator steps)
    {
        var stamp = LevelManager.THIS.BoardHandle;
        try
        {
            while (stamp.IsCurrent && steps.MoveNext()) yield return steps.Current;
        }
        finally
        {
            if (!IsDestroyed) Finish();
        }
    }
}
