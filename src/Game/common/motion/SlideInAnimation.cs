namespace Tarnvik.Common;

/// <summary>Slides a view up into its place whenever it is shown.</summary>
internal sealed class SlideInAnimation : Component
{
    private const float Seconds = 0.28f, Distance = 90;

    protected override void OnEnabled()
    {
        var view = (Element)Object;
        Pose(0);
        // Runs in real time, because a view can also open while the game is paused.
        this.Animate(Seconds, Pose).WithEase(Eases.OutCubic).InRealTime();

        void Pose(float share) => view.Position = new Vector2(0, -Distance * (1 - share));
    }
}
