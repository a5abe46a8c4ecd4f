namespace Tarnvik.Engine;

/// <summary>Calls what may fail without stopping those who come after it: an error is logged.</summary>
public static class SafeCall
{
    public static void Run(Action action)
    {
        try { action(); }
        catch (Exception error) { Log.Error(error); }
    }

    public static void Run<T>(Action<T> action, T value)
    {
        try { action(value); }
        catch (Exception error) { Log.Error(error); }
    }

    /// <summary>What <paramref name="question"/> answers, or the other answer when it fails.</summary>
    /// <param name="about">Handed to the question, which needn't catch anything itself then.</param>
    public static T GetOrDefault<TAbout, T>(TAbout about, Func<TAbout, T> question, T otherwise)
    {
        try { return question(about); }
        catch (Exception error)
        {
            Log.Error(error);
            return otherwise;
        }
    }

    /// <summary>For what is only an ornament: when it fails, a warning says so and the answer is false.</summary>
    /// <param name="trouble">The beginning of the warning.</param>
    public static bool TryOrWarn(string trouble, Func<bool> ornament) => TryOrWarn(trouble, ornament, static ornament => ornament());

    /// <inheritdoc cref="TryOrWarn(string, Func{bool})"/>
    public static bool TryOrWarn<T>(string trouble, T about, Func<T, bool> ornament)
    {
        try { return ornament(about); }
        catch (Exception error)
        {
            Log.Warning(trouble + error.Message);
            return false;
        }
    }

    /// <summary>Calls all that are in the list now, whatever they do to it.</summary>
    public static void RunAll(List<Action> actions)
    {
        foreach (var action in actions.ToArray()) Run(action);
    }

    /// <inheritdoc cref="RunAll(List{Action})"/>
    public static void RunAll<T>(List<Action<T>> actions, T value)
    {
        foreach (var action in actions.ToArray()) Run(action, value);
    }
}
