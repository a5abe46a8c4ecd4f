namespace Tarnvik.Social;

/// <summary>The opening animation of the news window. There are five variants, and one of them is chosen each time the main page is opened.</summary>
internal sealed class motion_tv_event(int animationId) : Component
{
    public const int AnimationCount = 5;

    private const float DurationSeconds = 0.5f;

    protected override void OnEnabled()
    {
        if (animationId < 1) return;
        var startPose = animationId switch
        {
            1 => new Pose(new(900, 0), Vector2.One, -8),
            2 => new Pose(new(0, 1300), Vector2.One, 0),
            3 => new Pose(Vector2.Zero, new(0.1f), 200),
            4 => new Pose(Vector2.Zero, new(1.3f, 0.02f), 0),
            _ => new Pose(new(0, -1300), new(0.6f), 12),
        };
        ApplyProgress(0);
        this.Animate(DurationSeconds, ApplyProgress).UseRealTime();

        // Only the scale overshoots its final value. If the position or the rotation overshot, too, a part of the window would briefly leave the screen.
        void ApplyProgress(float progress)
        {
            var remaining = 1 - Easings.OutCubic(progress);
            Object.Position = startPose.Position * remaining;
            Object.Rotation = startPose.Rotation * remaining * remaining;
            Object.Scale = Vector2.Lerp(startPose.Scale, Vector2.One, Easings.OutBack(progress));
        }
    }

    private readonly record struct Pose(Vector2 Position, Vector2 Scale, float Rotation);
}
