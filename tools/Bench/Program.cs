/*
 * Runs the measurements named after the game's path on the command line, or the whole table when
 * none is named. They run in table order, and one unknown name ends the program with exit code 1
 * before anything is measured.
 */
using Tarnvik.Bench;
using Tarnvik.Desktop;

CLibrary.ConfigureMemoryAndLocale();
var game = new PublishedGameBenchmark(args[0]);
(string Name, Action Tell)[] parts =
[
    ("start", game.MeasureStartTime),
    ("frames", FrameBenchmark.Measure),
    ("openings", ScreenOpeningBenchmark.MeasureAndPrintOpeningTimes),
    ("unseen", HeadlessBenchmark.MeasureAndPrintSpeeds),
    ("memory", game.MeasureMemoryPerScreen),
    ("hour", game.MeasureLongGameMemory),
];
var wanted = args[1..];
if (wanted.Except(parts.Select(part => part.Name)).Any())
{
    Console.Error.WriteLine($"Possible measurements: {string.Join(", ", parts.Select(part => part.Name))}");
    return 1;
}
foreach (var (name, tell) in parts)
{
    if (wanted.Length == 0 || wanted.Contains(name)) tell();
}
return 0;
