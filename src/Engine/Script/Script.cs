using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Thrown if a step of a script can't be carried out. The message says why.</summary>
public sealed class ScriptException(string message) : Exception(message);

/// <summary>
/// Plays the game by itself, from a text with one step per line. Simulates the pointer and keys of a player.
/// Runs as a coroutine of the world, so that it does the same with and without an app window.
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

    /// <summary>True when all steps are done, or when one has failed or asked to close the game.</summary>
    public bool Ended { get; private set; }

    /// <summary>The reason why a step has failed. Null if none has.</summary>
    public string? Failure { get; private set; }

    /// <summary>True after the step "quit".</summary>
    public bool WantsQuit { get; private set; }

    /// <summary>
    /// Set by the step "restart": the game should be closed and opened again, with its clock moved on by this time. After that,
    /// <see cref="Run"/> continues with the next step. Otherwise null.
    /// </summary>
    public TimeSpan? RestartAfter { get; private set; }

    /// <summary>True if the script ends without a failure and doesn't ask to close the game. The user can then play on.</summary>
    public bool LeavesGameOpen => !WantsQuit && RestartAfter == null && Failure == null;

    /// <summary>Problems that didn't stop the script, such as logged errors and layout faults.</summary>
    public IReadOnlyList<string> Faults => faults;

    /// <param name="text">One step per line. Lines that begin with "#" are comments.</param>
    /// <param name="name">The script's name in error messages.</param>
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

    /// <summary>Records a fault with the current step, unless the script allows it by the step "allow".</summary>
    public void AddFault(string fault)
    {
        if (!allowedFaults.Any(fault.Contains)) faults.Add($"{Location}: {fault}");
    }

    internal void AllowFault(string text) => allowedFaults.Add(text);

    internal void Quit() => WantsQuit = true;

    internal void Restart(TimeSpan after) => RestartAfter = after;

    private string Location => current == null ? name : $"{name}, line {current.Number}, \"{current.Text}\"";

    /// <summary>Runs the remaining steps. Must be started as a coroutine of the current world.</summary>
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
            // Still false if something that a step waited for has thrown, because that stops the coroutine.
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
