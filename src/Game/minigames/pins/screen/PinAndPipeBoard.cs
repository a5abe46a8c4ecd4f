/*
 * Lays out one stage of the pin puzzle and shows its state and its flows. The constructor makes a
 * route for each gate except the escape gate, then the chamber views and pin handles, all in the
 * order of the stage's lists, so one index serves gate, route and handle. The board only reads the
 * puzzle: a pull goes out through onPinPulled, and the owner calls Show and RefreshPinHandles when
 * the state has changed. Advance drives the duck, the sparks and the hint, but not the flow, whose
 * progress the caller passes to Show.
 */
using static Tarnvik.Minigames.MinigameUi;

namespace Tarnvik.Minigames;

/// <summary>The board of the pin minigame. Pipes connect its chambers, and the player pulls the pins that close the pipes.</summary>
public sealed class PinAndPipeBoard : Element
{
    private const float HighlightSeconds = 4;

    /// <summary>
    /// The escape gate has no pipe whose route could place its pin, so this fixed spot next to the
    /// duck is used.
    /// </summary>
    private static readonly Vector2 DuckExitPinPosition = new(-238, -301);

    /// <summary>The three boxes that form each part of a pipe, from back to front. Each box is narrower than the one behind it.</summary>
    private static readonly (string Name, float WidthReduction, Color Color)[] PipeDrawingLayers =
        [("Pipe Outline", -6, Color.FromHex("#7A3A08")), ("Pipe", 2, Color.FromHex("#FFCB3E")), ("Pipe Interior", 12, Color.FromHex("#3D1780"))];

    private readonly PinModel puzzle;
    private readonly PinSettings settings;
    /// <summary>
    /// Indexed like the stage's gates. Null marks an escape gate, and the constructor uses that
    /// both to skip its pipe and to tell PinHandle which pin it is.
    /// </summary>
    private readonly PipeRoute?[] pipeRouteByPin;
    private readonly Image[] drops = [.. Enumerable.Range(0, 6).Select(static i => Panel($"Flow Drop {i}", 0, 0, 20, 29, Color.White))];
    private readonly PinPuzzleSparks sparks = new();
    private PinHandle? highlighted;
    private float highlightAge;

    public PinAndPipeBoard(PinModel puzzle, PinSettings settings, LocalizedTexts texts, Action<int> onPinPulled) : base("Pin Board")
    {
        this.puzzle = puzzle;
        this.settings = settings;
        var stage = puzzle.Stage;
        var bridgeCount = stage.chambers.Count(static chamber => chamber.kind == ChamberKind.Bridge);
        pipeRouteByPin = [.. stage.gates.Select((gate, i) => gate.escape ? null : PipeRoute.Create(stage, i))];
        ChamberViews = [.. stage.chambers.Select((chamber, i) => new LiquidChamberView(i, chamber, bridgeCount, texts))];
        PinHandles = [.. pipeRouteByPin.Select(
            (route, i) => new PinHandle(i, route?.PinPosition ?? DuckExitPinPosition, route == null, texts, () => onPinPulled(i)))];
        Duck = new EscapingDuckView(settings.reducedMotion);
        Position = new(0, 10);
        Size = (920, 1140);
        // CreatePipes reads pipeRouteByPin, so the routes must exist by now. Pipes are grouped by
        // target chamber because only pipes that meet there should merge; other pipes just cross.
        // The chambers come after the pipes and cover their ends. A straight piece 100 long gets
        // an outline of 140 by 40, which reaches 20 past each corner and so closes the bends.
        this.WithChildren([
            .. Enumerable.Range(0, pipeRouteByPin.Length).Where(i => pipeRouteByPin[i] != null).GroupBy(i => stage.gates[i].to).SelectMany(CreatePipes),
            Picture("Door Frame", 368, -262, 152, 232, "pin_door"),
            Label("Exit Label", 368, -282, 124, 48, 36, TextStyles.BodyText, texts.Get("exit")),
            .. ChamberViews,
            Picture("Left Ledge", -340, -409, 212, 68, "pin_ledge"),
            Picture("Right Ledge", 340, -409, 212, 68, "pin_ledge"),
            Duck,
            Rect("Interactive Pins", 0, 0, 0, 0).WithChildren(PinHandles),
            .. drops,
            sparks]);
        Show(puzzle.Contents);
        RefreshPinHandles();
    }

