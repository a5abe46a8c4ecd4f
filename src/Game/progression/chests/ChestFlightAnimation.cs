namespace Tarnvik.Progression;

/// <summary>Animates a chest that flies from the main page to its place in the reward window, where the chest opens.</summary>
internal static class ChestFlightAnimation
{
    /// <summary>Where the chest's flight ends, relative to the middle of the screen. The reward window shows the chest at the same position.</summary>
    private static readonly Vector2 targetPosition = new(0, -ChestRewardWindow.ChestOffsetY);

    public static void Play(ChestKind kind, ChestView chestView)
    {
        var space = new Element("space") { Anchor = Anchor.Stretch };
        var canvas = World.Current.Scenes.Add(new Canvas("CanvasChest", Layers.Windows, 1) { IsTouchable = false, Children = [space] });
        var from = space.GetLocalPositionOf(chestView.FullChestButton);
        var small = chestView.FullChestButton.Width / ChestRewardWindow.ChestSize;
        var middlePosition = Vector2.Lerp(from, targetPosition, 0.5f) + new Vector2(0, 190);
        var chest = new Image("chest", kind.ClosedSpriteName) { Size = (ChestRewardWindow.ChestSize, ChestRewardWindow.ChestSize) };
        space.Add(chest);
        Pose(0);
        chest.Animate(ejra_mohtaayeSandugh.ChestDelaySeconds, Pose).OnCompleted(canvas.Destroy);

        void Pose(float progress)
        {
            chest.Position = CurvedFlightPath.GetPosition(from, middlePosition, targetPosition, Easings.InOutCubic(progress));
            chest.Scale = new Vector2(float.Lerp(small, 1, Easings.OutBack(progress)));
            chest.Rotation = 8 * MathF.Sin(progress * MathF.Tau) * (1 - progress);
        }
    }
}
