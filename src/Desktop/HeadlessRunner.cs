/*
 * Plays a script to its end without waiting between frames, and returns the exit code. The public
 * PlayScript opens a sound recorder if --record is given; the private one starts the game, lets
 * Play run its frames, and starts it again if the script asks for a restart. The script object and
 * the recorder are carried over from run to run, while each run has its own RunningGame.
 */
using Tarnvik.Engine;

namespace Tarnvik.Desktop;

/// <summary>Plays a script without an app window. Frames are drawn only for screenshots.</summary>
internal static class HeadlessRunner
{
    public static int PlayScript(CommandLineArguments arguments, GameLog log)
    {
        if (arguments.SoundRecordingFile is not { } file) return PlayScript(arguments, log, null);
        try
        {
            // One recorder serves all restarts, so a single file holds the sounds of the whole
            // script. File.Create empties an existing file.
            using var recorder = new SoundFileRecorder(File.Create(file)) { OnSoundStarted = PrintSoundStart };
            return PlayScript(arguments, log, recorder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new CommandLineException($"--record: {error.Message}");
        }
    }

    private static int PlayScript(CommandLineArguments arguments, GameLog log, SoundFileRecorder? recorder)
    {
        var assetMode = RunningGame.ChooseImageResolution(arguments.WindowSize?.Y ?? 0);
        for (AutomationScript? script = null; ;)
        {
            // Disposed at the end of each pass, so the old game is closed before the next one
            // starts.
            using var runningGame = RunningGame.StartGame(arguments, log, () => assetMode, script);
            runningGame.World.SoundPlayer.Device = recorder;
            Play(runningGame, arguments, recorder);
            recorder?.StopAllSounds();
            script = runningGame.Script!;
            // A restart needs --data, because without it a script has no save folder from which to
            // continue.
            if (script.ClockAdvanceOnRestart is not { } closedDuration || arguments.CustomSaveFolder == null) return runningGame.PrintErrorsAndGetExitCode();
            // If the game ends at 09:00 and the script wants it closed for two hours, the next run
            // starts at 11:00.
            arguments = arguments.CreateForRestart(runningGame.World.Clock.LocalTime + closedDuration);
        }
    }

    private static void Play(RunningGame runningGame, CommandLineArguments arguments, SoundFileRecorder? recorder)
    {
        var world = runningGame.World;
        world.WebRequests.WaitsForResponsesInEachFrame = true;
        using (world.Enter())
        {
            if (arguments.WindowSize is { } size) Screen.Current.SizeInPixels = size;
        }
        while (!runningGame.Script!.HasEnded)
        {
            world.RunFrame();
            // Called once per frame, so the recording follows game time, however fast the frames
            // are computed.
            recorder?.RecordFrameSound();
        }
        if (arguments.FailsOnLoggedErrors && runningGame.Script.FailureReason != null) world.WorldRenderer.SaveScreenshot("failed.png");
        world.NotifyQuitAndSave();
    }

    private static void PrintSoundStart(double startSeconds, SoundClip clip, float volume) =>
        Console.WriteLine(FormattableString.Invariant($"{startSeconds:0.00}\t{clip}\t{volume:0.00}"));
}
