using Tarnvik.Bench;
using Tarnvik.Desktop;

CLibrary.Prepare();
var game = new StartedGame(args[0]);
(string Name, Action Tell)[] parts =
[
    ("start", game.TellStart),
    ("frames", Frames.Tell),
    ("openings", Openings.Tell),
    ("unseen", Unseen.Tell),
    ("memory", game.TellScreens),
    ("hour", game.TellHour),
];
var wanted = args[1..];
if (wanted.Except(parts.Select(part => part.Name)).Any())
{
    Console.Error.WriteLine($"There are: {string.Join(", ", parts.Select(part => part.Name))}");
    return 1;
}
foreach (var (name, tell) in parts)
{
    if (wanted.Length == 0 || wanted.Contains(name)) tell();
}
return 0;
