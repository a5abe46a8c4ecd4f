namespace Tarnvik.LevelUi;

public static class PlayerMapPin
{
    /// <summary>The pin's tip is this far above the road's point.</summary>
    private const float HeightAboveRoad = 0.44f;

    private const float SpriteScale = 0.8f;

    /// <summary>From the road's point to the middle of the pin's head, and from there to that of a medallion which it leaves free.</summary>
    private const float HeadHeightAboveRoad = HeightAboveRoad + 0.62f, HeadClearance = 0.8f;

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
                    Children = [MapSprite.Create("map_marker", sortingOrder: 10, SpriteScale, new Vector2(0, HeightAboveRoad + height / 2))],
                },
            ],
        };
    }

    /// <summary>
    /// By how many degrees the pin leans around its medallion, so that the next one can be seen: none where the road turns aside,
    /// and most where it goes straight up.
    /// </summary>
    public static float GetLeanDegrees(int level)
    {
        var direction = MapLandscape.GetLevelPosition(level + 1) - MapLandscape.GetLevelPosition(level);
        var length = direction.Length();
        // The side c of a triangle from its others: the angle at which the head is just clear.
        var free = MathF.Acos(Math.Clamp((length * length + HeadHeightAboveRoad * HeadHeightAboveRoad - HeadClearance * HeadClearance) / (2 * length * HeadHeightAboveRoad), -1, 1));
        var aside = MathF.Atan2(direction.X, direction.Y);
        return MathF.Max(0, free - MathF.Abs(aside)) * MathF.CopySign(180 / MathF.PI, aside);
    }

    private sealed class PinBounceAnimation : Component, ILateUpdate
    {
        public void LateUpdate() => Object.Position = new Vector2(0, 0.09f * MathF.Abs(MathF.Sin((float)World.Current.Clock.RealTime * 3)));
    }
}
