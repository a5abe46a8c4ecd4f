using Tarnvik.Engine;

namespace Tarnvik.Desktop;

internal static class Program
{
    private static int Main(string[] words)
    {
        CLibrary.Prepare();
        ConsoleOutput.Open();
        GameLog? log = null;
        try
        {
            var arguments = Arguments.Parse(words);
            if (arguments.WantsHelp)
            {
                Console.WriteLine(Arguments.Help);
                return 0;
            }
            log = new GameLog(arguments.SaveFolder);
            // An unhandled exception on another thread ends the program at once, so log it here.
            AppDomain.CurrentDomain.UnhandledException += (_, lost) => log.WriteUnfiltered(new(LogLevel.Error, $"{lost.ExceptionObject}"));
            var code = arguments.Headless ? HeadlessRunner.Run(arguments, log) : new AppWindow(arguments, log).Run();
            log.WriteUnfiltered(new(LogLevel.Info, $"ended with {code}"));
            return code;
        }
        catch (Exception error)
        {
            var isExpected = error is UsageException or StoreException or ScriptException or SettingsException or AssetMissingException or WindowException;
            Console.Error.WriteLine(isExpected ? error.Message : error);
            log?.Write(new(LogLevel.Error, error.ToString()));
            // A player who typed a wrong option in a terminal reads the message there, without a dialog.
            if (!words.Contains("--script") && !(error is UsageException && !Console.IsErrorRedirected)) ErrorDialog.Show(error, log?.FilePath);
            return 1;
        }
    }
}
