namespace Tarnvik.Social;

/// <summary>How the television comes in: in one of five ways, the same for a whole visit of the page.</summary>
internal sealed class motion_tv_event(int number) : Component
{
    public const int MotionCount = 5;

    private const float DurationSeconds = 0.5f;

    protected override void OnEnabled()
    {
        if (number < 1) return;
        var start = number switch
        {
            1 => new Pose(new(900, 0), Vector2.One, -8),
            2 => new Pose(new(0, 1300), Vector2.One, 0),
            3 => new Pose(Vector2.Zero, new(0.1f), 200),
            4 => new Pose(Vector2.Zero, new(1.3f, 0.02f), 0),
            _ => new Pose(new(0, -1300), new(0.6f), 12),
        };
        Wear(0);
        this.Animate(DurationSeconds, Wear).InRealTime();

        // Only its size swings past the goal: a turn or a way that does would throw it out of the picture again.
        void Wear(float share)
        {
            var left = 1 - Eases.OutCubic(share);
            Object.Position = start.Position * left;
            Object.Rotation = start.Rotation * left * left;
            Object.Scale = Vector2.Lerp(start.Scale, Vector2.One, Eases.OutBack(share));
        }
    }

    private readonly record struct Pose(Vector2 Position, Vector2 Scale, float Rotation);
}
