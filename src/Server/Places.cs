using System.Net;
using Tarnvik.Social;

namespace Tarnvik.Server;

public sealed partial class Citizen
{
    /// <summary>The key of the game that speaks for this player. Not kept with the town.</summary>
    internal string? Game { get; set; }
}

/// <summary>
/// Lets nobody speak for somebody else. A game that comes through the door brings a key of its own, and the first to speak for a
/// player keeps that place while the server runs.
/// </summary>
internal static class Places
{
    /// <summary>Names the key in a request's headers.</summary>
    public const string Header = "game_key";

    /// <summary>They concern somebody else than who sends them.</summary>
    private static readonly string[] ofAdmins = Array.ConvertAll(
        [
            Endpoints.updateGroup_edit, Endpoints.ShootUser_from_Grp_3func, Endpoints.JoinGroup_2func_GRP_private,
            Endpoints.addBlackList_row, Endpoints.addBlackList_row_GRP_private,
        ],
        static endpoint => endpoint.BarePath);

    /// <exception cref="Refusal">Another game plays for who seems to have sent this.</exception>
    public static void Check(Asked asked, Town town)
    {
        if (SenderOf(asked, town) is not { } code || town.Find(code) is not { } sender) return;
        var key = asked.Headers.GetValueOrDefault(Header, "");
        sender.Game ??= key;
        if (sender.Game != key) throw new Refusal(HttpStatusCode.Forbidden, "somebody else plays for them");
    }

    /// <summary>Null where it doesn't matter.</summary>
    private static string? SenderOf(Asked asked, Town town)
    {
        if (ofAdmins.Contains(asked.Path)) return town.GroupOf(asked["code_GRP"]) is { } group ? town.LeaderOf(group)?.Code : null;
        // An admin also tells of whom they have let in.
        var isWelcome = asked.Path == Endpoints.addChat_row.BarePath && asked["payam"] == MsgClass.Joined;
        var isOwn = asked.Values.ContainsKey("hash") || asked.Path == Endpoints.displayProfile.BarePath;
        return isOwn && !isWelcome ? asked.Values.GetValueOrDefault("code_user") : null;
    }
}
