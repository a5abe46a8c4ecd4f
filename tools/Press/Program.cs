using Press;

// Press CONTENT OUT [--sounds SOUNDMAKER.DLL] [--packages FOLDER] [--stamp FILE]
// Turns the folder CONTENT into what the game loads. Only what changed is made again.
// Press DRAWING.svg ICON.ico makes the icon of a program for Windows, ICON.icns that for macOS.
// The packages are those of npm, which brings the typeface and the recorded instruments. The stamp is written when nothing is left to be wished for.
try
{
    var (folders, options) = Arguments(args);
    if (folders is not [var content, var output])
    {
        Console.Error.WriteLine("Usage: Press CONTENT OUT [--sounds SOUNDMAKER.DLL] [--packages FOLDER] [--stamp FILE]");
        return 2;
    }

    if (Path.GetExtension(content) == ".svg")
    {
        IconBuilder.Build(content, output);
        return 0;
    }

    var press = new ContentBuilder(content, output)
    {
        SoundMakerPath = options.GetValueOrDefault("--sounds"),
        Packages = options.TryGetValue("--packages", out var packages) ? new(packages) : null,
    };
    press.Build();
    var hasTypeface = Has(press.Packages?.FontFiles, "The typeface Vazirmatn is missing, which npm would bring: the game will use a font of the system.");
    var hasInstruments = Has(press.Packages?.InstrumentFiles, "The recorded instruments are missing, which npm would bring: the game will use made-up ones.");
    if (!options.TryGetValue("--stamp", out var stamp)) return 0;
    if (hasTypeface && hasInstruments) File.WriteAllText(stamp, "");
    else File.Delete(stamp);
    return 0;
}
catch (ContentException error)
{
    Console.Error.WriteLine($"{error.File}: error : {error.Message}");
    return 1;
}

// What is missing is told in the form of a warning, as a quiet build shows nothing else.
static bool Has(string[]? files, string otherwise)
{
    if (files is { Length: > 0 }) return true;
    Console.WriteLine($"npm : warning MISSING: {otherwise}");
    return false;
}

static (List<string> Folders, Dictionary<string, string> Options) Arguments(string[] args)
{
    List<string> folders = [];
    Dictionary<string, string> options = [];
    for (var i = 0; i < args.Length; i++)
    {
        if (args[i].StartsWith("--", StringComparison.Ordinal) && i + 1 < args.Length)
        {
            options[args[i]] = args[++i];
        }
        else
        {
            folders.Add(args[i]);
        }
    }

    return (folders, options);
}
