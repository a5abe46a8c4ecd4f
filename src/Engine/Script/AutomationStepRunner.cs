/*
 * Turns each line of a script into a coroutine that acts on the current world or checks what it
 * shows and stores. AutomationScript.Parse looks up a line's first word in FindStep and keeps the
 * returned function; RunSteps later calls it with the rest of the line and advances the
 * enumerator. Steps that need time yield, while the others wrap a single action in
 * CreateInstantStep. A step fails by throwing, which ends the script with that message, whereas
 * layout errors found by a screenshot are only recorded in the script.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Carries out the steps of an <see cref="AutomationScript"/>, such as "tap btn_ok" or "wait 2".</summary>
internal sealed class AutomationStepRunner
{
    private const float ConditionTimeoutSeconds = 60;
    private const float TapTimeoutSeconds = 10;

    public required AutomationScript Script { get; init; }

    /// <summary>
    /// Read anew at each use, so a step acts on the world that is current when it runs, not on the
    /// one that was current when the script was parsed.
    /// </summary>
    private static World World => World.Current;

    /// <summary>
    /// Null for an unknown word makes Parse reject the whole script before a step has run.
    /// Arguments are checked only when their line is reached, so "wait x" parses and fails later.
    /// </summary>
    public Func<string, IEnumerator>? FindStep(string stepName) => stepName switch
    {
        "wait" => WaitSeconds,
        "later" => AdvanceClock,
        "tap" => TapObjectOrPosition,
        "scroll" => ScrollToObject,
        "drag" => DragBetweenPositions,
        "key" => PressKey,
        "type" => TypeText,
        "until" => WaitUntilVisible,
        "gone" => WaitUntilHidden,
        "play" => PlayAutomatically,
        "set" => SetStoredValue,
        "expect" => ExpectStoredValue,
        "see" => ExpectVisible,
        "shot" => SaveScreenshot,
        "names" => _ => CreateInstantStep(() => Console.WriteLine(string.Join('\n', ScreenInspector.DescribeTouchableObjects()))),
        "write" => WriteTextFile,
        "allow" => text => CreateInstantStep(() => Script.AllowError(text)),
        "restart" => hours => CreateInstantStep(() => Script.RequestRestart(hours.Length == 0 ? TimeSpan.Zero : ParseHours(hours))),
        "quit" => _ => CreateInstantStep(Script.RequestQuit),
        _ => null,
    };

    /// <summary>Splits a text after its first word. If the text begins with a quotation mark, splits it after the quoted part.</summary>
    public static (string First, string After) SplitFirstWord(string text)
    {
        // For example, "btn_ok Play now" in quotes here gives the whole quoted part, while btn_ok
        // Play now without quotes gives btn_ok and Play now. Without a closing mark or a space,
        // the whole text is the first part and the second is empty. Marks in the second part are
        // kept.
        var quoted = text.StartsWith('"');
        var end = text.IndexOf(quoted ? '"' : ' ', quoted ? 1 : 0);
        return end < 0 ? (text, "") : (text[(quoted ? 1 : 0)..end], text[(end + 1)..].Trim());
    }

    private static IEnumerator WaitSeconds(string seconds)
    {
        yield return Wait.RealSeconds(ParseNumbers(seconds, 1)[0]);
    }

    private static IEnumerator AdvanceClock(string hours)
    {
        World.Clock.ShiftWallClock(ParseHours(hours));
        yield return null;
    }

    private static IEnumerator TapObjectOrPosition(string arguments)
    {
        // Only two parts of which the first begins with a digit count as a position: "120 340" is
        // a point, but "3_row" is a name. An empty argument gives the character 0, which isn't a
        // digit.
        Vector2? position = char.IsDigit(arguments.FirstOrDefault()) && arguments.Split(' ').Length == 2 ? ToPosition(ParseNumbers(arguments, 2)) : null;
        if (position == null)
        {
            // The lambda updates the local position, which holds the point to tap when the wait
            // ends. Looping here, instead of yielding the wait as a nested coroutine, lets a
            // timeout be thrown from this step's own MoveNext, where AutomationScript catches it
            // and reports its message.
            foreach (var frame in WaitUntilReady(TapTimeoutSeconds, () => ExplainWhyNotTappable(SplitFirstWord(arguments).First, ref position)))
                yield return frame;
        }
        yield return SimulatedPointer.Tap(position!.Value);
    }

    /// <summary>Explains why the object can't be tapped yet, for example because it is still moving. Returns null if it can be tapped.</summary>
    /// <param name="position">The object's position in the last frame. Replaced by its current position.</param>
    private static string? ExplainWhyNotTappable(string name, ref Vector2? position)
    {
        // The first check has no earlier position, so a tap needs at least two checks in a row
        // that find the object. If it can't be touched in between, the position becomes null and
        // the comparison starts again.
        var positionBefore = position;
        position = ScreenInspector.FindTouchPoint(name, out var reason);
        if (reason != null) return reason;
        // A shift of 1 pixel between two checks counts as standing still, a shift of 2 doesn't.
        if (positionBefore is not { } last || Vector2.Distance(last, position!.Value) >= 2) return $"{name} is still moving";
        // The game ignores presses that are probably accidental, such as a tap on a price that has only just appeared. Wait until the press would count.
        return Screen.Current.AcceptsPressAt(position.Value) ? null : $"{name} has only just appeared under the pointer";
    }

    private static IEnumerator ScrollToObject(string arguments)
    {
        var name = SplitFirstWord(arguments).First;
        // Several objects can share the name, so take the first active one that has a list among
        // its parents.
        var row = ScreenInspector.FindByName(name).OfType<Element>().FirstOrDefault(element => element.IsActiveInHierarchy && FindScrollView(element) != null)
            ?? throw new ScriptException($"no scrollable list contains {name}");
        FindScrollView(row)!.ScrollToElement(row);
        yield return null;

        static ScrollView? FindScrollView(Element row) => ScreenInspector.GetParentElements(row).OfType<ScrollView>().FirstOrDefault();
    }

    private static IEnumerator DragBetweenPositions(string arguments)
    {
        // "10 20 30 40" drags from (10, 20) to (30, 40): ToPosition reads only the first two
        // numbers of what it gets.
        var numbers = ParseNumbers(arguments, 4);
        yield return SimulatedPointer.Drag(ToPosition(numbers), ToPosition(numbers[2..]));
    }

    private static IEnumerator PressKey(string keyName)
    {
        // After a press of Escape or the opening of a window, the game ignores Escape for a moment, so wait.
        while (keyName == "Escape" && !Screen.Current.PressFilter.AcceptsEscape) yield return null;
        // The key stays down for two frames before it is released, and one more frame passes
        // before the next step.
        World.Input.PostKey(keyName, true);
        yield return null;
        yield return null;
        World.Input.PostKey(keyName, false);
        yield return null;
    }

    private static IEnumerator TypeText(string text)
    {
        World.Input.PostTypedText(text);
        yield return null;
        yield return null;
    }

    private static IEnumerator WaitUntilVisible(string arguments)
    {
        var (name, text) = SplitFirstWord(arguments);
        return WaitUntilReady(ConditionTimeoutSeconds, () => ExplainWhyTextNotVisible(name, text)).GetEnumerator();
    }

    private static IEnumerator WaitUntilHidden(string arguments)
    {
        var name = SplitFirstWord(arguments).First;
        // An object that doesn't exist also counts as hidden. If several share the name, the wait
        // lasts until none of them is visible.
        return WaitUntilReady(ConditionTimeoutSeconds, () => ScreenInspector.ExplainWhyNotVisible(name) == null ? $"{name} is still shown" : null)
            .GetEnumerator();
    }

    private static IEnumerable WaitUntilReady(float timeoutSeconds, Func<string?> explainWhyNotReady)
    {
        // As this is an iterator, the time limit starts with the first check, not when the step is
        // created.
        var end = World.Clock.RealTime + timeoutSeconds;
        // The condition is checked before the time limit, so a step still succeeds if it becomes
        // ready in a frame that comes after the limit.
        while (explainWhyNotReady() is { } reason)
        {
            if (World.Clock.RealTime > end) throw new ScriptException($"after {timeoutSeconds} s, {reason}");
            yield return null;
        }
    }

    private static IEnumerator PlayAutomatically(string moves)
    {
        // Names of modes take precedence over numbers. Otherwise "5" passes 5 to the player, "2.9"
        // passes 2 because the cast cuts off the fraction, and no argument passes null.
        if (World.AutoPlayModesByName.TryGetValue(moves, out var autoPlayer))
        {
            yield return autoPlayer();
            yield break;
        }
        var player = World.PlayMovesAutomatically ?? throw new ScriptException("this scene has no moves to play");
        yield return player(moves.Length == 0 ? null : (int)ParseNumbers(moves, 1)[0]);
    }

    private static IEnumerator SetStoredValue(string keyAndValue)
    {
        var (key, value) = SplitFirstWord(keyAndValue);
        return CreateInstantStep(() => World.Storage.SetFromText(key, value));
    }

    private static IEnumerator ExpectStoredValue(string keyAndValue)
    {
        var (key, value) = SplitFirstWord(keyAndValue);
        return CreateInstantStep(() =>
        {
            var storedValue = World.Storage.GetAsText(key);
            // A missing value passes only if the line names no value at all. With two quotation
            // marks as the value, the trimmed text is empty but its length is 2, so the key must
            // exist and hold an empty text.
            if (storedValue != value.Trim('"') && (storedValue != null || value.Length > 0)) throw new ScriptException($"{key} is {storedValue ?? "missing"}");
        });
    }

    private static IEnumerator ExpectVisible(string arguments)
    {
        var (name, text) = SplitFirstWord(arguments);
        // Checks once and fails at once, unlike "until", which keeps checking with the same
        // method.
        return CreateInstantStep(() =>
        {
            if (ExplainWhyTextNotVisible(name, text) is { } reason) throw new ScriptException(reason);
        });
    }

    private static string? ExplainWhyTextNotVisible(string name, string text)
    {
        if (ScreenInspector.ExplainWhyNotVisible(name) is { } reason) return reason;
        if (text.Length == 0) return null;
        // The searched text is the rest of the line and needs no quotation marks; if it has some,
        // they are searched for too.
        var texts = ScreenInspector.GetVisibleTexts(name);
        return texts.Any(candidate => ScreenInspector.ContainsText(candidate, text)) ? null : $"{name} shows \"{string.Join("\", \"", texts)}\"";
    }

    private static IEnumerator WriteTextFile(string arguments)
    {
        var (file, text) = SplitFirstWord(arguments);
        // A script line can't contain a line break, so the two characters \n in the text stand for
        // one. An existing file is overwritten.
        return CreateInstantStep(() => File.WriteAllText(CreateFolderFor(Path.Combine(World.DataFolder, file)), text.Replace("\\n", "\n")));
    }

    private IEnumerator SaveScreenshot(string file)
    {
        yield return Wait.EndOfFrame;
        World.WorldRenderer.SaveScreenshot(CreateFolderFor(file.EndsWith(".png", StringComparison.Ordinal) ? file : file + ".png"));
        // Layout errors don't stop the script. AddError drops those that an earlier "allow" step
        // covers.
        foreach (var error in LayoutCheck.FindLayoutErrors()) Script.AddError(error);
    }

    private static string CreateFolderFor(string file)
    {
        // The folder is empty for a bare file name, and there is nothing to create then. An
        // existing folder is left as it is.
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        return file;
    }

    private static TimeSpan ParseHours(string text) => TimeSpan.FromHours(ParseNumbers(text, 1)[0]);

    /// <summary>
    /// The action runs at the first MoveNext, not when the step is created. RunSteps creates steps
    /// outside its try-catch for step errors, so an action called directly would lose its own error
    /// message. No frame passes, and the next step starts at once.
    /// </summary>
    private static IEnumerator CreateInstantStep(Action action)
    {
        action();
        yield break;
    }

    private static Vector2 ToPosition(float[] numbers) => new(numbers[0], numbers[1]);

    private static float[] ParseNumbers(string text, int count)
    {
        // The invariant culture makes "1.5" mean the same on every computer. Repeated spaces are
        // skipped, and an empty text gives no numbers, which fails the count below.
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : throw new ScriptException($"{part} isn't a number"))
            .ToArray();
        return numbers.Length == count ? numbers : throw new ScriptException(count == 1 ? "one number expected" : $"{count} numbers expected");
    }
}
