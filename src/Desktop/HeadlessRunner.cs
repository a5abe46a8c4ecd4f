using Tarnvik.Engine;

namespace Tarnvik.Desktop;

/// <summary>Plays a script without an app window. Frames are drawn only for the screenshots that the script takes.</summary>
internal static class HeadlessRunner
{
    public static int PlayScript(CommandLineArguments arguments, GameLog log)
    {
        if (arguments.SoundRecordingFile is not { } file) return PlayScript(arguments, log, null);
        try
        {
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
        var assetMode = GameSession.ChooseAssetMode(arguments.WindowSize?.Y ?? 0);
        for (AutomationScript? script = null; ;)
        {
            using var gameSession = GameSession.StartGame(arguments, log, () => assetMode, script);
            gameSession.World.SoundPlayer.Device = recorder;
            Play(gameSession, arguments, recorder);
            recorder?.StopAllSounds();
            script = gameSession.Script!;
            if (script.SimulatedRestartDelay is not { } closedDuration || arguments.CustomSaveFolder == null) return gameSession.PrintErrorsAndGetExitCode();
            arguments = arguments.CreateForRestart(gameSession.World.Clock.LocalTime + closedDuration);
        }
    }

    private static void Play(GameSession gameSession, CommandLineArguments arguments, SoundFileRecorder? recorder)
    {
        var world = gameSession.World;
        world.WebRequests.WaitsForResponsesInEachFrame = true;
        using (world.Enter())
        {
            if (arguments.WindowSize is { } size) Screen.Current.SizeInPixels = size;
        }
        while (!gameSession.Script!.HasEnded)
        {
            world.RunFrame();
            recorder?.RecordFrameSound();
        }
        if (arguments.FailsOnLoggedErrors && gameSession.Script.FailureReason != null) world.WorldRenderer.SaveScreenshot("failed.png");
        world.NotifyQuitAndSave();
    }

    private static void PrintSoundStart(double startSeconds, SoundClip clip, float volume) =>
        Console.WriteLine(FormattableString.Invariant($"{startSeconds:0.00}\t{clip}\t{volume:0.00}"));
}
