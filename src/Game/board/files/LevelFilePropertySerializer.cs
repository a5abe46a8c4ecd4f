/*
 * Turns properties of level objects into the short assignments of level files and back. CreateFor
 * uses reflection to build a list of TextProperty entries for one type, and both directions work
 * from that list: FormatNonDefaultProperties writes the values that differ from those of a default
 * object, and ParseAndSetProperty looks up one entry by its name in the file and sets it.
 * FormatValue and ParseValue are counterparts, so a change of notation in one needs the matching
 * change in the other. Unknown names and malformed values end in a FormatException, to which
 * LevelFileReader adds the level and line.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Reflection;
using System.Text.Json;
using Tarnvik.Mechanics;

namespace Tarnvik.Board;

/// <summary>
/// Writes properties of an object as "name=value", or only "name" if the value is true, and reads them back. Properties with their default value are left out.
/// </summary>
internal sealed class LevelFilePropertySerializer
{
    /// <summary>Maps the names of properties in the code to their names in level files. Properties with the same name in both aren't listed.</summary>
    private static readonly Dictionary<string, string> propertyNamesInFile = new()
    {
        [nameof(FieldData.noRegenLevel)] = "never-reshuffled",
        [nameof(FieldData.scrollLevel)] = "scrolls",
        [nameof(FieldData.bombTimer)] = "bomb-turns",
        [nameof(FieldData.switchSublevelNoMatch)] = "left-when-stuck",
        [nameof(SquareBlocks.direction)] = "flow",
        [nameof(SquareBlocks.enterSquare)] = "entry",
        [nameof(ItemForEditor.ItemType)] = "kind",
        [nameof(ItemForEditor.Color)] = "colour",
        [nameof(ItemForEditor.Item)] = "template",
        [nameof(ItemForEditor.EnableMarmaladeTargets)] = "aims",
        [nameof(ItemForEditor.TargetMarmaladePositions)] = "at",
        [nameof(SingleSpawn.SpawnId)] = "id",
        [nameof(SingleSpawn.SpawnersType)] = "drops",
        [nameof(SingleSpawn.SpawnPersentage)] = "chance",
        [nameof(SingleSpawn.SpawnersType_2)] = "or",
        [nameof(SingleSpawn.SpawnPersentage_2)] = "or-chance",
        [nameof(SingleSpawn.rotationType)] = "faces",
        [nameof(SingleSpawn.IngredentSpawner_01)] = "",
        [nameof(SingleSpawn.IngredentSpawner_02)] = "or-",
        [nameof(IngredientSpawner.Ingredient_01)] = "cherry",
        [nameof(IngredientSpawner.Ingredient_02)] = "pistachio",
        [nameof(IngredientSpawner.Ingredient_01_persentage)] = "cherry-chance",
        [nameof(IngredientSpawner.Ingredient_02_persentage)] = "pistachio-chance",
        [nameof(TargetObject.uiSprite)] = "icon",
        [nameof(TargetObject.NotFinishUntilMoveOut)] = "until-moves-out",
        [nameof(TargetObject.ShowTheScoreForStar)] = "as-score",
        [nameof(MechanicPlacement.hitsOverride)] = "hits",
        [nameof(MechanicPlacement.colorOverride)] = "colour",
        [nameof(MechanicPlacement.countsAsTarget)] = "goal",
        [nameof(MechanicPlacement.coverHitsOverride)] = "cover-hits",
        [nameof(MechanicPlacement.contentCountOverride)] = "contents",
        [nameof(MechanicPlacement.removeWhenEmpty)] = "leaves-when-empty",
        [nameof(MechanicPlacement.widthOverride)] = "width",
        [nameof(MechanicPlacement.heightOverride)] = "height",
        [nameof(MechanicPlacement.blindDirectionOverride)] = "opens",
        [nameof(MechanicPlacement.strictColors)] = "own-colours",
        [nameof(MechanicPlacement.coverLayer)] = "layer",
        [nameof(MechanicPlacement.relayOrder)] = "relay",
    };

    /// <summary>
    /// Used in both directions: FormatValue looks up the name of a vector, and ParseDirection
    /// searches for the vector of a name. A vector that isn't listed is written as two numbers
    /// instead.
    /// </summary>
    private static readonly Dictionary<Vector2, string> directionNames = new()
    {
        [Directions.Down] = "down", [Directions.Up] = "up", [Directions.Left] = "left", [Directions.Right] = "right",
    };

    private const BindingFlags PublicInstanceFlags = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>
    /// Name is the name in the file, including any prefix. Get and Set take the outer object even
    /// if the value belongs to an IngredientSpawner inside it, so callers needn't know about the
    /// nesting.
    /// </summary>
    private sealed record TextProperty(string Name, System.Type Type, Func<object, object?> Get, Action<object, object?> Set);

    /// <summary>
    /// Keeps the order in which reflection returned the properties, which is also the order in
    /// which they are written.
    /// </summary>
    private readonly TextProperty[] textProperties;

    private LevelFilePropertySerializer(IEnumerable<TextProperty> textProperties) => this.textProperties = [.. textProperties];

    /// <param name="excludedProperties">The names of properties that are written to the file in another way, or not at all.</param>
    public static LevelFilePropertySerializer CreateFor<[DynamicallyAccessedMembers(DynamicallyAccessedMemberTypes.PublicProperties)]
    T>(params string[] excludedProperties) =>
        new(GetTextProperties(typeof(T).GetProperties(PublicInstanceFlags), "", excludedProperties));

    /// <summary>
    /// Runs lazily, but the constructor copies the result into an array, so the reflection isn't
    /// repeated for each object that is read or written.
    /// </summary>
    private static IEnumerable<TextProperty> GetTextProperties(PropertyInfo[] properties, string prefix, string[] excludedProperties)
    {
        foreach (var property in properties)
        {
            // A property without a setter couldn't be read back, and an indexer has no single
            // value. Properties that are init-only do have a setter for reflection, so they are
            // kept.
            if (property.SetMethod == null || property.GetIndexParameters().Length > 0 || excludedProperties.Contains(property.Name)) continue;
            // The table is keyed by the bare property name, so properties with the same name in
            // different types share one name in the file.
            var name = prefix + propertyNamesInFile.GetValueOrDefault(property.Name, property.Name);
            if (property.PropertyType == typeof(IngredientSpawner))
            {
                // The properties of the nested object become properties of the owner, with the
                // owner's name as prefix: "or-" and "cherry-chance" give "or-cherry-chance", while
                // the empty prefix gives "cherry-chance". The exclusions of the outer type aren't
                // passed on.
                foreach (var nestedProperty in GetTextProperties(typeof(IngredientSpawner).GetProperties(PublicInstanceFlags), name, []))
                {
                    // Fetched from the owner at each access, because one entry serves many owners.
                    // The owner must already have its IngredientSpawner, since none is created
                    // here.
                    object GetNestedObject(object owner) => property.GetValue(owner)!;
                    yield return new TextProperty(
                        nestedProperty.Name, nestedProperty.Type, candidate => nestedProperty.Get(GetNestedObject(candidate)),
                        (candidate, value) => nestedProperty.Set(GetNestedObject(candidate), value));
                }
                // Without this, the spawner would also be listed as a property of its own, and
                // ParseValue has no notation for it.
                continue;
            }
            yield return new TextProperty(name, property.PropertyType, property.GetValue, property.SetValue);
        }
    }

    /// <summary>
    /// Each property gets a leading space, so the result can be appended directly to other words of
    /// a line, and it is empty if nothing differs. A property that is left out isn't touched on
    /// reading, so the reader must start from an object with the same defaults.
    /// </summary>
    public string FormatNonDefaultProperties(object record, object defaults) =>
        string.Concat(textProperties.Where(property => !AreEqual(property.Get(record), property.Get(defaults)))
            .Select(property => " " + FormatNonDefaultProperties(property, property.Get(record))));

    /// <summary>
    /// Equals compares arrays by reference, so two arrays with the same content would count as
    /// different and be written needlessly. The order of the elements matters, and null differs
    /// from an empty array.
    /// </summary>
    private static bool AreEqual(object? a, object? b) =>
        a is Array list && b is Array other ? list.Cast<object>().SequenceEqual(other.Cast<object>()) : Equals(a, b);

    /// <summary>
    /// The counterpart is in ParseAndSetProperty, which takes a missing "=" as "yes". The value
    /// false is written as "name=no", which happens if the default is true.
    /// </summary>
    private static string FormatNonDefaultProperties(TextProperty property, object? value) =>
        value is true ? property.Name : $"{property.Name}={FormatValue(value)}";

    /// <summary>
    /// Uses the invariant culture for fractions, so that a decimal comma can't be confused with the
    /// comma between coordinates. Array elements go through this method again and are joined with
    /// "/", which is why QuoteIfNeeded must escape slashes in texts.
    /// </summary>
    private static string FormatValue(object? value) => value switch
    {
        null => "",
        bool isTrue => isTrue ? "yes" : "no",
        Vector2 direction => directionNames.TryGetValue(direction, out var directionName)
            ? directionName
            : FormattableString.Invariant($"{direction.X},{direction.Y}"),
        GridPos gridPosition => $"{gridPosition.X},{gridPosition.Y}",
        Color colour => FormattableString.Invariant($"{colour.R},{colour.G},{colour.B},{colour.A}"),
        string text => QuoteIfNeeded(text),
        Array list => string.Join('/', list.Cast<object>().Select(FormatValue)),
        MechanicSkin skin => FormatValue(skin.name),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };

    /// <summary>Puts a text in quotation marks if it is empty or contains characters with a special meaning in level files.</summary>
    private static string QuoteIfNeeded(string text) => text.Length > 0 && text.All(letter => letter > ' ' && letter is not ('"' or ';' or '/'))
        ? text
        // Level files are split at spaces, semicolons and slashes, even inside quotation marks. So escape these characters.
        : $"\"{JsonEncodedText.Encode(text)}\"".Replace(" ", "\\u0020").Replace(";", "\\u003B").Replace("/", "\\u002F");

    /// <summary>Sets a property of an object from a text such as "width=3". Returns the name from this text, here "width".</summary>
    /// <param name="otherPossibleNames">Names that the caller reads itself. If the name is unknown, the error message lists them first.</param>
    public string ParseAndSetProperty(string assignment, object record, params string[] otherPossibleNames)
    {
        // Splits only at the first "=", so the value itself may contain more of them. "width=3"
        // gives two parts, "goal" only one.
        var parts = assignment.Split('=', 2);
        // The comparison is case-sensitive and uses the name in the file, not the name in the
        // code.
        var property = textProperties.FirstOrDefault(property => property.Name == parts[0])
            ?? throw new FormatException(
                $"\"{parts[0]}\" is unknown. Possible: {string.Join(", ", [.. otherPossibleNames, .. textProperties.Select(candidate => candidate.Name)])}");
        try
        {
            // A name alone means true. For a number, the "yes" that is filled in here can't be
            // converted, so a forgotten value is reported as an error.
            property.Set(record, ParseValue(parts.Length == 1 ? "yes" : parts[1], property.Type));
        }
        catch (Exception error) when (error is FormatException or ArgumentException or OverflowException or IndexOutOfRangeException or JsonException)
        {
            // The converters throw various exceptions, but LevelFileReader catches only
            // FormatException. Wrapping them also adds the name of the property, and the cause is
            // kept as the inner exception.
            throw new FormatException($"{property.Name} can't be \"{(parts.Length == 1 ? "" : parts[1])}\"", error);
        }
        return property.Name;
    }

    /// <summary>
    /// The type of the property decides how the text is read. The tests for particular types must
    /// come before the general conversion at the end, which handles plain numbers.
    /// </summary>
    private static object? ParseValue(string text, System.Type type)
    {
        if (type == typeof(string)) return text.StartsWith('"') ? JsonDocument.Parse(text).RootElement.GetString() : text;
        if (type == typeof(bool)) return text switch { "yes" => true, "no" => false, _ => throw new FormatException() };
        if (type == typeof(GridPos)) return ParseCellPosition(text);
        if (type == typeof(Vector2)) return ParseDirection(text);
        if (type == typeof(Color)) return ParseNumbers(text) is [var r, var g, var b, var a] ? new Color(r, g, b, a) : throw new FormatException();
        if (type == typeof(MechanicSkin))
        {
            // An empty text means no skin, as FormatValue writes null. Other names are read as
            // strings first, because they may be quoted.
            return text.Length == 0 ? null : BoardObjectRegistry.FindSkin((string)ParseValue(text, typeof(string))!) ?? throw new FormatException();
        }
        // Enum.Parse alone would also accept numbers and lists separated by commas. IsDefined
        // restricts the text to one exact name.
        if (type.IsEnum) return Enum.IsDefined(type, text) ? Enum.Parse(type, text) : throw new FormatException();
        if (!type.IsArray) return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);

        // Splitting an empty text would give one empty element instead of none. For an array of
        // cells, "1,2/3,4" gives two elements, each read by a further call of ParseValue.
        var parts = text.Length == 0 ? [] : text.Split('/');
        var list = Array.CreateInstanceFromArrayType(type, parts.Length);
        for (var i = 0; i < parts.Length; i++) list.SetValue(ParseValue(parts[i], type.GetElementType()!), i);
        return list;
    }

    private static Vector2 ParseDirection(string text)
    {
        // Names are tried first, then a pair of numbers: "up" gives Directions.Up, and "0,2" gives
        // the vector (0, 2). Any other count of numbers is refused.
        foreach (var (direction, name) in directionNames)
        {
            if (name == text) return direction;
        }
        return ParseNumbers(text) is [var x, var y] ? new Vector2(x, y) : throw new FormatException();
    }

    /// <summary>
    /// Doesn't check how many numbers there are. The callers do so by matching the array against a
    /// pattern of two or four elements.
    /// </summary>
    private static float[] ParseNumbers(string text) => [.. text.Split(',').Select(part => float.Parse(part, CultureInfo.InvariantCulture))];

    /// <summary>Reads the position of a cell from a text such as "3,4": column and row, counted from 0.</summary>
    public static GridPos ParseCellPosition(string text) =>
        text.Split(',') is [var x, var y] && int.TryParse(x, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var col)
            && int.TryParse(y, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var row)
            ? new GridPos(col, row) : throw new FormatException($"a cell must be written like 3,4, not \"{text}\"");

    /// <summary>
    /// Accepts digits only, so the result can't be negative. A missing word, a sign, a fraction and
    /// a number too large for an int all give the same error, which quotes the whole line.
    /// </summary>
    public static int ParseNumberAt(string[] words, int index) =>
        index < words.Length && int.TryParse(words[index], NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number : throw new FormatException($"\"{string.Join(' ', words)}\" needs a whole number");
}
