using Tarnvik.Board;
using Tarnvik.Feedback;

namespace Tarnvik.Pieces;

/// <summary>A bomb that nobody defused: it swells, shakes, bursts, and a wave rolls over the board.</summary>
public sealed class BombFailedAnimation(itemTimeBomb bomb)
{
    private const int Front = 500;
    private const float SwellTime = 0.3f, Growth = 1.3f, ShakeTime = 1, WaveTime = 1, WaveGrowth = 25;

    public IEnumerator BombFailed(Action? callback)
    {
        var clock = World.Current.Clock;
        var thing = bomb.Object;
        bomb.SetOrder(Front);
        var place = thing.Position;
        var size = thing.Scale;
        var centre = thing.WorldPosition;
        var began = clock.Time;
        for (var share = 0f; share < 1;)
        {
            share = MathF.Min((float)(clock.Time - began) / SwellTime, 1);
            thing.Scale = size * float.Lerp(1, Growth, share);
            yield return null;
        }

        // Its trembling dies down as if it had gone out, then grows until the bomb bursts.
        var calming = 0.03f;
        for (var end = clock.Time + ShakeTime; clock.Time < end; calming -= 0.1f * clock.DeltaTime)
        {
            thing.Position = place + World.Current.Decoration.InsideCircle() * calming;
            thing.Rotation = World.Current.Decoration.Range(-1f, 1f) * calming * 90;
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

        yield return Wave(centre, clock);
        callback?.Invoke();
    }

    private static IEnumerator Wave(Vector2 centre, Clock clock)
    {
        var picture = new SpriteRenderer { Sprite = World.Current.Assets.Sprite("ring"), Order = Front };
        var wave = World.Current.Scenes.Add(new SceneObject("bomb wave") { Position = centre, Components = [picture] });
        for (var end = clock.Time + WaveTime; clock.Time < end;)
        {
            wave.Scale += new Vector2(WaveGrowth * clock.DeltaTime);
            picture.Color = Color.White.WithAlpha((float)(end - clock.Time) / WaveTime);
            yield return null;
        }
        wave.Destroy();
    }
}
