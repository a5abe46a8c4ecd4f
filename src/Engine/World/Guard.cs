namespace Tarnvik.Engine;

/// <summary>Calls what may fail without stopping those who come after it: an error is logged.</summary>
public static class Guard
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
    public static T Ask<TAbout, T>(TAbout about, Func<TAbout, T> question, T otherwise)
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
    public static bool Try(string trouble, Func<bool> ornament) => Try(trouble, ornament, static ornament => ornament());

    /// <inheritdoc cref="Try(string, Func{bool})"/>
    public static bool Try<T>(string trouble, T about, Func<T, bool> ornament)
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
