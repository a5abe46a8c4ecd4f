/*
 * Checks the source code of the game for two rules: modules use only what their layer and group
 * allow, and a save key is written out in one file only. The code is read as text from the source
 * folder, while the type names come by reflection from the built game assembly, so both must
 * belong to the same state of the code. FindForbiddenModuleUses strips comments and texts, then
 * compares the remaining words with the types of each forbidden module. The theory runs the same
 * search on short samples.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Tarnvik.Game.Tests;

/// <summary>Checks that each module (a folder of the game's source code) uses only modules on lower layers or in its own group.</summary>
public sealed partial class ModuleDependencyTests
{
    private const string RootNamespace = "Tarnvik";

    private sealed record Module(string Folder, string Namespace, int Layer, string Group)
    {
        /// <summary>
        /// Modules on the same layer are closed to each other unless they share a group: board may
        /// use pieces, both in play, but not net, which is in road.
        /// </summary>
        public bool CanUse(Module other) => other.Layer < Layer || other.Group == Group;

        /// <summary>
        /// The module's own namespace, followed by its sub-namespaces. The root namespace is returned alone, because its sub-namespaces are the other modules.
        /// </summary>
        public IEnumerable<string> NamespaceAndSubnamespaces => typeNamesByNamespace.Select(static namespaceName => namespaceName.Key)
            .Where(namespaceName => Namespace != RootNamespace && namespaceName.StartsWith($"{Namespace}.", StringComparison.Ordinal))
            .Prepend(Namespace);
    }

    /// <summary>
    /// A file whose folder is missing here is reported as belonging to no module, so a new folder
    /// needs an entry.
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
    /// Nested types are left out, since code reaches them through their outer type. Reflection adds
    /// the number of type parameters to a generic name; the split drops it, as source code does not
    /// write it.
    /// </summary>
    private static readonly ILookup<string, string> typeNamesByNamespace = typeof(GameLauncher).Assembly.GetTypes()
        .Where(static type => !type.IsNested)
        .ToLookup(static type => type.Namespace ?? "", static type => type.Name.Split('`')[0]);

    [Fact]
    public void Modules_use_only_modules_of_lower_layers_or_their_own_group()
    {
        var violations = ReadGameSources()
            .SelectMany(static source => FindForbiddenModuleUses(source.File, source.Text).Select(violation => $"{source.File}: {violation}")).ToList();
        Assert.True(violations.Count == 0,
            $"A module must not use a higher one. It can declare an event or an interface instead:\n{string.Join('\n', violations)}");
    }

    [Fact]
    public void Each_save_data_key_is_defined_in_only_one_source_file()
    {
        // Distinct comes first, so a key used many times in one file counts once; only a second
        // file makes it a violation.
        var repeatedKeys = ReadGameSources()
            .SelectMany(static source => SaveDataKeyPattern().Matches(source.Text).Select(match => (Key: match.Groups["key"].Value, source.File)))
            .Distinct()
            .GroupBy(static candidate => candidate.Key, static candidate => candidate.File)
            .Where(static files => files.Count() > 1)
            .Select(static files => $"{files.Key}: {string.Join(", ", files)}")
            .ToList();
        Assert.True(repeatedKeys.Count == 0,
            $"These keys are repeated. Use the constant or property of the module that owns the key:\n{string.Join('\n', repeatedKeys)}");
    }

    /// <summary>
    /// The samples name real types of the game, because the search takes its names from the
    /// assembly. An empty expected text means no violation: in the last sample the forbidden names
    /// stand only in a comment and a text, and net lies below level_ui.
    /// </summary>
    [Theory]
    [InlineData("board/A.cs", "using Tarnvik.LevelUi; namespace Tarnvik.Board; class A { InitScript a; }", "InitScript (level_ui)")]
    [InlineData("board/A.cs", "namespace Tarnvik.Board; class A { Tarnvik.Net.group_mgr a; }", "group_mgr (net)")]
    [InlineData("net/A.cs", "namespace Tarnvik.Net; class A { string a = $\"{Board.LevelManager.Score}\"; }", "LevelManager (board)")]
    [InlineData("common/A.cs", "namespace Tarnvik.Common; class A { int a = LevelScene.Index; }", "LevelScene (scenes)")]
    [InlineData("football/A.cs", "using Tarnvik.Social; namespace Tarnvik.Football;", "using Tarnvik.Social (social)")]
    [InlineData("board/A.cs", "using N = Tarnvik.Net; namespace Tarnvik.Board;", "using Tarnvik.Net (net)")]
    [InlineData("social/A.cs", "namespace Tarnvik.Net;", "is outside the namespace of its module, Tarnvik.Social")]
    [InlineData("GlobalUsings.cs", "global using Tarnvik.Board;", "makes board global")]
    [InlineData("level_ui/A.cs", "using Tarnvik.Net; namespace Tarnvik.LevelUi; // LevelScene\nclass A { string a = \"MainScene\"; }", "")]
    public void Forbidden_module_uses_are_found_however_they_are_written(string file, string code, string expectedViolation) =>
        Assert.Equal(expectedViolation, string.Join(", ", FindForbiddenModuleUses(file, code)));

    /// <summary>
    /// The path of this source file is filled in when the tests are built. The first .. removes the
    /// file name, the next two lead out of Game.Tests and tests.
    /// </summary>
    private static string GetGameSourceFolder([CallerFilePath] string testFilePath = "") => Path.GetFullPath(Path.Combine(testFilePath, "../../../src/Game"));

    /// <summary>
    /// Paths are relative and use forward slashes on every system, because the module search
    /// compares them with folder names. The ordinal order keeps reports the same between runs.
    /// </summary>
    internal static IEnumerable<(string File, string Text)> ReadGameSources()
    {
        var gameFolder = GetGameSourceFolder();
        return Directory.EnumerateFiles(gameFolder, "*.cs", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(gameFolder, file).Replace('\\', '/'))
            .Where(static file => file.Split('/')[0] is not ("obj" or "bin"))
            .Order(StringComparer.Ordinal)
            .Select(file => (file, File.ReadAllText(Path.Combine(gameFolder, file))));
    }

    private static IEnumerable<string> FindForbiddenModuleUses(string filePath, string sourceText)
    {
        // Remove comments and strings, but keep the code in the braces of interpolated strings.
        var code = TextOrCommentPattern().Replace(sourceText, static match =>
            match.Value.StartsWith('$')
                ? string.Join(' ', InterpolatedCodePattern().Matches(match.Value).Select(static interpolation => interpolation.Value))
                : " ");
        // A global using would open a module to lower ones too, so only layer 0 may have one. This
        // comes before the return for files outside the folders, so it holds for them as well.
        foreach (var module in modules.Where(
            module => module.Layer > 0 && module.NamespaceAndSubnamespaces.Any(namespaceName => code.Contains($"global using {namespaceName};"))))
            yield return $"makes {module.Folder} global";

        // The few files outside all module folders, such as the one that starts the game, may use every module.
        if (!filePath.Contains('/')) yield break;
        if (Array.Find(modules, module => filePath.StartsWith($"{module.Folder}/", StringComparison.Ordinal)) is not { } ownModule)
        {
            yield return "belongs to no module";
            yield break;
        }
        // Looks for the namespace line that ends with a semicolon; a namespace with braces is
        // reported.
        if (!ownModule.NamespaceAndSubnamespaces.Any(namespaceName => code.Contains($"namespace {namespaceName};")))
            yield return $"is outside the namespace of its module, {ownModule.Namespace}";
        // Names that the file declares or its own module has are no sign of another module, even
        // when that module has a type of the same name.
        var ownTypeNames = DeclarationPattern().Matches(code).Select(static match => match.Groups["name"].Value)
            .Concat(ownModule.NamespaceAndSubnamespaces.SelectMany(static namespaceName => typeNamesByNamespace[namespaceName]))
            .ToHashSet();
        var usedNames = IdentifierPattern().Matches(code).Select(static match => (match.Groups["before"].Value, match.Groups["name"].Value)).ToHashSet();
        foreach (var module in modules.Where(module => !ownModule.CanUse(module)))
        {
            foreach (var name in module.NamespaceAndSubnamespaces.SelectMany(FindUsedNames)) yield return $"{name} ({module.Folder})";
        }

        // Returns the names of the types from this namespace that the code uses, with or without a qualifier ("Board.LevelManager" or "LevelManager").
        List<string> FindUsedNames(string namespaceName)
        {
            // Also finds an import under an alias, such as N = Tarnvik.Net.
            var isImported = Regex.IsMatch(code, $@"using (\w+ = )?{namespaceName};");
            // The root namespace contains all others, so its types can be used without a using line.
            var isVisibleWithoutQualifier = isImported || namespaceName == RootNamespace;
            // Only the last part is compared, so Net.group_mgr and Tarnvik.Net.group_mgr both
            // match.
            var qualifier = namespaceName.Split('.')[^1];
            var names = typeNamesByNamespace[namespaceName]
                .Where(name => usedNames.Contains((qualifier, name))
                    || isVisibleWithoutQualifier && usedNames.Contains(("", name)) && !ownTypeNames.Contains(name))
                .ToList();
            // A forbidden import is a violation in itself, so it is reported when none of the type
            // names was found.
            return names.Count == 0 && isImported ? [$"using {namespaceName}"] : names;
        }
    }

    /// <summary>
    /// Triple quotes are tried before single ones, or they would be read as an empty text and the
    /// start of another. The last quote is in brackets, since a raw text cannot have one right
    /// before its closing quotes.
    /// </summary>
    [GeneratedRegex("""//.*|/\*[\s\S]*?\*/|\$*"{3}[\s\S]*?"{3}|'(\\.|[^'\\\n])'|\$?"(\\.|[^"\\\n])*["]""")]
    private static partial Regex TextOrCommentPattern();

    /// <summary>Finds the names of types and members declared in a source file. The test must not mistake these names for types of another module.</summary>
    [GeneratedRegex(@"\b(class|record|struct|enum) (?<name>\w+)|\b(public|internal|private) (\S+ )+?(?<name>\w+)(?=\(| =| \{ get|;)")]
    private static partial Regex DeclarationPattern();

    /// <summary>Finds the keys of stored values: texts that are passed to the storage, or constants whose names end with "Key".</summary>
    [GeneratedRegex("""([Ss]tor(e|age)\.\w+\(|Key = )"(?<key>[^"]+)["]""")]
    private static partial Regex SaveDataKeyPattern();

    /// <summary>
    /// The closing brace is optional, because the text pattern stops at an inner quote: from
    /// $"{map["a"]}" it first takes $"{map[", and map must still be found.
    /// </summary>
    [GeneratedRegex(@"\{[^{}]*\}?")]
    private static partial Regex InterpolatedCodePattern();

    /// <summary>
    /// Board.LevelManager.Score gives Board without a qualifier, LevelManager after Board, and
    /// Score after LevelManager. In x().Name the bracket becomes the qualifier, so Name does not
    /// count as standing alone.
    /// </summary>
    [GeneratedRegex(@"((?<=(?<before>\b\w+|\W)\.)|\b)(?<name>\w+)")]
    private static partial Regex IdentifierPattern();
}
