namespace SoundMaker.Blocks;

/// <summary>The room around a sound: eight echo lines that feed one another and grow duller on the way.</summary>
internal static class Reverb
{
    private static readonly int[] echoDelays = [887, 1061, 1277, 1451, 1693, 1907, 2153, 2371];
    private static readonly int[] diffusionDelays = [113, 241, 397];

    /// <summary>The sound with its room: <paramref name="wet"/> is the room's share, <paramref name="seconds"/> how long it answers.</summary>
    public static Sound WithReverb(this Sound dry, double wet, double seconds) => dry + EchoesOf(dry, seconds, 0) * wet;

    /// <summary>Only the room's answer. Another <paramref name="place"/> hears other echoes, as two ears do.</summary>
    public static Sound EchoesOf(Sound dry, double seconds, int place)
    {
        var answer = new float[dry.Samples.Length + Sound.SampleCount(seconds)];
        dry.Samples.CopyTo(answer, 0);
        foreach (var blur in diffusionDelays)
            DiffuseEcho(answer, new float[blur + place]);

        float[][] lines = [.. echoDelays.Select(length => new float[length + place])];
        double[] keeps = [.. lines.Select(line => Math.Pow(10, -3.0 * line.Length / (seconds * Sound.SampleRate)))];
        var echoes = new double[lines.Length];
        var places = new int[lines.Length];
        for (var i = 0; i < answer.Length; i++)
        {
            double sum = 0;
            for (var n = 0; n < lines.Length; n++)
                sum += echoes[n] += 0.6 * (keeps[n] * lines[n][places[n]] - echoes[n]);
            for (var n = 0; n < lines.Length; n++)
            {
                lines[n][places[n]] = (float)(answer[i] + echoes[n] - sum * 2 / lines.Length);
                places[n] = places[n] + 1 < lines[n].Length ? places[n] + 1 : 0;
            }
            answer[i] = (float)sum * 0.35f;
        }
        return new Sound(answer).HighPass(180);
    }

    /// <summary>An all-pass echo, which smears a stroke without colouring it.</summary>
    private static void DiffuseEcho(float[] samples, float[] line)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var late = line[i % line.Length];
            var fed = samples[i] + 0.6f * late;
            line[i % line.Length] = fed;
            samples[i] = late - 0.6f * fed;
        }
    }
}
