using System.Collections;

namespace Tarnvik.Engine;

/// <summary>A step of a script that can't be done; the message says why.</summary>
public sealed class ScriptException(string message) : Exception(message);

/// <summary>
/// Plays a game from a text of one step a line, with the pointer and the keys that a player has.
/// It runs as a routine of the world, so it does the same with and without a window.
/// </summary>
public sealed class Script
{
    private sealed record Line(int Number, string Text, Func<string, IEnumerator> Step, string Rest);

    private readonly string name;
    private readonly Queue<Line> lines = [];
    private readonly List<string> faults = [];
    private readonly List<string> allowedFaults = [];
    private Line? current;

    private Script(string name) => this.name = name;

    /// <summary>No step is left, or one could not be done.</summary>
    public bool Ended { get; private set; }

    /// <summary>Why it could not go on; null when all went well.</summary>
    public string? Failure { get; private set; }

    /// <summary>The script itself asked for the end of the game.</summary>
    public bool WantsQuit { get; private set; }

    /// <summary>The game shall be closed, and opened again after this long; <see cref="Run"/> then goes on with the next step.</summary>
    public TimeSpan? RestartAfter { get; private set; }

    /// <summary>It has simply run out of steps: whoever sits before the window may play on.</summary>
    public bool LeavesGameOpen => !WantsQuit && RestartAfter == null && Failure == null;

    /// <summary>What was wrong on the way without stopping it.</summary>
    public IReadOnlyList<string> Faults => faults;

    /// <param name="text">One step a line; "#" begins a remark.</param>
    /// <param name="name">What the script is called when something is wrong with it.</param>
    public static Script Read(string text, string name)
    {
        var script = new Script(name);
        var steps = new ScriptSteps { Script = script };
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            var (verb, rest) = ScriptSteps.Split(line);
            if (steps.Find(verb) is not { } step) throw new ScriptException($"{name}, line {number}: there is no step \"{verb}\"");
            script.lines.Enqueue(new Line(number, line, step, rest));
        }
        return script;
    }

    /// <summary>Keeps a fault with the step at which it showed, unless the script expects it.</summary>
    public void AddFault(string fault)
    {
        if (!allowedFaults.Any(fault.Contains)) faults.Add($"{Location}: {fault}");
    }

    internal void AllowFault(string text) => allowedFaults.Add(text);

    internal void Quit() => WantsQuit = true;

    internal void Restart(TimeSpan after) => RestartAfter = after;

    private string Location => current == null ? name : $"{name}, line {current.Number}, \"{current.Text}\"";

    /// <summary>The steps that are left, as a routine of the current world.</summary>
    public IEnumerator Run()
    {
        Ended = false;
        RestartAfter = null;
        try
        {
            while (lines.TryDequeue(out var line))
            {
                current = line;
                var step = line.Step(line.Rest);
                while (TryAdvance(step))
                {
                    yield return step.Current;
                }
                if (Failure != null || WantsQuit || RestartAfter != null) break;
            }
            Ended = true;
        }
        finally
        {
            // An error in what a step waits for ends the whole routine.
            if (!Ended) Failure ??= $"{Location} was broken off: the log says why";
            Ended = true;
        }
    }

    private bool TryAdvance(IEnumerator step)
    {
        try
        {
            return step.MoveNext();
        }
        catch (Exception error)
        {
            Failure = $"{Location}: {(error is ScriptException or FormatException ? error.Message : error)}";
            return false;
        }
    }
}
