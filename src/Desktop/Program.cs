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
        catch (Exception error) when (
            error is UsageException or StoreException or ScriptException or SettingsException or AssetMissingException or WindowException)
        {
            Console.Error.WriteLine(error.Message);
            if (error is StoreException && !words.Contains("--script")) Window.Excuse(error.Message);
            return 1;
        }
    }
}
