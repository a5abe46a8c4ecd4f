using Press;

// Builds the assets of the game from the source files in the folder CONTENT. Assets whose source files haven't changed are kept.
// Usage: Press CONTENT OUT [--sounds SOUNDMAKER.DLL] [--packages FOLDER] [--stamp FILE]
//     --sounds    the program that creates the sounds
//     --packages  the folder with package.json, from which npm installs the fonts and the recorded instruments
//     --stamp     an empty file that is written if all packages are installed. The build then skips this program until something changes
// Can also build a program's icon for Windows (.ico) or macOS (.icns).
// Usage: Press DRAWING.svg ICON.ico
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
        SoundMakerProgramPath = options.GetValueOrDefault("--sounds"),
        Packages = options.TryGetValue("--packages", out var packages) ? new(packages) : null,
    };
    press.Build();
    var hasTypeface = Has(press.Packages?.FontFiles, "The font Vazirmatn is missing, because npm hasn't installed it. The game will use a system font.");
    var hasInstruments = Has(
        press.Packages?.InstrumentSoundFiles, "The recorded instruments are missing, because npm hasn't installed them. The game will use synthetic ones.");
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

// Returns whether the files exist. If they don't, a message is printed in the format of a build warning, because builds hide other output.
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
