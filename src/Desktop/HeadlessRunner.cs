using Tarnvik.Engine;

namespace Tarnvik.Desktop;

/// <summary>Plays a script without an app window. Frames are drawn only for the screenshots that the script takes.</summary>
internal static class HeadlessRunner
{
    public static int Run(Arguments arguments, GameLog log)
    {
        if (arguments.RecordingFile is not { } file) return Run(arguments, log, null);
        try
        {
            using var recorder = new MixRecorder(File.Create(file)) { SoundStarted = PrintSound };
            return Run(arguments, log, recorder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new UsageException($"--record: {error.Message}");
        }
    }

    private static int Run(Arguments arguments, GameLog log, MixRecorder? recorder)
    {
        var pictures = Session.AssetModeFor(arguments.Size?.Y ?? 0);
        for (Script? script = null; ;)
        {
            using var session = Session.Begin(arguments, log, () => pictures, script);
            session.World.Sound.Device = recorder;
            Play(session, arguments, recorder);
            recorder?.StopAll();
            script = session.Script!;
            if (script.RestartAfter is not { } closed || arguments.DataFolder == null) return session.ExitCode();
            arguments = arguments.ForRestart(session.World.Clock.LocalNow + closed);
        }
    }

    private static void Play(Session session, Arguments arguments, MixRecorder? recorder)
    {
        var world = session.World;
        world.Web.WaitsForAnswers = true;
        using (world.Enter())
        {
            if (arguments.Size is { } size) Screen.Current.PixelSize = size;
        }
        while (!session.Script!.Ended)
        {
            world.Step();
            recorder?.Advance();
        }
        if (arguments.Strict && session.Script.Failure != null) world.Stage.SaveScreenshot("failed.png");
        world.Quit();
    }

    /// <summary>Also lists on the console when each sound starts.</summary>
    private static void PrintSound(double seconds, SoundClip clip, float volume) =>
        Console.WriteLine(FormattableString.Invariant($"{seconds:0.00}\t{clip}\t{volume:0.00}"));
}