    public LiquidChamberView[] ChamberViews { get; }
    public PinHandle[] PinHandles { get; }
    public EscapingDuckView Duck { get; }

    /// <summary>
    /// The resting state, also needed after a flow: it hides the drops that are still under way and
    /// resets the drained chamber. The contents must be in chamber order, with at least one entry
    /// per view.
    /// </summary>
    public void Show(Filling[] contents)
    {
        for (var i = 0; i < ChamberViews.Length; i++) ChamberViews[i].Show(contents[i]);
        foreach (var drop in drops) drop.Active = false;
    }

    public void Show(PinFlow flow, float progress)
    {
        // The flow must belong to a gate with a pipe, since the route of an escape gate is null.
        var route = pipeRouteByPin[flow.gate]!;
        ChamberViews[flow.from].ShowDraining(progress);
        for (var i = 0; i < drops.Length; i++)
        {
            // Each drop trails the one before it by 0.055. At progress 0.1 the first is at 0.1,
            // the second at 0.045, and the third at -0.01 is still hidden. At progress 1 the last
            // has only reached 0.725.
            var dropProgress = progress - 0.055f * i;
            drops[i].Active = dropProgress is >= 0 and < 1;
            drops[i].Color = LiquidChamberView.GetFillingColor(flow.liquid);
            // Drops that have not started wait at the pipe's beginning. The direction below is
            // taken from the unclamped value, so GetPointAtFraction also receives fractions a
            // little below 0 and above 1.
            drops[i].Position = route.GetPointAtFraction(MathF.Max(dropProgress, 0));
            // Stretch each drop along the pipe, so that the drops look like one stream.
            var direction = Vector2.Abs(route.GetPointAtFraction(dropProgress + 0.01f) - route.GetPointAtFraction(dropProgress - 0.01f));
            drops[i].Size = direction.X > direction.Y ? (44, 22) : (22, 44);
        }
    }

    public void RefreshPinHandles()
    {
        for (var i = 0; i < PinHandles.Length; i++) PinHandles[i].Show(puzzle.Opened[i], puzzle.Available(i));
    }

    /// <summary>Makes a pin pulse for a few seconds, as a hint. Null ends the current hint.</summary>
    public void Highlight(PinHandle? pin)
    {
        // The old pin may be in the middle of a pulse, so its scale is reset before the reference
        // is lost.
        highlighted?.Scale = Vector2.One;
        highlighted = pin;
        highlightAge = 0;
    }

    public void EmitSparks(Vector2 position, int count)
    {
        if (settings.effects) sparks.Burst(position, count);
    }

    public void Advance(float seconds)
    {
        Duck.Advance(seconds);
        sparks.Advance(seconds);
        highlightAge += seconds;
        // Ending the hint before the scale is set matters: highlighted is then null, and the reset
        // scale is not overwritten. Without a hint, this merely restarts the age every four
        // seconds.
        if (highlightAge >= HighlightSeconds) Highlight(null);
        // The scale swings between 0.91 and 1.09, about once every 0.9 seconds. With reduced
        // motion the pin stays slightly enlarged instead.
        highlighted?.Scale = new(settings.reducedMotion ? 1.08f : 1 + 0.09f * MathF.Sin(7 * highlightAge));
    }

    /// <summary>Creates all pipes that lead into one chamber. Their outlines are drawn first, so that the pipes merge where they meet.</summary>
    private IEnumerable<Element> CreatePipes(IEnumerable<int> gateIndexes) =>
        from layer in PipeDrawingLayers
        from gate in gateIndexes
        let points = pipeRouteByPin[gate]!.CornerPoints
        from i in Enumerable.Range(0, points.Length - 1)
        let middle = (points[i] + points[i + 1]) / 2
        let size = Vector2.Abs(points[i + 1] - points[i]) + new Vector2(34 - layer.WidthReduction)
        select Panel($"{layer.Name} {gate}-{i}", middle.X, middle.Y, size.X, size.Y, layer.Color);
}
