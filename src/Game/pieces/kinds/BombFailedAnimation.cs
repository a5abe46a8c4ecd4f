/*
 * Plays the end of a lost time bomb as one coroutine: the bomb swells, shakes, bursts and leaves
 * its cell, then a ring spreads from where it stood. BombFailed steps through the phases frame by
 * frame on the game clock and leaves the last one to AnimateShockwave. The callback runs after the
 * ring is gone, about 2.3 seconds of game time after the start.
 */
using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>Animates the explosion of a time bomb whose countdown has ended.</summary>
public sealed class BombFailedAnimation(itemTimeBomb bomb)
{
    private const int ExplosionSortingOrder = 500;
    private const float SwellSeconds = 0.3f, SwellScale = 1.3f, ShakeSeconds = 1, WaveSeconds = 1, WaveGrowthPerSecond = 25;

    public IEnumerator BombFailed(Action? onCompleted)
    {
        var clock = World.Current.Clock;
        var bombObject = bomb.Object;
        bomb.SetOrder(ExplosionSortingOrder);
        var position = bombObject.Position;
        var startScale = bombObject.Scale;
        var center = bombObject.WorldPosition;
        var startTime = clock.GameTime;
        // Capping progress at 1 lets the last pass set the exact full swell before the loop ends.
        // After 0.15 seconds, progress is 0.5 and the scale is 1.15 times the start.
        for (var progress = 0f; progress < 1;)
        {
            progress = MathF.Min((float)(clock.GameTime - startTime) / SwellSeconds, 1);
            bombObject.Scale = startScale * float.Lerp(1, SwellScale, progress);
            yield return null;
        }

        // The strength falls from a positive to a negative number, so the shaking gets weaker, stops, and then gets stronger until the bomb explodes.
        var shakeStrength = 0.03f;
        // The strength passes zero after 0.3 seconds and ends near -0.07. Each offset starts from
        // the saved position, so the bomb doesn't drift.
        for (var endTime = clock.GameTime + ShakeSeconds; clock.GameTime < endTime; shakeStrength -= 0.1f * clock.DeltaTime)
        {
            bombObject.Position = position + World.Current.EffectsRandom.NextPointInUnitCircle() * shakeStrength;
            bombObject.Rotation = World.Current.EffectsRandom.NextInRange(-1f, 1f) * shakeStrength * 90;
            yield return null;
        }

        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.explosion);
        BoardParticleEffects.Blast(bombObject.WorldPosition, 1, BoardParticleEffects.GetPieceColor(bomb.color));
        bombObject.Position = position;
        bombObject.Scale = startScale;
        bombObject.Rotation = 0;
        // Empty the cell only if it still points to this bomb, or a piece that has taken its place
        // would be lost.
        if (bomb.square?.Item == bomb) bomb.square.Item = null;
        bomb.square = null;
        bombObject.Active = false;

        yield return AnimateShockwave(center, clock);
        onCompleted?.Invoke();
    }

    private static IEnumerator AnimateShockwave(Vector2 center, Clock clock)
    {
        var renderer = new SpriteRenderer { Sprite = World.Current.Assets.GetSprite("ring"), OrderInLayer = ExplosionSortingOrder };
        var wave = LevelManager.THIS.field!.Object.Add(new SceneObject("bomb wave") { Components = [renderer] });
        wave.WorldPosition = center;
        for (var endTime = clock.GameTime + WaveSeconds; clock.GameTime < endTime;)
        {
            wave.Scale += new Vector2(WaveGrowthPerSecond * clock.DeltaTime);
            renderer.Color = Color.White.WithAlpha((float)(endTime - clock.GameTime) / WaveSeconds);
            yield return null;
        }
        wave.Destroy();
    }
}
