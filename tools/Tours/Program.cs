using System.Collections.Concurrent;
using System.IO.Enumeration;
using Tarnvik.Tours;

// Runs the tours: scripts in tests/tours that play the game and take screenshots. Must be started in the root folder of the project, with these arguments:
//     [--quiet] [--with PROGRAM] [NAME...] [options for the game]
// With --quiet, only failures and the totals are printed, and the screenshots aren't combined on contact sheets.
// PROGRAM is the path of a game that ./pack has compiled. Without --with, the tours use the debug build.
const string pictures = "out/tours";

var quiet = args is ["--quiet", ..];
var words = quiet ? args[1..] : args;
string[] game = ["dotnet", Path.GetFullPath("src/Desktop/bin/Debug/net10.0/Tarnvik.dll")];
if (words is ["--with", var program, ..]) (game, words) = ([Path.GetFullPath(program)], words[2..]);
var names = words.TakeWhile(word => !word.StartsWith("--")).ToArray();
var options = words[names.Length..];

var all = ScreenshotTour.FindScriptFiles().Order(StringComparer.Ordinal).Select(file => new ScreenshotTour(file, game)).ToList();
if (names.FirstOrDefault(name => !all.Any(tour => Fits(name, tour))) is { } unknown)
{
    Console.Error.WriteLine($"There is no tour {unknown}. Possible tours: {string.Join(' ', all.Select(tour => tour.Name))}");
    return 1;
}
var tours = all.FindAll(tour => names.Length == 0 || names.Any(name => Fits(name, tour)));

var failed = 0;
// Tours are scripts that play the game. Start those that need a real app window first, because they run in real time and take longest.
var queue = Partitioner.Create(tours.OrderBy(tour => !tour.NeedsAppWindow), EnumerablePartitionerOptions.NoBuffering);
Parallel.ForEach(queue, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, tour =>
{
    var (passed, said, seconds) = tour.Play(Path.Combine(pictures, tour.Name), options);
    if (!passed) Interlocked.Increment(ref failed);
    if (!passed || !quiet) Console.WriteLine($"{(passed ? "ok" : "FAILED:")} tour {tour.Name}, {seconds:0.0} s\n{said}".TrimEnd());
});

if (!quiet)
{
    foreach (var sheet in ScreenshotSheets.DrawSheets(pictures, tours.Select(tour => tour.Name))) Console.WriteLine(sheet);
}
Console.WriteLine($"Tours: {tours.Count - failed} passed, {failed} failed");
return failed == 0 ? 0 : 1;

static bool Fits(string pattern, ScreenshotTour tour) => FileSystemName.MatchesSimpleExpression(pattern, tour.Name);
