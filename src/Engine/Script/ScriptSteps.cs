using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>What a script can do.</summary>
internal sealed class ScriptSteps
{
    private const float Patience = 60;
    private const float PatienceOfTap = 10;

    public required Script Script { get; init; }

    private static World World => World.Current;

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
        "names" => _ => Do(() => Console.WriteLine(string.Join('\n', ScriptEyes.Inventory()))),
        "write" => Write,
        "allow" => text => Do(() => Script.Allow(text)),
        "restart" => hours => Do(() => Script.Restart(hours.Length == 0 ? TimeSpan.Zero : Hours(hours))),
        "quit" => _ => Do(Script.Quit),
        _ => null,
    };

    /// <summary>The first word, which may stand in quotes, and what follows it.</summary>
    public static (string First, string After) Split(string text)
    {
        var quoted = text.StartsWith('"');
        var end = text.IndexOf(quoted ? '"' : ' ', quoted ? 1 : 0);
        return end < 0 ? (text, "") : (text[(quoted ? 1 : 0)..end], text[(end + 1)..].Trim());
    }

    private static IEnumerator WaitFor(string seconds)
    {
        yield return Wait.RealSeconds(Numbers(seconds, 1)[0]);
    }

    private static IEnumerator Later(string hours)
    {
        World.Clock.Turn(Hours(hours));
        yield return null;
    }

    private static IEnumerator Tap(string what)
    {
        Vector2? place = char.IsDigit(what.FirstOrDefault()) && what.Split(' ').Length == 2 ? Place(Numbers(what, 2)) : null;
        if (place == null)
        {
            foreach (var frame in Await(PatienceOfTap, () => Aim(Split(what).First, ref place))) yield return frame;
        }
        yield return Finger.Tap(place!.Value);
    }

    /// <summary>Null once the thing can be touched and has as good as come to rest.</summary>
    private static string? Aim(string name, ref Vector2? place)
    {
        var before = place;
        place = ScriptEyes.MiddleOf(name, out var reason);
        if (reason != null) return reason;
        if (before is not { } last || Vector2.Distance(last, place!.Value) >= 2) return $"{name} still moves";
        // A script looks no faster than a player.
        return Screen.Current.TakesPress(place.Value) ? null : $"{name} has just come under the finger";
    }

    private static IEnumerator Scroll(string what)
    {
        var name = Split(what).First;
        var row = ScriptEyes.Named(name).OfType<Element>().FirstOrDefault(one => one.ActiveInHierarchy && ListOf(one) != null)
            ?? throw new ScriptException($"no list holds {name}");
        ListOf(row)!.Show(row);
        yield return null;

        static ScrollView? ListOf(Element row) => ScriptEyes.Above(row).OfType<ScrollView>().FirstOrDefault();
    }

    private static IEnumerator Drag(string places)
    {
        var numbers = Numbers(places, 4);
        yield return Finger.Drag(Place(numbers), Place(numbers[2..]));
    }

    private static IEnumerator Key(string name)
    {
        // A script is no hastier than a player.
        while (name == "Escape" && !Screen.Current.Attention.TakesEscape) yield return null;
        World.Input.PostKey(name, true);
        yield return null;
        yield return null;
        World.Input.PostKey(name, false);
        yield return null;
    }

    private static IEnumerator Type(string text)
    {
        World.Input.PostText(text);
        yield return null;
        yield return null;
    }

    private static IEnumerator Until(string what)
    {
        var (name, text) = Split(what);
        return Await(Patience, () => WhyUnread(name, text)).GetEnumerator();
    }

    private static IEnumerator Gone(string what)
    {
        var name = Split(what).First;
        return Await(Patience, () => ScriptEyes.WhyUnseen(name) == null ? $"{name} is still shown" : null).GetEnumerator();
    }

    /// <summary>Frames, until nothing stands in the way any more.</summary>
    private static IEnumerable Await(float seconds, Func<string?> hindrance)
    {
        var end = World.Clock.RealTime + seconds;
        while (hindrance() is { } reason)
        {
            if (World.Clock.RealTime > end) throw new ScriptException($"after {seconds} s {reason}");
            yield return null;
        }
    }

    private static IEnumerator Play(string moves)
    {
        if (World.WaysToPlay.TryGetValue(moves, out var way))
        {
            yield return way();
            yield break;
        }
        var player = World.AutoPlayer ?? throw new ScriptException("nothing can be played here");
        yield return player(moves.Length == 0 ? null : (int)Numbers(moves, 1)[0]);
    }

    private static IEnumerator Set(string pair)
    {
        var (key, value) = Split(pair);
        return Do(() => World.Store.SetWritten(key, value));
    }

    private static IEnumerator Expect(string pair)
    {
        var (key, value) = Split(pair);
        return Do(() =>
        {
            var found = World.Store.Written(key);
            if (found != value.Trim('"') && (found != null || value.Length > 0)) throw new ScriptException($"{key} is {found ?? "missing"}");
        });
    }

    private static IEnumerator See(string what)
    {
        var (name, text) = Split(what);
        return Do(() =>
        {
            if (WhyUnread(name, text) is { } reason) throw new ScriptException(reason);
        });
    }

    private static string? WhyUnread(string name, string text)
    {
        if (ScriptEyes.WhyUnseen(name) is { } reason) return reason;
        if (text.Length == 0) return null;
        var texts = ScriptEyes.TextsOf(name);
        return texts.Any(one => ScriptEyes.Says(one, text)) ? null : $"{name} says \"{string.Join("\", \"", texts)}\"";
    }

    private static IEnumerator Write(string what)
    {
        var (file, text) = Split(what);
        return Do(() => File.WriteAllText(WithFolder(Path.Combine(World.DataFolder, file)), text.Replace("\\n", "\n")));
    }

    private IEnumerator Shot(string file)
    {
        yield return Wait.EndOfFrame;
        World.Stage.Shot(WithFolder(file.EndsWith(".png", StringComparison.Ordinal) ? file : file + ".png"));
        foreach (var fault in ShotCheck.Faults()) Script.Note(fault);
    }

    private static string WithFolder(string file)
    {
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        return file;
    }

    private static TimeSpan Hours(string text) => TimeSpan.FromHours(Numbers(text, 1)[0]);

    private static IEnumerator Do(Action action)
    {
        action();
        yield break;
    }

    private static Vector2 Place(float[] numbers) => new(numbers[0], numbers[1]);

    private static float[] Numbers(string text, int count)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : throw new ScriptException($"{part} is no number"))
            .ToArray();
        return numbers.Length == count ? numbers : throw new ScriptException(count == 1 ? "one number expected" : $"{count} numbers expected");
    }
}
