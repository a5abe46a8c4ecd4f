using System.Net;
using Tarnvik.Board;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

public class GameLogTests
{
    [Fact]
    public void A_thrown_click_is_found_with_its_place_and_without_a_secret()
    {
        using var folder = new TemporaryFolder();
        using var log = new GameLog(folder.Path);
        log.WriteVersionLine();
        using var game = new TestGameWithTown(won: 30, group: "town01");
        game.World.Log.LineWritten = log.Write;
        log.TrackPlayerLocation(game.World);

        game.ReopenMainPage();
        Click("btnStart", "on the page");
        game.ReplaceReply(Endpoints.addChat_row, new Reply("", HttpStatusCode.InternalServerError));
        game.SendRequest(Endpoints.addChat_row, ("payam", "hush"), ("time_payam", 1));
        string[] secrets = [game.PlayerInTown.Code, game.PlayerInTown.AccessCode, game.Do(static () => ServerSettings.Current).secretKey2, "hush"];
        game.Store.Set(LevelManager.OpenLevelKey, 31);
        game.Store.Set(LevelManager.TestLevelKey, 31);
        game.Do(() => game.World.Scenes.Load("game"));
        game.World.Run(3);
        Click("btn_setting_gamPlay", $"{secrets[0]} {secrets[1]} at http://game.example.org/E_api.php?path=/x.php&hash=12ab");

        var text = File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(folder.Path, "log"))));
        Assert.Matches(@"^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d start: Tarnvik \d+\.\d\d, ", text);
        Assert.Matches(@"\n[-\d]+ [:\d]+ main, 30 won: Error: System\.InvalidOperationException: on the page\n +at .*GameLogTests", text);
        Assert.Contains("game, level 31: Error: System.InvalidOperationException: *** *** at http://game.example.org/E_api.php***\n", text);
        Assert.Contains("http=500", text);
        Assert.All(secrets, secret => Assert.DoesNotContain(secret, text));

        void Click(string button, string message)
        {
            game.Do(() => game.World.Scenes.AllObjects().OfType<Button>().First(one => one.Name == button).Clicked.Insert(0, () => throw new InvalidOperationException(message)));
            game.PressButton(button, 0.1f);
        }
    }
}
