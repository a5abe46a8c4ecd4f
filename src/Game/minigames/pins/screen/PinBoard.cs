using static Tarnvik.Minigames.UiKit;

namespace Tarnvik.Minigames;

/// <summary>The chambers, pipes and pins of one run, with the duck between its ledges.</summary>
public sealed class PinBoard : Element
{
    private const float HighlightSeconds = 4;

    private static readonly Vector2 EscapePinPosition = new(-238, -301);

    /// <summary>A pipe from the outside in, by how much narrower each coat is.</summary>
    private static readonly (string Name, float Less, Color Color)[] PipeLayers =
        [("Pipe Outline", -6, Color.Hex("#7A3A08")), ("Pipe", 2, Color.Hex("#FFCB3E")), ("Pipe Interior", 12, Color.Hex("#3D1780"))];

    private readonly PinModel model;
    private readonly PinSettings settings;
    private readonly PipeRoute?[] pipeRoutes;
    private readonly Image[] drops = [.. Enumerable.Range(0, 6).Select(static i => Panel($"Flow Drop {i}", 0, 0, 20, 29, Color.White))];
    private readonly PinSparks sparks = new();
    private PinHandle? highlighted;
    private float highlightAge;

    public PinBoard(PinModel model, PinSettings settings, LocalizedTexts words, Action<int> pull) : base("Pin Board")
    {
        this.model = model;
        this.settings = settings;
        var stage = model.Stage;
        var bridges = stage.chambers.Count(static chamber => chamber.kind == ChamberKind.Bridge);
        pipeRoutes = [.. stage.gates.Select((gate, i) => gate.escape ? null : PipeRoute.Create(stage, i))];
        Chambers = [.. stage.chambers.Select((chamber, i) => new PinChamberView(i, chamber, bridges, words))];
        Pins = [.. pipeRoutes.Select((route, i) => new PinHandle(i, route?.PinPosition ?? EscapePinPosition, route == null, words, () => pull(i)))];
        Duck = new PinDuck(settings.reducedMotion);
        Position = new(0, 10);
        Size = (920, 1140);
        this.With([
            .. Enumerable.Range(0, pipeRoutes.Length).Where(i => pipeRoutes[i] != null).GroupBy(i => stage.gates[i].to).SelectMany(CreatePipes),
            Picture("Door Frame", 368, -262, 152, 232, "pin_door"),
            Label("Exit Label", 368, -282, 124, 48, 36, TextStyles.Body, words.Get("exit")),
            .. Chambers,
            Picture("Left Ledge", -340, -409, 212, 68, "pin_ledge"),
            Picture("Right Ledge", 340, -409, 212, 68, "pin_ledge"),
            Duck,
            Rect("Interactive Pins", 0, 0, 0, 0).With(Pins),
            .. drops,
            sparks]);
        Show(model.Contents);
        RefreshPins();
    }

    public PinChamberView[] Chambers { get; }
    public PinHandle[] Pins { get; }
    public PinDuck Duck { get; }

    /// <summary>The chambers as they are when nothing flows.</summary>
    public void Show(Filling[] contents)
    {
        for (var i = 0; i < Chambers.Length; i++) Chambers[i].Show(contents[i]);
        foreach (var drop in drops) drop.Active = false;
    }

    /// <summary>A flow at a share of its time: its tank empties, and the drops follow each other down the pipe.</summary>
    public void Show(PinFlow flow, float share)
    {
        var route = pipeRoutes[flow.gate]!;
        Chambers[flow.from].ShowDraining(share);
        for (var i = 0; i < drops.Length; i++)
        {
            var come = share - 0.055f * i;
            drops[i].Active = come is >= 0 and < 1;
            drops[i].Color = PinChamberView.ColorOf(flow.liquid);
            drops[i].Position = route.PointAt(MathF.Max(come, 0));
            // Lying along the pipe, they run together into one stream.
            var way = Vector2.Abs(route.PointAt(come + 0.01f) - route.PointAt(come - 0.01f));
            drops[i].Size = way.X > way.Y ? (44, 22) : (22, 44);
        }
    }

    public void RefreshPins()
    {
        for (var i = 0; i < Pins.Length; i++) Pins[i].Show(model.Opened[i], model.Available(i));
    }

    /// <summary>Lets a pin pulse for a while; null ends that.</summary>
    public void Highlight(PinHandle? pin)
    {
        highlighted?.Scale = Vector2.One;
        highlighted = pin;
        highlightAge = 0;
    }

    public void BurstSparks(Vector2 from, int count)
    {
        if (settings.effects) sparks.Burst(from, count);
    }

    public void Advance(float seconds)
    {
        Duck.Advance(seconds);
        sparks.Advance(seconds);
        highlightAge += seconds;
        if (highlightAge >= HighlightSeconds) Highlight(null);
        highlighted?.Scale = new(settings.reducedMotion ? 1.08f : 1 + 0.09f * MathF.Sin(7 * highlightAge));
    }

    /// <summary>Pipes into the same chamber get each coat together, so that they run into each other; other pipes only cross.</summary>
    private IEnumerable<Element> CreatePipes(IEnumerable<int> gates) =>
        from coat in PipeLayers
        from gate in gates
        let points = pipeRoutes[gate]!.Points
        from i in Enumerable.Range(0, points.Length - 1)
        let middle = (points[i] + points[i + 1]) / 2
        let size = Vector2.Abs(points[i + 1] - points[i]) + new Vector2(34 - coat.Less)
        select Panel($"{coat.Name} {gate}-{i}", middle.X, middle.Y, size.X, size.Y, coat.Color);
}
