/*
 * Collects the sounds from a child process by way of a temporary folder: Build starts the process,
 * waits for it, stores each wave file under sound/ and describes it from its header. A bad exit
 * code or header throws, and the folder is removed in either case.
 */
using System.Diagnostics;
using System.Globalization;

namespace Press;

/// <summary>
/// Runs the program SoundMaker to create the game's sounds. Build returns a line for each sound, which the caller adds to index.txt (the list of assets).
/// </summary>
internal static class SoundMakerRunner
{
    public static string[] Build(string soundMakerProgramPath, ContentBuilder contentBuilder)
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-sounds-");
        try
        {
            RunSoundMaker(soundMakerProgramPath, folder.FullName);
            // Ordinal sorting keeps the order of the returned lines independent of how the file
            // system lists the files.
            return [.. folder.GetFiles("*.wav", SearchOption.AllDirectories).OrderBy(file => file.FullName, StringComparer.Ordinal).Select(file =>
            {
                var name = "sound/" + Path.GetRelativePath(folder.FullName, file.FullName).Replace('\\', '/');
                var bytes = File.ReadAllBytes(file.FullName);
                contentBuilder.WriteIfChanged(name, bytes);
                return $"sound\t{Path.GetFileNameWithoutExtension(name)}\t{name}\t{DescribeWaveFile(bytes, file.Name)}";
            })];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static void RunSoundMaker(string soundMakerProgramPath, string folder)
    {
        // The program is passed as the first argument to the executable that runs this process, so
        // that executable must be able to start it, as dotnet does with a DLL.
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [soundMakerProgramPath, folder]) { RedirectStandardError = true })!;
        var errors = process.StandardError.ReadToEnd();
        process.WaitForExit();
        if (process.ExitCode != 0) throw new ContentException("SoundMaker", errors.Trim());
    }

    private static string DescribeWaveFile(byte[] bytes, string file)
    {
        const int HeaderLength = 44;
        // The length is tested first, so the reads at fixed offsets stay inside the array.
        if (bytes.Length < HeaderLength || !bytes.AsSpan(36, 4).SequenceEqual("data"u8) || BitConverter.ToInt16(bytes, 34) != 16)
        {
            throw new ContentException(file, "this isn't a 16-bit wave file with a simple header");
        }

        var channels = BitConverter.ToInt16(bytes, 22);
        var rate = BitConverter.ToInt32(bytes, 24);
        // The factor 2.0 is the bytes per sample and also avoids integer division: 22094 bytes in
        // mono at 44100 Hz give 22050 / 88200 = 0.2500 seconds.
        var seconds = (bytes.Length - HeaderLength) / (2.0 * channels * rate);
        return string.Create(CultureInfo.InvariantCulture, $"{seconds:F4}\t{channels}\t{rate}");
    }
}
