using Tarnvik.Engine;

namespace Tarnvik.Desktop;

/// <summary>Plays a script without a window; pictures are drawn in memory when the script asks for one.</summary>
internal static class Headless
{
    public static int Run(Arguments arguments)
    {
        using var session = Session.Begin(arguments, AssetMode.Pictures1x);
        var world = session.World;
        world.Web.Immediate = true;
        using (world.Enter())
        {
            if (arguments.Size is { } size) Screen.Current.Pixels = size;
        }
        while (!session.Script!.Ended) world.Step();
        world.Quit();
        return session.ExitCode();
    }
}
