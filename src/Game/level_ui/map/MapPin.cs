namespace Tarnvik.LevelUi;

public static class MapPin
{
    /// <summary>The pin's tip is this far above the road's point.</summary>
    private const float Above = 0.44f;

    public static SceneObject Make()
    {
        var sprite = World.Current.Assets.Sprite("map_marker");
        return new SceneObject("character")
        {
            Components = [new WaypointsMover()],
            Children =
            [
                new SceneObject("pin")
                {
                    Components = [new Bouncing()],
                    Children =
                    [
                        new SceneObject("picture")
                        {
                            Position = new Vector2(0, Above + sprite.WorldSize.Y / 2 * 0.8f), Scale = new Vector2(0.8f),
                            Components = [new SpriteRenderer { Sprite = sprite, Order = 10 }],
                        },
                    ],
                },
            ],
        };
    }

    private sealed class Bouncing : Component, ILateUpdate
    {
        public void LateUpdate() => Object.Position = new Vector2(0, 0.09f * MathF.Abs(MathF.Sin((float)World.Current.Clock.RealTime * 3)));
    }
}
