using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>A bomb that nobody defused: it swells, shakes, bursts, and a wave rolls over the board.</summary>
public sealed class BombFailedAnimation(itemTimeBomb bomb)
{
    private const int SortingOrder = 500;
    private const float SwellSeconds = 0.3f, SwellScale = 1.3f, ShakeSeconds = 1, WaveSeconds = 1, WaveGrowthPerSecond = 25;

    public IEnumerator BombFailed(Action? callback)
    {
        var clock = World.Current.Clock;
        var thing = bomb.Object;
        bomb.SetOrder(SortingOrder);
        var place = thing.Position;
        var size = thing.Scale;
        var centre = thing.WorldPosition;
        var began = clock.Time;
        for (var share = 0f; share < 1;)
        {
            share = MathF.Min((float)(clock.Time - began) / SwellSeconds, 1);
            thing.Scale = size * float.Lerp(1, SwellScale, share);
            yield return null;
        }

        // Its trembling dies down as if it had gone out, then grows until the bomb bursts.
        var calming = 0.03f;
        for (var end = clock.Time + ShakeSeconds; clock.Time < end; calming -= 0.1f * clock.DeltaTime)
        {
            thing.Position = place + World.Current.CosmeticRandom.InsideCircle() * calming;
            thing.Rotation = World.Current.CosmeticRandom.Range(-1f, 1f) * calming * 90;
            yield return null;
        }

        SoundBase.Instance.PlayLimitSound(SoundBase.Instance.explosion);
        BoardEffects.Blast(thing.WorldPosition, 1, BoardEffects.ColorOf(bomb.color));
        thing.Position = place;
        thing.Scale = size;
        thing.Rotation = 0;
        if (bomb.square?.Item == bomb) bomb.square.Item = null;
        bomb.square = null;
        thing.Active = false;

        yield return AnimateWave(centre, clock);
        callback?.Invoke();
    }

    private static IEnumerator AnimateWave(Vector2 centre, Clock clock)
    {
        var picture = new SpriteRenderer { Sprite = World.Current.Assets.Sprite("ring"), Order = SortingOrder };
        var wave = World.Current.Scenes.Add(new SceneObject("bomb wave") { Position = centre, Components = [picture] });
        for (var end = clock.Time + WaveSeconds; clock.Time < end;)
        {
            wave.Scale += new Vector2(WaveGrowthPerSecond * clock.DeltaTime);
            picture.Color = Color.White.WithAlpha((float)(end - clock.Time) / WaveSeconds);
            yield return null;
        }
        wave.Destroy();
    }
}
