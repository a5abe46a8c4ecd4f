using System.Diagnostics;

namespace Tarnvik.Desktop;

/// <summary>A stand-in for the game's server, running beside the game for as long as this lives.</summary>
internal sealed class StandInServer : IDisposable
{
    private const string Project = "tests/GameServer";

    /// <summary>That of the game, whose parts are built already.</summary>
#if DEBUG
    private const string Configuration = "Debug";
#else
    private const string Configuration = "Release";
#endif

    private readonly Process process;

    private StandInServer(Process process, string address)
    {
        this.process = process;
        Address = address;
    }

    public string Address { get; }

    /// <summary>Its first line says the address that it listens on.</summary>
    public static StandInServer Start()
    {
        var project = FindProject() ?? throw new UsageException("--server: there is no stand-in server here; give an address");
        var process = Process.Start(new ProcessStartInfo("dotnet")
        {
            ArgumentList = { "run", "-c", Configuration, "--project", project },
            RedirectStandardOutput = true,
        })!;
        if (process.StandardOutput.ReadLine() is { } address && Uri.IsWellFormedUriString(address, UriKind.Absolute))
        {
            Console.WriteLine(address);
            // Unread, its output would fill the pipe and stop it.
            _ = Task.Run(() => process.StandardOutput.BaseStream.CopyTo(Console.OpenStandardOutput()));
            return new StandInServer(process, address);
        }
        process.Kill(entireProcessTree: true);
        throw new UsageException("--server: the stand-in server did not start");
    }

    public void Dispose()
    {
        if (!process.HasExited) process.Kill(entireProcessTree: true);
        process.Dispose();
    }

    private static string? FindProject()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var project = Path.Combine(folder.FullName, Project);
            if (Directory.Exists(project)) return project;
        }
        return null;
    }
}
