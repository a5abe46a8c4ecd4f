using System.Diagnostics;

namespace Press;

/// <summary>Lets one build at a time press into a folder; the next waits and then finds the work done.</summary>
internal sealed class FolderLock : IDisposable
{
    private static readonly TimeSpan timeout = TimeSpan.FromMinutes(5);

    private readonly FileStream lockFile;

    public FolderLock(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var stopwatch = Stopwatch.StartNew();
        while (true)
        {
            try
            {
                lockFile = new(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                return;
            }
            catch (IOException) when (stopwatch.Elapsed < timeout)
            {
                Thread.Sleep(50);
            }
        }
    }

    public void Dispose() => lockFile.Dispose();
}
