namespace Tarnvik.Minigames;

public enum PinState { Ready, Playing, Paused, Won, Lost, Closed }

public enum PinFailure { None, BridgeNotReady, HotSpill, IngredientsLost, Timeout }

/// <summary>One flow of liquid from one chamber to another.</summary>
/// <param name="gate">The index of the pin that was blocking the pipe.</param>
/// <param name="after">The contents of all chambers after this flow.</param>
public sealed record PinFlow(int gate, int from, int to, Filling liquid, Filling[] after);

/// <summary>Everything that happened when the player pulled a pin. The screen uses this record to show the animation.</summary>
public sealed record PinMove(int gate, Filling[] before, Filling[] after, IReadOnlyList<PinFlow> flows, PinState result);

/// <summary>
/// The rules and state of a pin puzzle. The player pulls pins to mix milk with a hot syrup called cindral. The mixture hardens into a bridge for a duck.
/// </summary>
public sealed class PinModel
{
    public PinModel(PinStage stage)
    {
        if (stage == null) throw new ArgumentException("Missing stage.");
        if (stage.Validate() is { } error) throw new ArgumentException(error);
        Stage = stage.Copy();
        Remaining = stage.seconds;
        Contents = [.. stage.chambers.Select(static chamber => chamber.initial)];
        Opened = new bool[stage.gates.Length];
    }

    public PinStage Stage { get; }
    public PinState State { get; private set; }
    public PinFailure Failure { get; private set; }
    public double Remaining { get; private set; }
    public int Moves { get; private set; }
    public Filling[] Contents { get; private set; }
    public bool[] Opened { get; private set; }

    public bool Timed => Stage.seconds > 0;

    public bool BridgeReady
    {
        get
        {
            for (var i = 0; i < Contents.Length; i++)
            {
                if (Stage.chambers[i].kind == ChamberKind.Bridge && Contents[i] != Filling.SolidCindral) return false;
            }
            return true;
        }
    }

    public bool Begin() => ChangeState(PinState.Ready, PinState.Playing);

    public void Pause() => ChangeState(PinState.Playing, PinState.Paused);

    public void Resume() => ChangeState(PinState.Paused, PinState.Playing);

    public void Close() => State = PinState.Closed;

    public void Tick(double deltaSeconds)
    {
        if (State != PinState.Playing || !Timed || !double.IsFinite(deltaSeconds) || deltaSeconds < 0) return;
        Remaining = Math.Max(0, Remaining - deltaSeconds);
        if (Remaining == 0) Lose(PinFailure.Timeout);
    }

    /// <summary>
    /// True if the player can pull this pin. The player can pull only one pin of each chamber. This limit doesn't apply to the escape pin, which blocks the
    /// duck's way.
    /// </summary>
    public bool Available(int index)
    {
        if ((uint)index >= Opened.Length || Opened[index]) return false;
        var gate = Stage.gates[index];
        return gate.escape || !Stage.gates.Where((other, at) => Opened[at] && !other.escape && other.from == gate.from).Any();
    }

    /// <summary>Pulls a pin, or returns null if it can't be pulled now. The stage is lost as soon as winning has become impossible.</summary>
    public PinMove? Pull(int index)
    {
        if (State != PinState.Playing || !Available(index)) return null;
        Filling[] before = [.. Contents];
        var flows = new List<PinFlow>();
        Apply(index, flows);
        if (State == PinState.Playing && !CanWin()) Lose(PinFailure.IngredientsLost);
        return new PinMove(index, before, [.. Contents], flows, State);
    }

    public bool CanWin() => Search([], out _);

    /// <summary>Returns the index of a pin that the player can pull now and still win. -1 if there is none.</summary>
    public int Hint() => State == PinState.Playing && Search([], out var next) ? next : -1;

    private bool ChangeState(PinState from, PinState to)
    {
        if (State != from) return false;
        State = to;
        return true;
    }

    private void Lose(PinFailure failure)
    {
        State = PinState.Lost;
        Failure = failure;
    }

    private void Apply(int index, List<PinFlow>? flows)
    {
        Opened[index] = true;
        Moves++;
        if (!Stage.gates[index].escape) RunAllFlows(flows);
        else if (BridgeReady) State = PinState.Won;
        else Lose(PinFailure.BridgeNotReady);
    }

    /// <summary>Lets liquid flow through all open pipes until nothing moves. The loop always ends, because every pipe leads downwards.</summary>
    private void RunAllFlows(List<PinFlow>? flows)
    {
        for (var hasFlowed = true; hasFlowed;)
        {
            hasFlowed = false;
            for (var i = 0; i < Opened.Length && State != PinState.Lost; i++)
            {
                var gate = Stage.gates[i];
                if (!Opened[i] || gate.escape || Contents[gate.from] is not (Filling.Milk or Filling.HotCindral)) continue;
                var liquid = Contents[gate.from];
                Contents[gate.from] = Filling.Empty;
                Pour(liquid, gate.to);
                flows?.Add(new PinFlow(i, gate.from, gate.to, liquid, [.. Contents]));
                hasFlowed = true;
            }
        }
    }

    private void Pour(Filling liquid, int chamberIndex)
    {
        var chamber = Stage.chambers[chamberIndex];
        if (!chamber.IsSink)
            Contents[chamberIndex] = Contents[chamberIndex] == Filling.Empty || Contents[chamberIndex] == liquid ? liquid : Filling.SolidCindral;
        else if (chamber.kind == ChamberKind.Danger && liquid == Filling.HotCindral) Lose(PinFailure.HotSpill);
    }

    /// <summary>Tries all orders of pulling the pins until one of them wins. Skips states that have already failed.</summary>
    private bool Search(HashSet<long> failedStates, out int next)
    {
        next = -1;
        if (State == PinState.Won) return true;
        if (State == PinState.Lost || !failedStates.Add(Key())) return false;
        for (var gate = 0; gate < Opened.Length; gate++)
        {
            if (!Available(gate)) continue;
            var copy = Clone();
            copy.Apply(gate, null);
            if (!copy.Search(failedStates, out _)) continue;
            next = gate;
            return true;
        }
        return false;
    }

    /// <summary>Encodes the state as one number: two bits for each of up to nine chambers, then one bit for each pin.</summary>
    private long Key()
    {
        long key = 0;
        for (var i = 0; i < Contents.Length; i++) key |= (long)Contents[i] << (2 * i);
        for (var i = 0; i < Opened.Length; i++) key |= Opened[i] ? 1L << (18 + i) : 0;
        return key;
    }

    private PinModel Clone()
    {
        var clone = (PinModel)MemberwiseClone();
        clone.Contents = [.. Contents];
        clone.Opened = [.. Opened];
        return clone;
    }
}
