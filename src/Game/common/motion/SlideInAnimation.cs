namespace Tarnvik.Common;

/// <summary>Slides a view up into its place whenever it is shown.</summary>
internal sealed class SlideInAnimation : Component
{
    private const float DurationSeconds = 0.28f, Distance = 90;

    protected override void OnEnabled()
    {
        var view = (Element)Object;
        SetProgress(0);
        // Runs in real time, because a view can also open while the game is paused.
        this.Animate(DurationSeconds, SetProgress).WithEase(Easings.OutCubic).UseRealTime();

        void SetProgress(float progress) => view.Position = new Vector2(0, -Distance * (1 - progress));
    }
}
