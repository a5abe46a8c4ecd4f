using Tarnvik.Engine;

namespace Tarnvik.Desktop;

internal static class Program
{
    private static int Main(string[] words)
    {
        CLibrary.Prepare();
        Terminal.Open();
        try
        {
            var arguments = Arguments.Read(words);
            if (arguments.WantsHelp)
            {
                Console.WriteLine(Arguments.Help);
                return 0;
            }
            return arguments.Headless ? Headless.Run(arguments) : new Window(arguments).Run();
        }
        catch (Exception error)
        {
            var isExpected = error is UsageException or StoreException or ScriptException or SettingsException or AssetMissingException or WindowException;
            Console.Error.WriteLine(isExpected ? error.Message : error);
            // Who typed a wrong option reads the answer where it was typed.
            if (!words.Contains("--script") && !(error is UsageException && !Console.IsErrorRedirected)) Excuse.Show(error);
            return 1;
        }
    }
}
