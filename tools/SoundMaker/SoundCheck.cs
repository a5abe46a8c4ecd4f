/*
 * Checks finished sound files against the measurable limits in SoundQualityCriteria and against
 * faults found directly in the waveform. For each recipe, the file is read from the folder of its
 * group, measured and printed as one line with its faults below. The total decides the exit code:
 * 0 without faults, otherwise 1.
 */
namespace SoundMaker;

/// <summary>Measures the sound files of the game and reports faults that players would notice.</summary>
internal static class SoundCheck
{
    public static int PrintFaultsAndGetExitCode(SoundGroup[] groups, string folder)
    {
        var problemCount = 0;
        foreach (var group in groups)
        {
            // The query runs only when the loop below reads it. Files are then measured in
            // parallel, but AsOrdered keeps the order of the recipes, and printing and counting
            // stay in the loop, so problemCount needs no lock.
            var lines = group.AsParallel().AsOrdered().Select(recipe =>
            {
                var sound = new MeasuredSound(recipe, WaveFile.ReadChannels(Path.Combine(folder, group.Folder, recipe.Name + ".wav")));
                var measurements = SoundQualityCriteria.All.Where(measure => measure.AppliesTo(recipe)).Select(measure => (measure, measure.Calculate(sound)))
                    .ToArray();
                var measurementsText = string.Join("  ", measurements.Select(figure => $"{figure.measure.Name} {figure.Item2,5:0.0}"));
                // A value equal to a limit passes. Distinct reports a fault once even if both
                // channels of a stereo file have it.
                string[] problems =
                [
                    .. measurements.Where(figure => figure.Item2 < figure.measure.Min || figure.Item2 > figure.measure.Max)
                        .Select(figure => $"{figure.measure.Name} is not between {figure.measure.Min} and {figure.measure.Max}"),
                    .. FindProblems(recipe, sound.Channels).Distinct(),
                ];
                return (Text: $"{group.Folder + "/" + recipe.Name,-30}{sound.DurationSeconds,6:0.00} s  {measurementsText}", problems);
            });
            foreach (var (text, problems) in lines)
            {
                Console.WriteLine(text);
                foreach (var problem in problems)
                    Console.WriteLine($"    FAULT: {problem}");
                problemCount += problems.Length;
            }
        }
        Console.WriteLine(problemCount == 0 ? "No faults." : $"{problemCount} faults.");
        return problemCount == 0 ? 0 : 1;
    }

    private static IEnumerable<string> FindProblems(SoundRecipe recipe, Sound[] channels)
    {
        foreach (var samples in channels.Select(channel => channel.Samples))
        {
            var loudest = samples.Max(Math.Abs);
            if (Math.Abs(samples.Average()) > 0.001)
                yield return "not centred on zero";
            // The sound must exceed a hundredth of its peak within 5 ms. In a file of pure silence
            // nothing does, so FindIndex returns -1 and this test stays quiet.
            if (recipe.LoopSeconds == null && Array.FindIndex(samples, sample => Math.Abs(sample) > loudest / 100) > 0.005 * Sound.SampleRate)
                yield return "starts late";
            if (recipe.LoopSeconds == null && samples[^50..].Max(Math.Abs) > 0.001)
                yield return "does not end in silence";
            // The bend at the join is compared with the sharpest one shortly before it, since
            // bright sounds bend strongly everywhere. The range ends at -3, whose neighbours reach
            // only to -2, so the join isn't compared with itself.
            if (recipe.LoopSeconds != null && MeasureClickStrength(samples, 0) > 1.5 * Enumerable.Range(-2000, 1998).Max(i => MeasureClickStrength(samples, i)))
                yield return "clicks where the loop joins";
        }
    }

    /// <summary>Returns how sharply the waveform of a loop bends at a sample. A very sharp bend is audible as a click.</summary>
    private static float MeasureClickStrength(float[] samples, int sampleIndex)
    {
        // A straight line gives 0, while 0.1, 0.3, 0.1 gives 0.4.
        return Math.Abs(At(sampleIndex - 1) - 2 * At(sampleIndex) + At(sampleIndex + 1));

        // Wraps around the loop: place -1 is the last sample.
        float At(int place) => samples[(place + samples.Length) % samples.Length];
    }
}
