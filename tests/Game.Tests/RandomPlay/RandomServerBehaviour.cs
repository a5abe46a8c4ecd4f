using System.Net;
using System.Text.RegularExpressions;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.RandomPlay;

/// <summary>Switches the server from time to time between normal responses, slow responses, failures and wrong data.</summary>
internal sealed partial class RandomServerBehaviour(LocalServer server, int seed)
{
    private static readonly string[] unexpectedNumbers = ["0", "1", "2", "-1", "7", "99", "100000", "2147483647", "-2147483648", "9223372036854775807"];

    private static readonly string[] unexpectedValues =
    [
        .. unexpectedNumbers, "", " ", "99999999999999999999", "1.5", "NaN", "null", "true",
        "....", "سلام", "😀", "{0}", "<b>", "0001-01-01 00:00:00", "9999-12-31 23:59:59", new('و', 300),
    ];

    private static readonly string[] invalidResponses =
    [
        "", "~", ";;;;;;;;;;;;;;;;;;;;~", "|||", "-", "OK", "OK;", "user_not_found", "{}", "[]", "null", "{\"ok\":true}", "<html>502</html>",
    ];

    /// <summary>
    /// The random numbers that decide how the server behaves. The server also uses them for its responses, on its own thread. So use them elsewhere only while
    /// the server is idle. Otherwise, the same seed wouldn't always cause the same faults.
    /// </summary>
    private readonly RandomStream random = new((ulong)seed);

    private string previousResponseText = "";

    public string ChangeServerBehaviour()
    {
        server.ClearResponseOverrides();
        var (name, changeResponse) = random.PickItem<(string, Func<Func<ServerResponse>, ServerResponse>?)>(
            [("good", null), ("good", null), ("good", null), ("slow", DelayResponse), ("away", CreateFailedResponse), ("mad", CorruptResponse),
                ("mad", CorruptResponse)]);
        if (random.NextBool(0.1f)) ChangeServerSettingsRandomly(server.State.GetService<PlayerSyncService>().Settings);
        if (changeResponse != null) server.OverrideResponse("", changeResponse);
        return name;
    }

    /// <summary>Sends the game a random command from customer support, for example to give the player coins or to lock their account.</summary>
    public string SendRandomCustomerSupportCommand() => SendCustomerSupportCommand(random.NextInRange(0, 8) switch
    {
        0 => $"0;0;0;0;0;0;1;t{random.NextULong()}",
        1 => $"0;0;0;0;0;0;0;t{random.NextULong()};0;0;0;0;0;0;0;code{random.NextULong()}",
        2 or 3 => $"0;0;{random.NextInRange(1, 800)};0;{random.NextInRange(0, 11)};3;0;t{random.NextULong()}",
        _ => $"{random.PickItem([0, 40, 500])};{random.PickItem([0, 65, 130, 139, 683])};0;0;0;0;0;t{random.NextULong()};1;0;2;0;0;0;1",
    });

    public string SendUnlockAccountCommand()
    {
        server.ClearResponseOverrides();
        return SendCustomerSupportCommand($"0;0;0;0;0;0;0;t{random.NextULong()}");
    }

    private string SendCustomerSupportCommand(string command)
    {
        server.State.GetService<AccountEditCommandService>().CommandsAddedByTests.Add("*;" + command);
        return command;
    }

    /// <summary>
    /// Changes the settings that the server sends to the game. These settings can make the game ask for an update, show an announcement, or start and end
    /// competitions.
    /// </summary>
    private void ChangeServerSettingsRandomly(GameSettingsResponse settings)
    {
        settings.vn_kamtarin = random.PickItem([1200, 1400, 99_999]);
        settings.N_marhale_cup = random.PickItem([100, 600, 800]);
        settings.instaDisc = random.PickItem(unexpectedValues);
        settings.instaBtnStatus = PickRandomStatus();
        settings.online_status = PickRandomStatus();
        settings.GrpBattle_status = PickRandomStatus();
        settings.iranCup_status = PickRandomStatus();
        settings.ch_big_status = PickRandomStatus();

        int PickRandomStatus() => random.PickItem([-1, 0, 1, 1, 2, 25]);
    }

    private ServerResponse DelayResponse(Func<ServerResponse> createResponse) =>
        createResponse() with { Delay = TimeSpan.FromSeconds(random.PickItem([0.1, 0.5, 2, 6, 14, 40])) };

    private ServerResponse CreateFailedResponse(Func<ServerResponse> createResponse) => random.NextInRange(0, 3) switch
    {
        0 => new ServerResponse { DropsConnection = true },
        1 => createResponse() with { DropsConnection = true },
        _ => new ServerResponse(random.PickItem(invalidResponses),
            random.PickItem([HttpStatusCode.NotFound, HttpStatusCode.Forbidden, HttpStatusCode.BadGateway])),
    };

    /// <summary>Returns a wrong response. Usually, only a few of its values are wrong, because the game would reject complete nonsense at once.</summary>
    private ServerResponse CorruptResponse(Func<ServerResponse> createResponse)
    {
        var originalText = createResponse().Text;
        var replacementChance = random.PickItem([0.02f, 0.1f, 0.3f]);
        var corruptedResponse = random.NextInRange(0, 12) switch
        {
            0 => new ServerResponse(random.PickItem(invalidResponses)),
            1 => new ServerResponse(originalText[..random.NextInRange(0, originalText.Length + 1)]),
            2 => new ServerResponse(originalText + originalText),
            3 => new ServerResponse(previousResponseText),
            4 => new ServerResponse { BinaryBody = [0xFF, 0xFE, 0, 0xC3] },
            < 9 => new ServerResponse(
                NumberPattern().Replace(originalText, match => random.NextBool(replacementChance) ? random.PickItem(unexpectedNumbers) : match.Value)),
            _ => new ServerResponse(FieldValuePattern()
                .Replace(originalText, match => random.NextBool(replacementChance) ? random.PickItem(unexpectedValues) : match.Value)),
        };
        previousResponseText = originalText;
        return corruptedResponse;
    }

    [GeneratedRegex("""[^;~|,{}\[\]":]+""")]
    private static partial Regex FieldValuePattern();

    [GeneratedRegex(@"\b\d+\b")]
    private static partial Regex NumberPattern();
}
