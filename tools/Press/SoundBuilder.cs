/*
 * Runs SoundMaker as a separate process that fills a temporary folder, then hands each wave file
 * to the ContentBuilder and returns one index line per sound. The folder is deleted even if a step
 * fails, and a failed run or an unexpected wave header ends the build with a ContentException.
 */
using System.Diagnostics;
using System.Globalization;

namespace Press;

/// <summary>Lets SoundMaker write its wave files and notes their lengths.</summary>
internal static class SoundBuilder
{
    public static string[] Build(string soundMaker, ContentBuilder press)
    {
        var folder = Directory.CreateTempSubdirectory("tarnvik-sounds-");
        try
        {
            RunSoundMaker(soundMaker, folder.FullName);
            // The array is filled before the return completes, so the files are read before the
            // folder is deleted.
            return [.. folder.GetFiles("*.wav", SearchOption.AllDirectories).OrderBy(file => file.FullName, StringComparer.Ordinal).Select(file =>
            {
                var name = "sound/" + Path.GetRelativePath(folder.FullName, file.FullName).Replace('\\', '/');
                var bytes = File.ReadAllBytes(file.FullName);
                press.WriteIfChanged(name, bytes);
                return $"sound\t{Path.GetFileNameWithoutExtension(name)}\t{name}\t{DescribeWaveFile(bytes, file.Name)}";
            })];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static void RunSoundMaker(string program, string folder)
    {
        using var maker = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [program, folder]) { RedirectStandardError = true })!;
        // Read to the end before waiting: a process that fills the pipe would otherwise block and
        // never exit.
        var errors = maker.StandardError.ReadToEnd();
        maker.WaitForExit();
        if (maker.ExitCode != 0) throw new ContentException("SoundMaker", errors.Trim());
    }

    private static string DescribeWaveFile(byte[] wave, string file)
    {
        const int HeaderLength = 44;
        if (wave.Length < HeaderLength || !wave.AsSpan(36, 4).SequenceEqual("data"u8) || BitConverter.ToInt16(wave, 34) != 16)
        {
            throw new ContentException(file, "a wave file of 16 bits with a plain header was expected");
        }

        var channels = BitConverter.ToInt16(wave, 22);
        var rate = BitConverter.ToInt32(wave, 24);
        // Each sample takes 2 bytes per channel: 88244 bytes in mono at 44100 Hz give 88200 /
        // 88200 = 1.0000 seconds.
        var seconds = (wave.Length - HeaderLength) / (2.0 * channels * rate);
        return string.Create(CultureInfo.InvariantCulture, $"{seconds:F4}\t{channels}\t{rate}");
    }
}
