using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Tarnvik.Engine;

/// <summary>What a script can do.</summary>
internal sealed class ScriptSteps
{
    private const float Patience = 60;
    private const int FramesOfTap = 3;
    private const int FramesOfDrag = 12;

    public required Action Quit { get; init; }

    private static World World => World.Current;

    public Func<string, IEnumerator>? Find(string verb) => verb switch
    {
        "wait" => WaitFor,
        "tap" => Tap,
        "drag" => Drag,
        "key" => Key,
        "type" => Type,
        "until" => Until,
        "play" => Play,
        "set" => Set,
        "expect" => Expect,
        "see" => See,
        "shot" => Shot,
        "quit" => _ => Do(Quit),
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

    private static IEnumerator Tap(string what)
    {
        var place = char.IsDigit(what.FirstOrDefault()) && what.Split(' ').Length == 2 ? Place(Numbers(what, 2)) : ScriptEyes.MiddleOf(Split(what).First);
        World.Input.PostPointer(place);
        yield return null;
        World.Input.PostButton(PointerButton.Primary, true);
        for (var i = 0; i < FramesOfTap; i++) yield return null;
        World.Input.PostButton(PointerButton.Primary, false);
        yield return null;
        yield return null;
    }

    private static IEnumerator Drag(string places)
    {
        var numbers = Numbers(places, 4);
        Vector2 from = Place(numbers), to = Place(numbers[2..]);
        World.Input.PostPointer(from);
        yield return null;
        World.Input.PostButton(PointerButton.Primary, true);
        for (var i = 0; i <= FramesOfDrag; i++)
        {
            yield return null;
            World.Input.PostPointer(Vector2.Lerp(from, to, (float)i / FramesOfDrag));
        }
        yield return null;
        World.Input.PostButton(PointerButton.Primary, false);
        yield return null;
        yield return null;
    }

    private static IEnumerator Key(string name)
    {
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
        var name = Split(what).First;
        var end = World.Clock.RealTime + Patience;
        while (ScriptEyes.WhyUnseen(name) is { } reason)
        {
            if (World.Clock.RealTime > end) throw new ScriptException($"after {Patience} s {reason}");
            yield return null;
        }
    }

    private static IEnumerator Play(string moves)
    {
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
            if (ScriptEyes.WhyUnseen(name) is { } reason) throw new ScriptException(reason);
            var texts = ScriptEyes.TextsOf(name);
            if (!texts.Any(one => ScriptEyes.Says(one, text))) throw new ScriptException($"{name} says \"{string.Join("\", \"", texts)}\"");
        });
    }

    private static IEnumerator Shot(string file)
    {
        yield return Wait.EndOfFrame;
        if (Path.GetDirectoryName(file) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        World.Stage.Shot(file);
    }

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
