using System.Diagnostics;

namespace Press;

/// <summary>Prevents two builds from writing into the same folder at once. The second build waits for the first one, but fails after a timeout.</summary>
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
