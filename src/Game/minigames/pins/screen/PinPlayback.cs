namespace Tarnvik.Minigames;

/// <summary>Shows a pull: the pin slides out, then the liquids run, one after the other. The model is ahead; only the record tells.</summary>
public sealed class PinPlayback(PinBoard board, PinMove move, bool calm, Action cooled)
{
    private bool sliding = true;
    private int flowIndex;
    private float age;

    public bool Done => !sliding && flowIndex == move.flows.Count;

    public void Advance(float seconds)
    {
        age += seconds;
        if (sliding) Slide(MathF.Min(age / (calm ? 0.1f : 0.22f), 1));
        else Run(move.flows[flowIndex], MathF.Min(age / (calm ? 0.12f : 0.55f), 1));
    }

    private void Slide(float share)
    {
        board.Pins[move.gate].Slide(share);
        if (share < 1) return;
        age = 0;
        sliding = false;
        board.RefreshPins();
    }

    private void Run(PinFlow flow, float share)
    {
        board.Show(flow, share);
        if (share < 1) return;
        age = 0;
        flowIndex++;
        var target = board.Rooms[flow.to];
        var sets = target.Shown != Filling.SolidCindral && flow.after[flow.to] == Filling.SolidCindral;
        board.Show(flow.after);
        if (!sets) return;
        board.Burst(target.Position, 12);
        cooled();
    }
}
