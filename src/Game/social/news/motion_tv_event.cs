namespace Tarnvik.Social;

/// <summary>How the television comes in: in one of five ways, the same for a whole visit of the page.</summary>
internal sealed class motion_tv_event(int number) : Component
{
    public const int Motions = 5;

    private const float Seconds = 0.5f;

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
        this.Animate(Seconds, Wear).With(Eases.OutBack).InRealTime();

        void Wear(float share)
        {
            Object.Position = start.Place * (1 - share);
            Object.Scale = Vector2.Lerp(start.Scale, Vector2.One, share);
            Object.Rotation = start.Turn * (1 - share);
        }
    }

    private readonly record struct Pose(Vector2 Place, Vector2 Scale, float Turn);
}
