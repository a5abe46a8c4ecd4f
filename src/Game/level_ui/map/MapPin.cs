/*
 * Builds the marker that stands on the map's road. The outer object carries the mover and the
 * inner one bounces, so neither overwrites the other's position.
 */
namespace Tarnvik.LevelUi;

public static class MapPin
{
    /// <summary>The pin's tip is this far above the road's point.</summary>
    private const float Above = 0.44f;

    private const float Size = 0.8f;

    public static SceneObject Make()
    {
        // Half of this scaled height is added to Above, so that the picture's lower edge, not its
        // centre, sits there.
        var height = World.Current.Assets.Sprite("map_marker").WorldSize.Y * Size;
        return new SceneObject("character")
        {
            Components = [new WaypointsMover()],
            Children =
            [
                new SceneObject("pin")
                {
                    Components = [new Bouncing()],
                    Children = [MapPicture.Of("map_marker", order: 10, Size, new Vector2(0, Above + height / 2))],
                },
            ],
        };
    }

    private sealed class Bouncing : Component, ILateUpdate
    {
        /// <summary>
        /// The absolute sine makes hops from 0 up to 0.09 and back, one about every 1.05 seconds (π
        /// / 3).
        /// </summary>
        public void LateUpdate() => Object.Position = new Vector2(0, 0.09f * MathF.Abs(MathF.Sin((float)World.Current.Clock.RealTime * 3)));
    }
}
