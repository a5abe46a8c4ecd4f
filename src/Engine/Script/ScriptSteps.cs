/*
 * Supplies the actions behind the words of a script, from taps and keys to stored values and
 * screenshots. Script.Read asks Find for the function of each line, and Script.Run calls these
 * functions in order and advances the enumerators they return, frame by frame. Waiting steps share
 * WaitWhile, which repeats a check that returns a reason for as long as it isn't met; immediate
 * steps go through Do. An exception thrown while a step advances becomes the script's failure.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>Carries out the steps of a <see cref="Script"/>.</summary>
internal sealed class ScriptSteps
{
    private const float TimeoutSeconds = 60;
    private const float TapTimeoutSeconds = 10;

    /// <summary>
    /// Needed by the steps that change the script itself: "allow", "restart", "quit" and "shot".
    /// </summary>
    public required Script Script { get; init; }

    /// <summary>
    /// Not kept in a field, because a script can go on after a restart with the same steps and must
    /// then use the world that is current.
    /// </summary>
    private static World World => World.Current;

    /// <summary>
    /// Script.Read turns null into an error with the line number, so a misspelt word is found
    /// before the game is played. Nothing is carried out here, and arguments are parsed only when
    /// the step runs.
    /// </summary>
    public Func<string, IEnumerator>? Find(string verb) => verb switch
    {
        "wait" => WaitFor,
        "later" => Later,
        "tap" => Tap,
        "scroll" => Scroll,
        "drag" => Drag,
        "key" => Key,
        "type" => Type,
        "until" => Until,
        "gone" => Gone,
        "play" => Play,
        "set" => Set,
        "expect" => Expect,
        "see" => See,
        "shot" => Shot,
        "names" => _ => Do(() => Console.WriteLine(string.Join('\n', ScreenInspector.DescribeVisible()))),
        "write" => Write,
        "allow" => text => Do(() => Script.AllowFault(text)),
        "restart" => hours => Do(() => Script.Restart(hours.Length == 0 ? TimeSpan.Zero : Hours(hours))),
        "quit" => _ => Do(Script.Quit),
        _ => null,
    };

    /// <summary>Splits off the first word, or the first text in quotes.</summary>
    public static (string First, string After) Split(string text)
    {
        var quoted = text.StartsWith('"');
        var end = text.IndexOf(quoted ? '"' : ' ', quoted ? 1 : 0);
        // The quotation marks around the first part are dropped, those in the rest stay. With no
        // space or closing mark the rest is empty, so steps test its length to see whether an
        // argument was given.
        return end < 0 ? (text, "") : (text[(quoted ? 1 : 0)..end], text[(end + 1)..].Trim());
    }

    private static IEnumerator WaitFor(string seconds)
    {
        yield return Wait.RealSeconds(ParseNumbers(seconds, 1)[0]);
    }

    private static IEnumerator Later(string hours)
    {
        World.Clock.ShiftWallClock(Hours(hours));
        yield return null;
    }

    private static IEnumerator Tap(string what)
    {
        // "120 340" is taken as a point on the screen. Two parts such as "12 ok" are too, and then
        // fail as no number, while a single part is a name even if it begins with a digit.
        Vector2? place = char.IsDigit(what.FirstOrDefault()) && what.Split(' ').Length == 2 ? Place(ParseNumbers(what, 2)) : null;
        if (place == null)
        {
            // WhyNotTappable writes each new position into the captured variable, so the tap below
            // goes to the place found by the last check. The frames are passed on one by one to
            // keep a timeout inside this step, where Script can catch it and report the reason.
            foreach (var frame in WaitWhile(TapTimeoutSeconds, () => WhyNotTappable(Split(what).First, ref place))) yield return frame;
        }
        yield return SimulatedPointer.Tap(place!.Value);
    }

    /// <summary>Null if the object can be touched and has hardly moved since <paramref name="place"/>, its position in the last frame.</summary>
    private static string? WhyNotTappable(string name, ref Vector2? place)
    {
        // Remember the old position before it is overwritten. It is null at the first check, which
        // therefore reports movement and makes the tap wait for at least one more frame.
        var before = place;
        place = ScreenInspector.TouchPointOf(name, out var reason);
        if (reason != null) return reason;
        if (before is not { } last || Vector2.Distance(last, place!.Value) >= 2) return $"{name} still moves";
        // The game ignores a press on something that has only just appeared there, so wait until it accepts one.
        return Screen.Current.AcceptsPressAt(place.Value) ? null : $"{name} has just come under the finger";
    }

    private static IEnumerator Scroll(string what)
    {
        var name = Split(what).First;
        // Skips objects of this name that are inactive or in no list, so that the same name
        // elsewhere doesn't get in the way.
        var row = ScreenInspector.FindByName(name).OfType<Element>().FirstOrDefault(one => one.ActiveInHierarchy && ListOf(one) != null)
            ?? throw new ScriptException($"no list holds {name}");
        ListOf(row)!.ScrollTo(row);
        yield return null;

        static ScrollView? ListOf(Element row) => ScreenInspector.ParentElements(row).OfType<ScrollView>().FirstOrDefault();
    }

    private static IEnumerator Drag(string places)
    {
        var numbers = ParseNumbers(places, 4);
        // The range copies the last two of the four numbers, because Place uses only the first two
        // of an array.
        yield return SimulatedPointer.Drag(Place(numbers), Place(numbers[2..]));
    }

    private static IEnumerator Key(string name)
    {
        // The game ignores Escape for a moment after the last one and when a window has opened, so wait until it accepts the key.
        while (name == "Escape" && !Screen.Current.PressFilter.AcceptsEscape) yield return null;
        // The press and the release are posted two frames apart, then a frame passes before the
        // script goes on.
        World.Input.PostKey(name, true);
        yield return null;
        yield return null;
        World.Input.PostKey(name, false);
        yield return null;
    }

    private static IEnumerator Type(string text)
    {
        // The whole rest of the line is typed, including spaces and quotation marks within it.
        World.Input.PostText(text);
        yield return null;
        yield return null;
    }

    private static IEnumerator Until(string what)
    {
        var (name, text) = Split(what);
        // Without a text, it is enough that the object is visible. The check runs first when
        // Script advances the step, not here.
        return WaitWhile(TimeoutSeconds, () => WhyTextNotVisible(name, text)).GetEnumerator();
    }

    private static IEnumerator Gone(string what)
    {
        var name = Split(what).First;
        // Turns the check round: a reason why the object isn't visible ends the wait, and null
        // keeps it going.
        return WaitWhile(TimeoutSeconds, () => ScreenInspector.WhyNotVisible(name) == null ? $"{name} is still shown" : null).GetEnumerator();
    }

    /// <summary>Waits until <paramref name="hindrance"/> returns null. If that takes too long, throws an exception with the last reason.</summary>
    private static IEnumerable WaitWhile(float seconds, Func<string?> hindrance)
    {
        var end = World.Clock.RealTime + seconds;
        // Checks at least once and yields nothing if the condition is already met, so the step
        // then costs no frame.
        while (hindrance() is { } reason)
        {
            // Reports the reason from this latest check, for example "after 10 s btn_ok still
            // moves".
            if (World.Clock.RealTime > end) throw new ScriptException($"after {seconds} s {reason}");
            yield return null;
        }
    }

    private static IEnumerator Play(string moves)
    {
        // The whole argument is tried as the name of a mode first. Only if there is none is it
        // read as a number, whose fraction is cut off; an empty argument becomes null.
        if (World.AutoPlayModes.TryGetValue(moves, out var way))
        {
            yield return way();
            yield break;
        }
        var player = World.AutoPlayer ?? throw new ScriptException("nothing can be played here");
        yield return player(moves.Length == 0 ? null : (int)ParseNumbers(moves, 1)[0]);
    }

    private static IEnumerator Set(string pair)
    {
        var (key, value) = Split(pair);
        return Do(() => World.Store.SetFromText(key, value));
    }

    private static IEnumerator Expect(string pair)
    {
        var (key, value) = Split(pair);
        return Do(() =>
        {
            var found = World.Store.GetAsText(key);
            // With only a key, both a missing and an empty value pass. With a value, the stored
            // text must equal it exactly, apart from quotation marks at the ends of the expected
            // text, which are ignored.
            if (found != value.Trim('"') && (found != null || value.Length > 0)) throw new ScriptException($"{key} is {found ?? "missing"}");
        });
    }

    private static IEnumerator See(string what)
    {
        var (name, text) = Split(what);
        // Makes a single check in the current frame. Use "until" for something that may take time
        // to appear.
        return Do(() =>
        {
            if (WhyTextNotVisible(name, text) is { } reason) throw new ScriptException(reason);
        });
    }

    private static string? WhyTextNotVisible(string name, string text)
    {
        // The order decides the message: an object that can't be seen is reported as such, and its
        // texts are compared only after that.
        if (ScreenInspector.WhyNotVisible(name) is { } reason) return reason;
        if (text.Length == 0) return null;
        var texts = ScreenInspector.TextsOf(name);
        return texts.Any(one => ScreenInspector.ContainsText(one, text)) ? null : $"{name} says \"{string.Join("\", \"", texts)}\"";
    }

    private static IEnumerator Write(string what)
    {
        var (file, text) = Split(what);
        // The path is relative to the world's data folder, and each \n written in the script
        // becomes a real line break.
        return Do(() => File.WriteAllText(CreateFolderFor(Path.Combine(World.DataFolder, file)), text.Replace("\\n", "\n")));
    }

    private IEnumerator Shot(string file)
    {
        yield return Wait.EndOfFrame;
        // The ending is compared with case, so "a" and "a.PNG" both get ".png" added, while
        // "a.png" stays.
        World.Stage.SaveScreenshot(CreateFolderFor(file.EndsWith(".png", StringComparison.Ordinal) ? file : file + ".png"));
        foreach (var fault in LayoutCheck.Faults()) Script.AddFault(fault);
    }

    private static string CreateFolderFor(string file)
    {
        // A name without a folder gives an empty text, for which CreateDirectory would throw.
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        return file;
    }

    private static TimeSpan Hours(string text) => TimeSpan.FromHours(ParseNumbers(text, 1)[0]);

    /// <summary>
    /// The yield break makes this an iterator, so the action waits for the first MoveNext. There
    /// Script catches its exceptions and reports them with the line. The step ends without letting
    /// a frame pass.
    /// </summary>
    private static IEnumerator Do(Action action)
    {
        action();
        yield break;
    }

    private static Vector2 Place(float[] numbers) => new(numbers[0], numbers[1]);

    private static float[] ParseNumbers(string text, int count)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : throw new ScriptException($"{part} is no number"))
            .ToArray();
        // The count must match exactly: for one number, both "" and "1 2" fail.
        return numbers.Length == count ? numbers : throw new ScriptException(count == 1 ? "one number expected" : $"{count} numbers expected");
    }
}
