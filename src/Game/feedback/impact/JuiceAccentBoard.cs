using Tarnvik.Board;

namespace Tarnvik.Feedback;

/// <summary>The colour and size of the particle burst that is shown when a flying piece lands.</summary>
public readonly record struct LandingBurstStyle(Color Tint, float Size)
{
    public static readonly LandingBurstStyle Default = new(Color.White, 1);
}

/// <summary>Shows arrowheads along the line that a striped piece clears, and rays where a flying piece lands.</summary>
public sealed class JuiceAccentBoard : BoardEffectComponent, ILateUpdate
{
    private const int MaxStripeLines = 12, MaxLandings = 6, RayCount = 7;

    /// <summary>If several flying pieces land within this time, only the first ones get rays at full brightness.</summary>
    private const double LandingGroupSeconds = 0.12;
    private const int BrightLandingsPerGroup = 2;

    private static readonly Color goldColor = new(1, 0.76f, 0.24f), flashColor = new(1, 0.93f, 0.64f);

    private struct Accent : ITimedEffect
    {
        public Vector2 Origin, Axis;

        /// <summary>How far the line extends to each side of the striped piece. For a vertical line, left means down and right means up.</summary>
        public float Left, Right;

        public float Cell, Gain;
        public float Age { get; set; }
        public float Life { get; init; }
        public long BornFrame { get; init; }
    }

    private readonly List<Accent> lines = new(MaxStripeLines), landings = new(MaxLandings);
    private readonly Mesh mesh = new();
    private double impactWindow = double.NegativeInfinity;
    private int impactCount;

    public int ActiveStripeLineCount => lines.Count;
    public int ActiveLandingCount => landings.Count;

    private static Clock Clock => World.Current.Clock;
    private static DestructionJuiceSettings Settings => DestructionJuice.Settings!;
    private bool Ready => DestructionJuice.Enabled && !IsAppPausedOrUnfocused && Clock.TimeScale > 0;

    public static JuiceAccentBoard? Ensure(FieldBoard? board) => board.NullIfDestroyed()?.Object.GetOrAddComponent<JuiceAccentBoard>();

    /// <summary>Shows arrowheads along the line that a striped piece clears. Returns false if nothing is shown.</summary>
    public bool Stripe(SceneObject? source, bool isHorizontal)
    {
        if (!source.Exists() || !Ready || !Settings.stripeAccents || lines.Count == MaxStripeLines) return false;
        var line = Acquire(source.WorldPosition, life: 0.28f, gain: 1) with { Axis = isHorizontal ? Vector2.UnitX : Vector2.UnitY };
        lines.Add(ResolveStripe(line));
        return true;
    }

    /// <summary>Shows rays where a flying piece lands, and returns the style for the particle burst at this position.</summary>
    public LandingBurstStyle FlyerImpact(Vector2 position)
    {
        if (!Ready) return LandingBurstStyle.Default;
        if (Clock.GameTime - impactWindow >= LandingGroupSeconds)
        {
            impactWindow = Clock.GameTime;
            impactCount = 0;
        }
        var isCrowded = ++impactCount > BrightLandingsPerGroup;
        if (Settings.flyerAccents && landings.Count < MaxLandings) landings.Add(Acquire(position, life: 0.26f, isCrowded ? 0.65f : 1.1f));
        if (!Settings.impactCrowdControl) return LandingBurstStyle.Default;
        return isCrowded ? new LandingBurstStyle(Warm(0.4f), 0.72f) : new LandingBurstStyle(Warm(0.95f), 1);
    }

    private static Color Warm(float gain) => new(gain, 0.9f * gain, 0.65f * gain, gain);

    private Accent Acquire(Vector2 origin, float life, float gain) => new()
    {
        Origin = origin,
        Cell = Board.squareHeight,
        Gain = gain * DestructionJuice.Strength,
        Life = life,
        BornFrame = Clock.FrameNumber,
    };

    /// <summary>Extends the line to the last cell on each side, across any holes in the board.</summary>
    private Accent ResolveStripe(Accent line)
    {
        line.Left = line.Right = line.Cell / 2;
        foreach (var cell in Board.squaresArray)
        {
            if (cell.IsNone()) continue;
            var direction = cell.Object.WorldPosition - line.Origin;
            var along = Vector2.Dot(direction, line.Axis);
            if ((direction - line.Axis * along).LengthSquared() > 0.3f * line.Cell * line.Cell) continue;
            line.Left = MathF.Max(line.Left, line.Cell / 2 - along);
            line.Right = MathF.Max(line.Right, line.Cell / 2 + along);
        }
        return line;
    }

