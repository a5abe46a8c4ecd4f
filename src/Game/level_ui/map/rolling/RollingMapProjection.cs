namespace Tarnvik.LevelUi;

/// <summary>
/// The road over the hill, as it is seen from one place. A place on the road is its distance from level 1;
/// a place in the picture is measured from its upper left corner.
/// </summary>
/// <param name="Scroll">The place on the road that lies at the near edge.</param>
/// <param name="Horizon">The share of the picture's height that the hill reaches.</param>
public readonly record struct RollingMapProjection(float Scroll, Point Size, float Radius, float Horizon)
{
    /// <summary>So far behind the near edge things can still be seen.</summary>
    public const float VisibleDistanceBehind = 240;

    /// <summary>Widths are given for a picture this wide.</summary>
    private const float DesignWidth = 600;

    private const float NearEdgeHeight = 0.12f, FadeDistance = 130;

    /// <summary>How far ahead the road goes over the top.</summary>
    public float VisibleDistanceAhead => Radius * MathF.PI / 2;

    /// <summary>How far the middle of the road lies to the right.</summary>
    public static float PathX(float roadDistance) => MathF.Sin(roadDistance * 0.0034f) * 63 + MathF.Sin(roadDistance * 0.0015f + 0.4f) * 22;

    public bool Visible(float roadDistance) => roadDistance - Scroll > -VisibleDistanceBehind && roadDistance - Scroll < VisibleDistanceAhead;

    /// <summary>Units of the picture for one of the design.</summary>
    public float ScaleAt(float roadDistance) => Size.X / DesignWidth / (MathF.Max(roadDistance - Scroll, -200) / Radius * 0.72f + 1);

    public float FlattenAt(float roadDistance) => MathF.Max(MathF.Cos((roadDistance - Scroll) / Radius), 0.08f);

    public float FadeAt(float roadDistance) => Math.Clamp((VisibleDistanceAhead - roadDistance + Scroll) / FadeDistance, 0, 1);

    public Point Project(float x, float roadDistance) =>
        (Size.X / 2 + x * ScaleAt(roadDistance), Size.Y * (1 - MathF.Sin((roadDistance - Scroll) / Radius) * (Horizon - NearEdgeHeight) - NearEdgeHeight));
}
