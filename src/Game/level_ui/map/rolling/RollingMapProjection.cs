namespace Tarnvik.LevelUi;

/// <summary>Calculates where a road that leads over a hill appears on the screen. Positions on the road are distances from level 1.</summary>
/// <param name="Scroll">The position on the road that appears near the lower edge of the map.</param>
/// <param name="Horizon">The height of the hill, as a fraction of the map's height.</param>
public readonly record struct RollingMapProjection(float Scroll, Point Size, float Radius, float Horizon)
{
    /// <summary>Objects more than this distance below the scroll position aren't drawn, because they are outside the visible part of the map.</summary>
    public const float VisibleDistanceBehind = 240;

    /// <summary>The reference width for scaling objects. On a map twice as wide, objects are drawn twice as large.</summary>
    private const float MapWidthAtNormalScale = 600;

    private const float BottomMarginRatio = 0.12f, FadeDistance = 130;

    /// <summary>How much of the road is visible above the scroll position. The road leads up a hill and disappears behind it.</summary>
    public float VisibleDistanceAhead => Radius * MathF.PI / 2;

    /// <summary>Returns how far the road is to the right of the map's center, at a given distance from level 1. Negative if the road is to the left.</summary>
    public static float PathX(float roadDistance) => MathF.Sin(roadDistance * 0.0034f) * 63 + MathF.Sin(roadDistance * 0.0015f + 0.4f) * 22;

    public bool Visible(float roadDistance) => roadDistance - Scroll > -VisibleDistanceBehind && roadDistance - Scroll < VisibleDistanceAhead;

    public float ScaleAt(float roadDistance) => Size.X / MapWidthAtNormalScale / (MathF.Max(roadDistance - Scroll, -200) / Radius * 0.72f + 1);

    public float FlattenAt(float roadDistance) => MathF.Max(MathF.Cos((roadDistance - Scroll) / Radius), 0.08f);

    public float FadeAt(float roadDistance) => Math.Clamp((VisibleDistanceAhead - roadDistance + Scroll) / FadeDistance, 0, 1);

    public Point Project(float x, float roadDistance) =>
        (Size.X / 2 + x * ScaleAt(roadDistance),
            Size.Y * (1 - MathF.Sin((roadDistance - Scroll) / Radius) * (Horizon - BottomMarginRatio) - BottomMarginRatio));
}
