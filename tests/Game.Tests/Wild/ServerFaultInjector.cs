/*
 * Turns a local server's true replies into late, failed or damaged ones, and queues account
 * commands. ChangeBehaviour drops the fault in force and installs at most one new reply function,
 * which the server runs later, when a request comes in. Callers and replies draw from the same
 * seeded stream, so a seed repeats a run only if calls and requests come in the same order.
 */
using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Wild;

/// <summary>Makes a server good, slow, away or mad by turns.</summary>
internal sealed partial class ServerFaultInjector(LocalServer server, int seed)
{
    private static readonly string[] badNumbers = ["0", "1", "2", "-1", "7", "99", "100000", "2147483647", "-2147483648", "9223372036854775807"];

    /// <summary>
    /// The spread reads badNumbers while the class is being set up, and static fields are set in
    /// the order of their lines, so badNumbers has to stay above this one.
    /// </summary>
    private static readonly string[] badValues =
    [
        .. badNumbers, "", " ", "99999999999999999999", "1.5", "NaN", "null", "true",
        "....", "سلام", "😀", "{0}", "<b>", "0001-01-01 00:00:00", "9999-12-31 23:59:59", new('و', 300),
    ];

    private static readonly string[] badAnswers =
    [
        "", "~", ";;;;;;;;;;;;;;;;;;;;~", "|||", "-", "OK", "OK;", "user_not_found", "{}", "[]", "null", "{\"ok\":true}", "<html>502</html>",
    ];

    /// <summary>Thrown on the server's thread, in the order of the requests.</summary>
    private readonly RandomStream random = new((ulong)seed);

    private string previousAnswer = "";

    public string ChangeBehaviour()
    {
        server.ClearOverrides();
        var (name, fault) = random.Pick<(string, Func<Func<Reply>, Reply>?)>(
            [("good", null), ("good", null), ("good", null), ("slow", DelayReply), ("away", FailReply), ("mad", CorruptReply), ("mad", CorruptReply)]);
        if (random.Chance(0.1f)) ChangeSettings(server.Town.Service<RegistrationService>().Settings);
        if (fault != null) server.OverrideReply("", fault);
        return name;
    }

    /// <summary>Support gives coins, tickets, a pack or boosters, puts the player on another level, closes the account or moves it.</summary>
    public string SendSupportCommand() => AddCommand(random.Range(0, 8) switch
    {
        0 => $"0;0;0;0;0;0;1;t{random.Next()}",
        1 => $"0;0;0;0;0;0;0;t{random.Next()};0;0;0;0;0;0;0;code{random.Next()}",
        2 or 3 => $"0;0;{random.Range(1, 800)};0;{random.Range(0, 11)};3;0;t{random.Next()}",
        _ => $"{random.Pick([0, 40, 500])};{random.Pick([0, 65, 130, 139, 683])};0;0;0;0;0;t{random.Next()};1;0;2;0;0;0;1",
    });

    public string UnlockAccount()
    {
        server.ClearOverrides();
        return AddCommand($"0;0;0;0;0;0;0;t{random.Next()}");
    }

    private string AddCommand(string command)
    {
        server.Town.Service<AccountCommandService>().ExtraCommands.Add("*;" + command);
        return command;
    }

    /// <summary>It wants a newer game, has something to announce, and opens or ends competitions.</summary>
    private void ChangeSettings(SettingsAnswer settings)
    {
        settings.vn_kamtarin = random.Pick([1200, 1400, 99_999]);
        settings.N_marhale_cup = random.Pick([100, 600, 800]);
        settings.instaDisc = random.Pick(badValues);
        settings.instaBtnStatus = AnyStatus();
        settings.online_status = AnyStatus();
        settings.GrpBattle_status = AnyStatus();
        settings.iranCup_status = AnyStatus();
        settings.ch_big_status = AnyStatus();

        int AnyStatus() => random.Pick([-1, 0, 1, 1, 2, 25]);
    }

    private Reply DelayReply(Func<Reply> truth) => truth() with { Delay = TimeSpan.FromSeconds(random.Pick([0.1, 0.5, 2, 6, 14, 40])) };

    /// <summary>
    /// Case 0 never calls truth, so the request isn't carried out; case 1 calls it and then drops
    /// the line, so the server has done the work but the game doesn't learn of it.
    /// </summary>
    private Reply FailReply(Func<Reply> truth) => random.Range(0, 3) switch
    {
        0 => new Reply { DropsConnection = true },
        1 => truth() with { DropsConnection = true },
        _ => new Reply(random.Pick(badAnswers), random.Pick([HttpStatusCode.NotFound, HttpStatusCode.Forbidden, HttpStatusCode.BadGateway])),
    };

    /// <summary>Mostly the truth with a few wrong values, which gets further than plain rubbish.</summary>
    private Reply CorruptReply(Func<Reply> truth)
    {
        var text = truth().Text;
        var share = random.Pick([0.02f, 0.1f, 0.3f]);
        // Of the twelve rolls, 0 to 4 damage the whole reply, 5 to 8 swap numbers and 9 to 11 swap
        // any value. The upper end of a range is exclusive, so case 1 can also leave the text
        // whole.
        var said = random.Range(0, 12) switch
        {
            0 => new Reply(random.Pick(badAnswers)),
            1 => new Reply(text[..random.Range(0, text.Length + 1)]),
            2 => new Reply(text + text),
            3 => new Reply(previousAnswer),
            4 => new Reply { Bytes = [0xFF, 0xFE, 0, 0xC3] },
            < 9 => new Reply(NumberPattern().Replace(text, one => random.Chance(share) ? random.Pick(badNumbers) : one.Value)),
            _ => new Reply(ValuePattern().Replace(text, one => random.Chance(share) ? random.Pick(badValues) : one.Value)),
        };
        // Kept after the switch, so that case 3 repeats the text of an earlier request; kept
        // before it, case 3 would send the present truth.
        previousAnswer = text;
        return said;
    }

    /// <summary>
    /// Takes whole fields between the separators: "12;ab~-3" gives 12, ab and -3. An empty field
    /// has no match and stays empty.
    /// </summary>
    [GeneratedRegex("""[^;~|,{}\[\]":]+""")]
    private static partial Regex ValuePattern();

    /// <summary>
    /// Takes digits without their sign and leaves those joined to letters: in "t55;-7" only the 7
    /// matches, so the text may become "t55;--1".
    /// </summary>
    [GeneratedRegex(@"\b\d+\b")]
    private static partial Regex NumberPattern();
}
