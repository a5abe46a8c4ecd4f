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
            // One of another thread ends the program at once.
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
            // Who typed a wrong option reads the answer where it was typed.
            if (!words.Contains("--script") && !(error is UsageException && !Console.IsErrorRedirected)) ErrorDialog.Show(error, log?.FilePath);
            return 1;
        }
    }
}
