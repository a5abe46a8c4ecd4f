/*
 * Reads the game's sources as plain text and fails when a folder uses a type it may not know, or
 * when a stored key is spelt out in more than one file. The table of modules gives each folder its
 * namespace, layer and group, and reflection on the game's assembly gives the type names of each
 * namespace. FindForbiddenUses first strips texts and comments, then looks for those names among
 * the words that are left. A theory feeds the same method small snippets, so its rows depend on
 * types that really exist in the assembly.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>A room of the game may use what lies below it, and never what lies above.</summary>
public sealed partial class StoreyTests
{
    private const string RootNamespace = "Tarnvik";

    /// <param name="Group">On one storey, only rooms of the same wing know each other.</param>
    private sealed record Module(string Folder, string Namespace, int Layer, string Group)
    {
        /// <summary>
        /// Group matters only between rooms of the same layer, as long as no group spans two
        /// layers. Board (1, play) may use pieces (1, play) and common (0), but not net (1, road).
        /// A room may use itself because its group equals its own.
        /// </summary>
        public bool MayUse(Module other) => other.Layer < Layer || other.Group == Group;

        /// <summary>A feature may have a namespace of its own inside that of its room.</summary>
        public IEnumerable<string> Namespaces => typeNamesByNamespace.Select(static space => space.Key)
            .Where(space => Namespace != RootNamespace && space.StartsWith($"{Namespace}.", StringComparison.Ordinal))
            .Prepend(Namespace);
    }

    /// <summary>
    /// A new top folder of the game needs an entry here, or its files are reported as lying in no
    /// room. Module.Namespaces reads the type lookup only when a test asks for it, so the order of
    /// these two static fields does no harm.
    /// </summary>
    private static readonly Module[] modules =
    [
        new("scenes", RootNamespace, 4, "scenes"),
        new("social", "Tarnvik.Social", 3, "social"),
        new("account", "Tarnvik.Account", 3, "account"),
        new("minigames", "Tarnvik.Minigames", 3, "minigames"),
        new("football", "Tarnvik.Football", 3, "football"),
        new("level_ui", "Tarnvik.LevelUi", 2, "frame"),
        new("main_scene", "Tarnvik.MainPage", 2, "frame"),
        new("progression", "Tarnvik.Progression", 2, "frame"),
        new("board", "Tarnvik.Board", 1, "play"),
        new("pieces", "Tarnvik.Pieces", 1, "play"),
        new("mechanics", "Tarnvik.Mechanics", 1, "play"),
        new("feedback", "Tarnvik.Feedback", 1, "play"),
        new("net", "Tarnvik.Net", 1, "road"),
        new("common", "Tarnvik.Common", 0, "common"),
    ];

    /// <summary>
    /// Nested types are left out, since code reaches them through their outer type. A generic type
    /// loses its arity mark, so that List`1 would become List, as it is written in source. A lookup
    /// gives an empty sequence for an unknown key, so a namespace without types needs no special
    /// case.
    /// </summary>
    private static readonly ILookup<string, string> typeNamesByNamespace = typeof(TarnvikGame).Assembly.GetTypes()
        .Where(static type => !type.IsNested)
        .ToLookup(static type => type.Namespace ?? "", static type => type.Name.Split('`')[0]);

    [Fact]
    public void Every_arrow_points_down()
    {
        // Faults of all files are gathered before the assertion, so one run shows the whole list.
        var faults = ReadGameSources().SelectMany(static source => FindForbiddenUses(source.File, source.Text).Select(fault => $"{source.File}: {fault}")).ToList();
        Assert.True(faults.Count == 0, $"What lies below speaks upward through an event or an interface of its own:\n{string.Join('\n', faults)}");
    }

    [Fact]
    public void Each_stored_key_is_spelt_in_one_file()
    {
        // Distinct drops repeats within a file, so the count that follows is one of different
        // files. The raw text is searched, which means that a key in a commented-out call counts
        // too.
        var faults = ReadGameSources()
            .SelectMany(static source => StoredKeyPattern().Matches(source.Text).Select(found => (Key: found.Groups["key"].Value, source.File)))
            .Distinct()
            .GroupBy(static one => one.Key, static one => one.File)
            .Where(static files => files.Count() > 1)
            .Select(static files => $"{files.Key}: {string.Join(", ", files)}")
            .ToList();
        Assert.True(faults.Count == 0, $"The owner of a key has a constant or a property for the others:\n{string.Join('\n', faults)}");
    }

    /// <summary>
    /// Each row holds a path, its code and the exact fault. Several faults would be joined with
    /// commas, so a row also proves that there is no second one. The last row expects none: its
    /// type names stand only in a comment and a text, and level_ui may use net, which lies below.
    /// </summary>
    [Theory]
    [InlineData("board/A.cs", "using Tarnvik.LevelUi; namespace Tarnvik.Board; class A { InitScript a; }", "InitScript (level_ui)")]
    [InlineData("board/A.cs", "namespace Tarnvik.Board; class A { Tarnvik.Net.group_mgr a; }", "group_mgr (net)")]
    [InlineData("net/A.cs", "namespace Tarnvik.Net; class A { string a = $\"{Board.LevelManager.Score}\"; }", "LevelManager (board)")]
    [InlineData("common/A.cs", "namespace Tarnvik.Common; class A { int a = LevelScene.Index; }", "LevelScene (scenes)")]
    [InlineData("football/A.cs", "using Tarnvik.Social; namespace Tarnvik.Football;", "using Tarnvik.Social (social)")]
    [InlineData("board/A.cs", "using N = Tarnvik.Net; namespace Tarnvik.Board;", "using Tarnvik.Net (net)")]
    [InlineData("social/A.cs", "namespace Tarnvik.Net;", "lies outside the namespace of its room, Tarnvik.Social")]
    [InlineData("GlobalUsings.cs", "global using Tarnvik.Board;", "makes board global")]
    [InlineData("level_ui/A.cs", "using Tarnvik.Net; namespace Tarnvik.LevelUi; // LevelScene\nclass A { string a = \"MainScene\"; }", "")]
    public void No_way_of_naming_a_room_slips_past(string file, string code, string fault) =>
        Assert.Equal(fault, string.Join(", ", FindForbiddenUses(file, code)));

    /// <summary>
    /// The compiler fills in the path of this source file, so the result doesn't depend on the
    /// working directory. The first ".." removes the file name itself, the next two leave
    /// Game.Tests and tests.
    /// </summary>
    private static string GameFolder([CallerFilePath] string here = "") => Path.GetFullPath(Path.Combine(here, "../../../src/Game"));

    /// <summary>All code of the game.</summary>
    internal static IEnumerable<(string File, string Text)> ReadGameSources()
    {
        var game = GameFolder();
        // Forward slashes make the folder checks work on Windows too, and ordinal order keeps the
        // report the same on each machine.
        return Directory.EnumerateFiles(game, "*.cs", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(game, file).Replace('\\', '/'))
            .Where(static file => file.Split('/')[0] is not ("obj" or "bin"))
            .Order(StringComparer.Ordinal)
            .Select(file => (file, File.ReadAllText(Path.Combine(game, file))));
    }

    private static IEnumerable<string> FindForbiddenUses(string file, string text)
    {
        // What stands in the braces of an interpolated text is code.
        var code = TextOrCommentPattern().Replace(text, static found =>
            found.Value.StartsWith('$') ? string.Join(' ', InterpolationPattern().Matches(found.Value).Select(static hole => hole.Value)) : " ");
        // This check comes before the exit for files without a folder, because a file such as
        // GlobalUsings.cs is one of them. Only layer 0 may be made global, as it is open to all
        // rooms.
        foreach (var room in modules.Where(room => room.Layer > 0 && room.Namespaces.Any(space => code.Contains($"global using {space};"))))
            yield return $"makes {room.Folder} global";

        // The few files beside the rooms are the way into the game.
        if (!file.Contains('/')) yield break;
        // The slash after the folder keeps a room from claiming another folder whose name merely
        // starts the same.
        if (Array.Find(modules, room => file.StartsWith($"{room.Folder}/", StringComparison.Ordinal)) is not { } home)
        {
            yield return "lies in no room";
            yield break;
        }
        if (!home.Namespaces.Any(space => code.Contains($"namespace {space};")))
            yield return $"lies outside the namespace of its room, {home.Namespace}";
        // A bare name that the file declares, or that its own room has, means that nearer type. It
        // is therefore no fault, unless the code puts the other room's name before it.
        var own = DeclarationPattern().Matches(code).Select(static found => found.Groups["name"].Value)
            .Concat(home.Namespaces.SelectMany(static space => typeNamesByNamespace[space]))
            .ToHashSet();
        // Each word is kept with what stands before its dot: Tarnvik.Net.group_mgr gives ("",
        // Tarnvik), (Tarnvik, Net) and (Net, group_mgr).
        var words = NamePattern().Matches(code).Select(static found => (found.Groups["before"].Value, found.Groups["name"].Value)).ToHashSet();
        foreach (var room in modules.Where(room => !home.MayUse(room)))
        {
            foreach (var name in room.Namespaces.SelectMany(Named)) yield return $"{name} ({room.Folder})";
        }

        // The types of a namespace that the code names, with or without that namespace.
        List<string> Named(string space)
        {
            var imported = Regex.IsMatch(code, $@"using (\w+ = )?{space};");
            // The namespace of the scenes holds all others, so its types are seen everywhere without a using line.
            var seenBare = imported || space == RootNamespace;
            // The last part is enough to recognise a qualified name: Board.LevelManager is found
            // as well as Tarnvik.Board.LevelManager.
            var qualifier = space.Split('.')[^1];
            var names = typeNamesByNamespace[space]
                .Where(name => words.Contains((qualifier, name)) || seenBare && words.Contains(("", name)) && !own.Contains(name))
                .ToList();
            // A forbidden using line is a fault even when none of its types are used; otherwise
            // the names found say more than the line.
            return names.Count == 0 && imported ? [$"using {space}"] : names;
        }
    }

    /// <summary>
    /// Raw texts are tried before plain ones, or their first two quotes would pass for an empty
    /// text. Character literals are matched so that a quote inside one doesn't open a text. The
    /// last quote stands in brackets because a raw literal can't end with a quote of its own.
    /// </summary>
    [GeneratedRegex("""//.*|/\*[\s\S]*?\*/|\$*"{3}[\s\S]*?"{3}|'(\\.|[^'\\\n])'|\$?"(\\.|[^"\\\n])*["]""")]
    private static partial Regex TextOrCommentPattern();

    /// <summary>Nested types and members may bear the name of a type above.</summary>
    [GeneratedRegex(@"\b(class|record|struct|enum) (?<name>\w+)|\b(public|internal|private) (\S+ )+?(?<name>\w+)(?=\(| =| \{ get|;)")]
    private static partial Regex DeclarationPattern();

    /// <summary>Handed to the store, or kept in a constant for it.</summary>
    [GeneratedRegex("""([Ss]tore\.\w+\(|Key = )"(?<key>[^"]+)["]""")]
    private static partial Regex StoredKeyPattern();

    /// <summary>
    /// The closing brace is optional because a quote inside the braces ends the text early:
    /// $"{f("a")}" is first matched as $"{f(", and the piece {f( must still be read as code.
    /// </summary>
    [GeneratedRegex(@"\{[^{}]*\}?")]
    private static partial Regex InterpolationPattern();

    /// <summary>
    /// After a closing bracket or a space, the character before the dot is captured, so a member
    /// called on a result doesn't look like a bare name.
    /// </summary>
    [GeneratedRegex(@"((?<=(?<before>\b\w+|\W)\.)|\b)(?<name>\w+)")]
    private static partial Regex NamePattern();
}
