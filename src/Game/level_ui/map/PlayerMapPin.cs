namespace Tarnvik.LevelUi;

public static class PlayerMapPin
{
    /// <summary>The height of the pin's tip above the level's position on the road, in world units.</summary>
    private const float PinTipHeightAboveRoad = 0.44f;

    private const float SpriteScale = 0.8f;

    /// <summary>
    /// Distances in world units. <c>HeadClearance</c> is the smallest allowed distance between the pin's head and the centre of the next level's button.
    /// </summary>
    private const float PinHeadHeightAboveRoad = PinTipHeightAboveRoad + 0.62f, HeadClearance = 0.8f;

    public static SceneObject Create()
    {
        var height = World.Current.Assets.GetSprite("map_marker").WorldSize.Y * SpriteScale;
        return new SceneObject("character")
        {
            Components = [new WaypointsMover()],
            Children =
            [
                new SceneObject("pin")
                {
                    Components = [new PinBounceAnimation()],
                    Children = [MapSprite.Create("map_marker", sortingOrder: 10, SpriteScale, new Vector2(0, PinTipHeightAboveRoad + height / 2))],
                },
            ],
        };
    }

    /// <summary>Returns the angle by which the player's pin must lean to the side, so that it doesn't cover the next level.</summary>
    public static float GetTiltDegrees(int level)
    {
        var direction = MapLandscape.GetLevelPosition(level + 1) - MapLandscape.GetLevelPosition(level);
        var length = direction.Length();
        // Law of cosines: the smallest angle between road and pin at which the pin's head doesn't touch the next level's button.
        var minAngleToRoad = MathF.Acos(
            Math.Clamp(
                (length * length + PinHeadHeightAboveRoad * PinHeadHeightAboveRoad - HeadClearance * HeadClearance) / (2 * length * PinHeadHeightAboveRoad),
                -1, 1));
        var roadAngle = MathF.Atan2(direction.X, direction.Y);
        return MathF.Max(0, minAngleToRoad - MathF.Abs(roadAngle)) * MathF.CopySign(180 / MathF.PI, roadAngle);
    }

    private sealed class PinBounceAnimation : Component, ILateUpdate
    {
        public void LateUpdate() => Object.Position = new Vector2(0, 0.09f * MathF.Abs(MathF.Sin((float)World.Current.Clock.RealTime * 3)));
    }
}
