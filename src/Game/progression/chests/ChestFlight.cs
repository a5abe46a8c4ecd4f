/*
 * Flies a copy of the closed chest, on an untouchable canvas of its own, from the pedestal to
 * where the reward window has its chest. Pose derives the whole look from the share of time gone,
 * and the canvas is destroyed when the animation ends.
 */
namespace Tarnvik.Progression;

/// <summary>A chest that is opened rises from its pedestal to where its cards will come out.</summary>
internal static class ChestFlight
{
    /// <summary>From the middle of the picture.</summary>
    private static readonly Vector2 targetPosition = new(0, -ChestRewardWindow.ChestOffsetY);

    public static void Play(ChestKind kind, ChestView pedestal)
    {
        var space = new Element("space") { Anchor = Anchor.Stretch };
        var canvas = World.Current.Scenes.Add(new Canvas("CanvasChest", Layers.Windows, 1) { Touchable = false, Children = [space] });
        var from = space.PositionOf(pedestal.FullChest);
        // A chest 208 wide starts at a scale of about 0.69, because the picture measures 300.
        var small = pedestal.FullChest.Width / ChestRewardWindow.ChestSize;
        var over = Vector2.Lerp(from, targetPosition, 0.5f) + new Vector2(0, 190);
        var chest = new Image("chest", kind.ClosedSprite) { Size = (ChestRewardWindow.ChestSize, ChestRewardWindow.ChestSize) };
        space.Add(chest);
        Pose(0);
        chest.Animate(ejra_mohtaayeSandugh.ChestDelaySeconds, Pose).Then(canvas.Destroy);

        void Pose(float share)
        {
            chest.Position = FlightPath.PositionAt(from, over, targetPosition, Eases.InOutCubic(share));
            chest.Scale = new Vector2(float.Lerp(small, 1, Eases.OutBack(share)));
            // Zero at both ends; a quarter of the way it is 8 × 1 × 0.75 = 6 degrees.
            chest.Rotation = 8 * MathF.Sin(share * MathF.Tau) * (1 - share);
        }
    }
}
