namespace Tarnvik.Engine;

/// <summary>Runs code whose failure must not stop the game, such as an event handler or a visual effect. Exceptions are only logged.</summary>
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

    /// <summary>Returns the result of <paramref name="function"/>, or <paramref name="defaultValue"/> if it throws.</summary>
    /// <param name="argument">Passed to <paramref name="function"/>, so that it can be a static lambda, which allocates nothing.</param>
    public static T GetOrDefault<TArgument, T>(TArgument argument, Func<TArgument, T> function, T defaultValue)
    {
        try { return function(argument); }
        catch (Exception error)
        {
            Log.Error(error);
            return defaultValue;
        }
    }

    /// <summary>Tries to show a visual effect that the game can do without. If <paramref name="tryEffect"/> throws, logs a warning and returns false.</summary>
    /// <param name="warningStart">The beginning of the warning. The exception's message follows.</param>
    public static bool TryOrWarn(string warningStart, Func<bool> tryEffect) => TryOrWarn(warningStart, tryEffect, static tryEffect => tryEffect());

    /// <inheritdoc cref="TryOrWarn(string, Func{bool})"/>
    public static bool TryOrWarn<T>(string warningStart, T argument, Func<T, bool> tryEffect)
    {
        try { return tryEffect(argument); }
        catch (Exception error)
        {
            Log.Warning(warningStart + error.Message);
            return false;
        }
    }

    /// <summary>Calls all actions in the list, even if some of them throw. The actions may add to the list or remove from it.</summary>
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
