using Tarnvik.Engine;

namespace Tarnvik.Desktop;

internal static class Program
{
    private static int Main(string[] commandLine)
    {
        CLibrary.ConfigureMemoryAndLocale();
        ConsoleOutput.SetUpConsoleWriters();
        GameLog? log = null;
        try
        {
            var arguments = CommandLineArguments.Parse(commandLine);
            if (arguments.IsHelpRequested)
            {
                Console.WriteLine(CommandLineArguments.Help);
                return 0;
            }
            log = new GameLog(arguments.EffectiveSaveFolder);
            // An unhandled exception on another thread ends the program at once, so log it here.
            AppDomain.CurrentDomain.UnhandledException += (_, unhandled) => log.WriteWithoutHidingSecrets(new(LogLevel.Error, $"{unhandled.ExceptionObject}"));
            var exitCode = arguments.RunsWithoutWindow ? HeadlessRunner.PlayScript(arguments, log) : new AppWindow(arguments, log).Run();
            log.WriteWithoutHidingSecrets(new(LogLevel.Info, $"ended with exit code {exitCode}"));
            return exitCode;
        }
        catch (Exception error)
        {
            var isExpected = error is CommandLineException or StorageException or ScriptException or SettingsException or AssetMissingException
                or AppWindowException;
            Console.Error.WriteLine(isExpected ? error.Message : error);
            log?.Write(new(LogLevel.Error, error.ToString()));
            // Don't show a dialog if a player has typed a wrong option in a terminal, where the message is already visible. Don't show one during a script
            // either, as the script must not wait until somebody closes it.
            if (!commandLine.Contains("--script") && !(error is CommandLineException && !Console.IsErrorRedirected)) ErrorDialog.Show(error, log?.FilePath);
            return 1;
        }
    }
}
