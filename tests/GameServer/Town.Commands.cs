using Tarnvik.Engine;
using Tarnvik.Net;

namespace Tarnvik.GameServer;

/// <summary>What the server wants done with the players' accounts. A command is offered until the game says that it is done.</summary>
public sealed partial class Town
{
    private void AddCommands()
    {
        Answer(Endpoints.UserCtrlURL, asked => string.Concat(Of(asked["code_user"]).Commands.Select(static command => command + "~")));
        Take(Endpoints.updateUserCtrlURL, asked => Of(asked["code_user"]).Commands.Clear());
        Answer(Endpoints.updateUserCtrl6, asked =>
        {
            foreach (var player in players.Values) player.Commands.RemoveAll(command => Whole(command) == asked["record"]);
            return "OK;" + asked["receipt_key"];
        });
        Answer(Endpoints.updateUserCtrlCodeUser, asked => Rename(asked["code_user"], asked["code_user_new"]) ? "OK;" + asked["purchaseTokenQev"] : "STALE");
        // Not behind the router: how others see a player.
        Answers["/identity"] = SaveLook;
    }

    /// <summary>The form in which the game acknowledges: seventeen fields, of which those left out are 0.</summary>
    private static string Whole(string command)
    {
        const int Fields = 17, NewCode = 16;
        var fields = command.TrimEnd(';').Split(';');
        return string.Join(';', Enumerable.Range(0, Fields).Select(i => i < fields.Length ? fields[i] : i == NewCode ? "" : "0"));
    }

    /// <summary>The game may ask again for a change that has been made.</summary>
    private bool Rename(string from, string to)
    {
        if (!players.Remove(from, out var player)) return players.ContainsKey(to);
        player.Code = to;
        players[to] = player;
        return true;
    }

    private sealed class LookChange
    {
        public int morvIdentityVisualKey { get; set; }
        public string identityRevision { get; set; } = "";
        public string requestId { get; set; } = "";
    }

    private string SaveLook(Asked asked)
    {
        if (Json.Read<LookChange>(asked.Body) is not { } change) return Json.Write(new { ok = false, error = "unreadable" });
        var player = Of(asked.Values.GetValueOrDefault("code_user", ""));
        var fits = change.identityRevision == $"{player.Look.Revision}";
        if (fits) player.Look = (change.morvIdentityVisualKey, player.Look.Revision + 1);
        return Json.Write(new
        {
            ok = fits, morvIdentityVisualKey = player.Look.Key, identityRevision = $"{player.Look.Revision}", change.requestId, error = fits ? "" : "conflict",
        });
    }
}
