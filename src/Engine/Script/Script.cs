using System.Collections;
using System.Globalization;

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
    private readonly List<Line> lines = [];

    private Script(string name) => this.name = name;

    /// <summary>No step is left, or one could not be done.</summary>
    public bool Ended { get; private set; }

    /// <summary>Why it could not go on; null when all went well.</summary>
    public string? Failure { get; private set; }

    /// <summary>The script itself asked for the end of the game.</summary>
    public bool WantsQuit { get; private set; }

    /// <param name="text">One step a line; "#" begins a remark.</param>
    /// <param name="name">What the script is called when something is wrong with it.</param>
    public static Script Read(string text, string name)
    {
        var script = new Script(name);
        var steps = new ScriptSteps { Quit = () => script.WantsQuit = true };
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            var (verb, rest) = ScriptSteps.Split(line);
            if (steps.Find(verb) is not { } step) throw new ScriptException($"{name}, line {number}: there is no step \"{verb}\"");
            script.lines.Add(new Line(number, line, step, rest));
        }
        return script;
    }

    /// <summary>The steps as a routine of the current world.</summary>
    public IEnumerator Run()
    {
        try
        {
            foreach (var line in lines)
            {
                var step = line.Step(line.Rest);
                while (Goes(line, step))
                {
                    yield return step.Current;
                }
                if (Failure != null || WantsQuit) break;
            }
            Ended = true;
        }
        finally
        {
            // An error in what a step waits for ends the whole routine.
            if (!Ended) Failure ??= $"{name} was broken off: the log says why";
            Ended = true;
        }
    }

    private bool Goes(Line line, IEnumerator step)
    {
        try
        {
            return step.MoveNext();
        }
        catch (Exception error)
        {
            Failure = $"{name}, line {line.Number}, \"{line.Text}\": {(error is ScriptException or FormatException ? error.Message : error)}";
            return false;
        }
    }
}
