namespace Tarnvik.Engine;

/// <summary>Calls code that may throw. Logs the exception, so that the caller can continue.</summary>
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

    /// <summary>Returns the result of <paramref name="question"/>, or <paramref name="otherwise"/> if it throws.</summary>
    /// <param name="about">Passed to <paramref name="question"/>, so that it can be a static lambda, which allocates nothing.</param>
    public static T GetOrDefault<TAbout, T>(TAbout about, Func<TAbout, T> question, T otherwise)
    {
        try { return question(about); }
        catch (Exception error)
        {
            Log.Error(error);
            return otherwise;
        }
    }

    /// <summary>For visual effects that the game can do without. If <paramref name="ornament"/> throws, logs a warning and returns false.</summary>
    /// <param name="trouble">The beginning of the warning. The exception's message follows.</param>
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

    /// <summary>Calls all actions in the list. They may add to the list or remove from it meanwhile.</summary>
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
