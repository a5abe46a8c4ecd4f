using System.Collections;

namespace Tarnvik.Engine;

/// <summary>Thrown if a step of a script can't be carried out. The message says why.</summary>
public sealed class ScriptException(string message) : Exception(message);

/// <summary>
/// Plays the game automatically by running a script with one step per line. Simulates a player's pointer and keys, with or without an app window.
/// </summary>
public sealed class AutomationScript
{
    private sealed record ScriptLine(int Number, string Text, Func<string, IEnumerator> RunStep, string StepArguments);

    private readonly string name;
    private readonly Queue<ScriptLine> lines = [];
    private readonly List<string> nonFatalErrors = [];
    private readonly List<string> allowedErrors = [];
    private ScriptLine? currentLine;

    private AutomationScript(string name) => this.name = name;

    /// <summary>True when all steps are done, or when a step has failed or asked to close or restart the game.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>Says which line of the script has failed, and why. Null if no line has failed.</summary>
    public string? FailureReason { get; private set; }

    /// <summary>True after the script's step "quit", which closes the game.</summary>
    public bool IsQuitRequested { get; private set; }

    /// <summary>How far the clock must be moved forward when the game is restarted. Null unless the script's step "restart" has asked for a restart.</summary>
    public TimeSpan? ClockAdvanceOnRestart { get; private set; }

    public bool ShouldKeepGameOpen => !IsQuitRequested && ClockAdvanceOnRestart == null && FailureReason == null;

    /// <summary>Problems that didn't stop the script, such as logged errors and layout faults.</summary>
    public IReadOnlyList<string> NonFatalErrors => nonFatalErrors;

    /// <param name="text">One step per line. Lines that begin with "#" are comments.</param>
    /// <param name="scriptName">The script's name in error messages.</param>
    public static AutomationScript Parse(string text, string scriptName)
    {
        var script = new AutomationScript(scriptName);
        var steps = new AutomationStepRunner { Script = script };
        var lineNumber = 0;
        foreach (var rawLine in text.Split('\n'))
        {
            lineNumber++;
            var line = rawLine.Trim();
            if (line.Length == 0 || line[0] == '#') continue;
            var (verb, arguments) = AutomationStepRunner.SplitFirstWord(line);
            if (steps.FindStep(verb) is not { } step) throw new ScriptException($"{scriptName}, line {lineNumber}: the step \"{verb}\" doesn't exist");
            script.lines.Enqueue(new ScriptLine(lineNumber, line, step, arguments));
        }
        return script;
    }

    /// <summary>Records an error and the line at which it occurred, unless the script has allowed this error with the step "allow".</summary>
    public void AddError(string error)
    {
        if (!allowedErrors.Any(error.Contains)) nonFatalErrors.Add($"{CurrentLineDescription}: {error}");
    }

    internal void AllowError(string text) => allowedErrors.Add(text);

    internal void RequestQuit() => IsQuitRequested = true;

    internal void RequestRestart(TimeSpan clockAdvance) => ClockAdvanceOnRestart = clockAdvance;

    private string CurrentLineDescription => currentLine == null ? name : $"{name}, line {currentLine.Number}, \"{currentLine.Text}\"";

    /// <summary>Runs the remaining steps. Must be started as a coroutine of the current world.</summary>
    public IEnumerator RunSteps()
    {
        HasEnded = false;
        ClockAdvanceOnRestart = null;
        try
        {
            while (lines.TryDequeue(out var line))
            {
                currentLine = line;
                var step = line.RunStep(line.StepArguments);
                while (TryAdvanceStep(step))
                {
                    yield return step.Current;
                }
                if (FailureReason != null || IsQuitRequested || ClockAdvanceOnRestart != null) break;
            }
            HasEnded = true;
        }
        finally
        {
            // If a nested coroutine, such as a simulated tap, throws an exception, this coroutine ends before HasEnded is set. Report this as a failure.
            if (!HasEnded) FailureReason ??= $"{CurrentLineDescription} was stopped by an error. See the log";
            HasEnded = true;
        }
    }

    private bool TryAdvanceStep(IEnumerator step)
    {
        try
        {
            return step.MoveNext();
        }
        catch (Exception error)
        {
            FailureReason = $"{CurrentLineDescription}: {(error is ScriptException or FormatException ? error.Message : error)}";
            return false;
        }
    }
}
