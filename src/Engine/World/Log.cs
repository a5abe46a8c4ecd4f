namespace Tarnvik.Engine;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogLine(LogLevel Level, string Text);

/// <summary>The log of a running game. Keeps the latest lines in memory, and passes each new line to <see cref="OnLineWritten"/>.</summary>
public sealed class WorldLog
{
    private const int MaxLines = 2000;

    private readonly Queue<LogLine> lines = new(MaxLines);
    private readonly HashSet<int> objectIdsWithLoggedError = [];

    public IReadOnlyCollection<LogLine> Lines => lines;
    public Action<LogLine>? OnLineWritten { get; set; }

    public void Write(LogLevel level, string text)
    {
        var line = new LogLine(level, text);
        if (lines.Count == MaxLines) lines.Dequeue();
        lines.Enqueue(line);
        OnLineWritten?.Invoke(line);
    }

    internal void WriteErrorOnce(SceneObject sceneObject, string text)
    {
        if (objectIdsWithLoggedError.Add(sceneObject.Id)) Write(LogLevel.Error, text);
    }
}

public static class Log
{
    public static void Info(string text) => World.Current.Log.Write(LogLevel.Info, text);
    public static void Warning(string text) => World.Current.Log.Write(LogLevel.Warning, text);
    public static void Error(string text) => World.Current.Log.Write(LogLevel.Error, text);
    public static void Error(Exception error) => Error(error.ToString());

    /// <summary>Logs only the first error of each object. For code that runs in every frame and would otherwise flood the log.</summary>
    public static void Error(SceneObject sceneObject, Exception error) => World.Current.Log.WriteErrorOnce(sceneObject, $"{sceneObject.Name}: {error}");
}