    protected override void OnCreated() => Object.Add(WorldSpaceRenderer.Create("Juice directional accent", BoardEffectDrawOrder.Accents, Draw));

    public void LateUpdate()
    {
        if (IsAppPausedOrUnfocused || !DestructionJuice.Enabled) Clear();
        TimedEffects.Advance(lines, Clock.DeltaTime);
        TimedEffects.Advance(landings, Clock.DeltaTime);
    }

    protected override void Clear()
    {
        lines.Clear();
        landings.Clear();
        impactWindow = double.NegativeInfinity;
    }

    private void Draw(Painter painter)
    {
        mesh.Clear();
        foreach (var line in lines) DrawStripeLine(line);
        foreach (var landing in landings) DrawLandingRays(landing);
        painter.DrawMesh(mesh, null, Color.White);
    }

    private void DrawStripeLine(in Accent line)
    {
        var (along, across) = (line.Axis * line.Cell, new Vector2(-line.Axis.Y, line.Axis.X) * line.Cell);
        DrawArrowhead(line, -line.Axis, line.Left, across);
        DrawArrowhead(line, line.Axis, line.Right, across);

        Quad(line, goldColor, 1 - Interpolation.InverseLerp(0, 0.09f, line.Age), [-0.42f * along, -0.34f * across, 0.42f * along, 0.34f * across]);
    }

    /// <summary>Draws an arrowhead with a streak behind it, on top of a thin line that fades out at its end.</summary>
    private void DrawArrowhead(in Accent line, Vector2 direction, float length, Vector2 across)
    {
        var fade = Interpolation.SmoothStepDown(0.16f, line.Life, line.Age);
        var run = length * Interpolation.InverseLerp(0, 0.14f, line.Age);
        var (front, back) = (run * direction, MathF.Max(run - 2.1f * line.Cell, 0) * direction);
        var side = 0.13f * across;
        var step = line.Cell * direction;
        var (glow, thin) = (0.65f * Interpolation.SmoothStepDown(0.035f, 0.11f, line.Age), 0.1f * across);
        var (end, soft) = (length * direction, MathF.Max(length - line.Cell, 0) * direction);
        Quad(line, flashColor, glow, [thin, -thin, soft - thin, soft + thin]);
        Quad(line, flashColor, glow, [end + thin, end - thin, soft - thin, soft + thin], transparentCornerCount: 2);
        Quad(line, goldColor, 0.82f * fade, [back + side, back - side, front - side, front + side], transparentCornerCount: 2);
        Quad(line, goldColor, fade, [front - 0.38f * step, front - 0.24f * across, front + 0.16f * step, front + 0.24f * across]);
    }

    private void DrawLandingRays(in Accent landing)
    {
        var cell = landing.Cell;
        var left = 1 - landing.Age / landing.Life;
        var length = cell * (0.22f + 0.73f * (1 - left * left));
        var fade = Interpolation.SmoothStepDown(0.08f, landing.Life, landing.Age);
        for (var ray = 0; ray < RayCount; ray++)
        {
            var (sin, cos) = MathF.SinCos((ray + 0.2f) * MathF.Tau / RayCount);
            var (direction, side) = (new Vector2(cos, sin), new Vector2(-sin, cos) * (0.085f * cell));
            var shoulder = length * direction;
            Quad(landing, goldColor, fade, [0.45f * shoulder, shoulder - side, shoulder + 0.12f * cell * direction, shoulder + side],
                transparentCornerCount: 1);
        }
        var grown = Interpolation.InverseLerp(0, 0.09f, landing.Age);
        var radius = (0.26f + 0.16f * grown) * cell;
        Quad(landing, goldColor, 1 - Interpolation.SmoothStep(grown), [new(-radius, 0), new(0, -radius), new(radius, 0), new(0, radius)]);
    }

    /// <param name="corners">The four corners, relative to the origin of the effect.</param>
    /// <param name="transparentCornerCount">The number of corners, starting with the first, at which the shape is transparent.</param>
    private void Quad(in Accent accent, Color color, float alpha, ReadOnlySpan<Vector2> corners, int transparentCornerCount = 0)
    {
        var first = mesh.VertexCount;
        for (var i = 0; i < corners.Length; i++)
        {
            mesh.AddVertex(accent.Origin + corners[i], color.WithAlpha(i < transparentCornerCount ? 0 : MathF.Min(accent.Gain * alpha, 1)));
        }
        mesh.AddQuad(first, first + 1, first + 2, first + 3);
    }
}
