namespace Tarnvik.Progression;

/// <summary>A chest that is opened rises from its pedestal to where its cards will come out.</summary>
internal static class ChestFlight
{
    /// <summary>From the middle of the picture.</summary>
    private static readonly Vector2 goal = new(0, -RewardPanel.ChestBelow);

    public static void Begin(ChestKind kind, ChestView pedestal)
    {
        var space = new Element("space") { Anchor = Anchor.Stretch };
        var canvas = World.Current.Scenes.Add(new Canvas("CanvasChest", Layers.Windows, 1) { Touchable = false, Children = [space] });
        var from = space.PositionOf(pedestal.Full);
        var small = pedestal.Full.Width / RewardPanel.ChestSide;
        var over = Vector2.Lerp(from, goal, 0.5f) + new Vector2(0, 190);
        var chest = new Image("chest", kind.Closed) { Size = (RewardPanel.ChestSide, RewardPanel.ChestSide) };
        space.Add(chest);
        Pose(0);
        chest.Animate(ejra_mohtaayeSandugh.Prelude, Pose).Then(canvas.Destroy);

        void Pose(float share)
        {
            chest.Position = FlightPath.Along(from, over, goal, Eases.InOutCubic(share));
            chest.Scale = new Vector2(float.Lerp(small, 1, Eases.OutBack(share)));
            chest.Rotation = 8 * MathF.Sin(share * MathF.Tau) * (1 - share);
        }
    }
}
