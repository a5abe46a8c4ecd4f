/*
 * Decides how the local server treats the game, so that a run meets late, lost and garbled answers
 * as well as good ones. Change lifts the last fault and may order a new one, which stays until
 * Change or Unlock is called again. A fault receives the true answer as a function and delays,
 * drops or distorts it. Command and Unlock add a line for the command office instead. Faults and
 * commands share one random stream across two threads, so the server must be at rest before these
 * methods are called.
 */
using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Wild;

/// <summary>Makes a server good, slow, away or mad by turns.</summary>
internal sealed partial class Moods(LocalServer server, int seed)
{
    /// <summary>
    /// Includes the limits of int and long, where parsing or adding overflows. The list of words
    /// goes one further, with a number too long for a long.
    /// </summary>
    private static readonly string[] numbers = ["0", "1", "2", "-1", "7", "99", "100000", "2147483647", "-2147483648", "9223372036854775807"];

    private static readonly string[] words =
    [
        .. numbers, "", " ", "99999999999999999999", "1.5", "NaN", "null", "true",
        "....", "سلام", "😀", "{0}", "<b>", "0001-01-01 00:00:00", "9999-12-31 23:59:59", new('و', 300),
    ];

    private static readonly string[] answers =
    [
        "", "~", ";;;;;;;;;;;;;;;;;;;;~", "|||", "-", "OK", "OK;", "user_not_found", "{}", "[]", "null", "{\"ok\":true}", "<html>502</html>",
    ];

    /// <summary>Thrown on the server's thread, in the order of the requests.</summary>
    private readonly RandomStream dice = new((ulong)seed);

    private string earlier = "";

    public string Change()
    {
        // Must come first, or a pick of "good", which orders nothing, would leave the last fault
        // in force.
        server.Forgive();
        // Out of 7 picks 3 are good, 2 mad, 1 slow and 1 away.
        var (name, fault) = dice.Pick<(string, Func<Func<Reply>, Reply>?)>(
            [("good", null), ("good", null), ("good", null), ("slow", Slow), ("away", Away), ("mad", Mad), ("mad", Mad)]);
        if (dice.Chance(0.1f)) Reconsider(server.Town.Office<RegistryOffice>().Settings);
        if (fault != null) server.Order("", fault);
        return name;
    }

    /// <summary>Support gives coins, tickets, a pack or boosters, puts the player on another level, closes the account or moves it.</summary>
    public string Command() => Give(dice.Range(0, 8) switch
    {
        0 => $"0;0;0;0;0;0;1;t{dice.Next()}",
        1 => $"0;0;0;0;0;0;0;t{dice.Next()};0;0;0;0;0;0;0;code{dice.Next()}",
        2 or 3 => $"0;0;{dice.Range(1, 800)};0;{dice.Range(0, 11)};3;0;t{dice.Next()}",
        _ => $"{dice.Pick([0, 40, 500])};{dice.Pick([0, 65, 130, 139, 683])};0;0;0;0;0;t{dice.Next()};1;0;2;0;0;0;1",
    });

    public string Unlock()
    {
        // A fault still in force could keep the command from reaching the game.
        server.Forgive();
        return Give($"0;0;0;0;0;0;0;t{dice.Next()}");
    }

    private string Give(string command)
    {
        server.Town.Office<CommandOffice>().Given.Add("*;" + command);
        return command;
    }

    /// <summary>It wants a newer game, has something to announce, and opens or ends competitions.</summary>
    private void Reconsider(SettingsAnswer settings)
    {
        settings.vn_kamtarin = dice.Pick([1200, 1400, 99_999]);
        settings.N_marhale_cup = dice.Pick([100, 600, 800]);
        settings.instaDisc = dice.Pick(words);
        settings.instaBtnStatus = AnyStatus();
        settings.online_status = AnyStatus();
        settings.GrpBattle_status = AnyStatus();
        settings.iranCup_status = AnyStatus();
        settings.ch_big_status = AnyStatus();

        int AnyStatus() => dice.Pick([-1, 0, 1, 1, 2, 25]);
    }

    private Reply Slow(Func<Reply> truth) => truth() with { Delay = TimeSpan.FromSeconds(dice.Pick([0.1, 0.5, 2, 6, 14, 40])) };

    /// <summary>
    /// The first case never calls truth, so the request isn't carried out. The second calls it and
    /// then cuts the answer: the server has acted, but the game can't know. The third sends an
    /// error status with an unfitting text.
    /// </summary>
    private Reply Away(Func<Reply> truth) => dice.Range(0, 3) switch
    {
        0 => new Reply { Cut = true },
        1 => truth() with { Cut = true },
        _ => new Reply(dice.Pick(answers), dice.Pick([HttpStatusCode.NotFound, HttpStatusCode.Forbidden, HttpStatusCode.BadGateway])),
    };

    /// <summary>Mostly the truth with a few wrong values, which gets further than plain rubbish.</summary>
    private Reply Mad(Func<Reply> truth)
    {
        // Called whatever is picked below, so the server has done its work even when the answer is
        // spoiled.
        var text = truth().Text;
        var share = dice.Pick([0.02f, 0.1f, 0.3f]);
        // Of 12 throws, 0 to 4 spoil the answer as a whole, 5 to 8 swap some numbers, and 9 to 11
        // swap some values of any kind. Share is the chance for each match, not for the answer.
        var said = dice.Range(0, 12) switch
        {
            0 => new Reply(dice.Pick(answers)),
            1 => new Reply(text[..dice.Range(0, text.Length + 1)]),
            2 => new Reply(text + text),
            3 => new Reply(earlier),
            4 => new Reply { Bytes = [0xFF, 0xFE, 0, 0xC3] },
            < 9 => new Reply(Number().Replace(text, one => dice.Chance(share) ? dice.Pick(numbers) : one.Value)),
            _ => new Reply(Value().Replace(text, one => dice.Chance(share) ? dice.Pick(words) : one.Value)),
        };
        // Set only after the switch, so that a repeated answer is the one from the mad request
        // before and not this one.
        earlier = text;
        return said;
    }

    /// <summary>
    /// Matches whatever stands between separators, names included: {"ok":true} yields both ok and
    /// true.
    /// </summary>
    [GeneratedRegex("""[^;~|,{}\[\]":]+""")]
    private static partial Regex Value();

    /// <summary>
    /// Digits joined to letters are left alone, so t12 stays whole. A minus sign isn't part of the
    /// match: -5 can become --1.
    /// </summary>
    [GeneratedRegex(@"\b\d+\b")]
    private static partial Regex Number();
}
