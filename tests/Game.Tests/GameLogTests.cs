/*
 * Checks the log file that a running game leaves on disk. Two buttons are made to throw, one on
 * the main page and one in a level, and a chat request fails between them. The file is then read
 * as a whole: each error must carry its scene and its level or progress, and none of the secrets
 * may appear.
 */
using System.Net;
using Tarnvik.Board;
using Tarnvik.Server;

namespace Tarnvik.Game.Tests;

public class GameLogTests
{
    [Fact]
    public void An_exception_in_a_button_click_is_logged_with_the_scene_but_without_secrets()
    {
        using var folder = new TemporaryFolder();
        using var log = new GameLog(folder.Path);
        log.WriteVersionLine();
        using var game = new TestGameWithLocalServer(wonLevels: 30, groupCode: "town01");
        // Connected before the first click, so that both errors reach the file.
        game.World.Log.OnLineWritten = log.Write;
        log.TrackSceneAndLevel(game.World);

        game.ReopenMainPage();
        PressButtonThatThrows("btnStart", "on the page");
        game.ReplaceResponse(Endpoints.addChat_row, new ServerResponse("", HttpStatusCode.InternalServerError));
        game.SendRequest(Endpoints.addChat_row, ("payam", "hush"), ("time_payam", 1));
        // Collected while the game runs. The second click puts the first two into its message, and
        // the chat request carries the last.
        string[] secrets = [game.PlayerOnServer.Code, game.PlayerOnServer.AccessCode, game.RunInWorld(static () => ServerSettings.Current).secretKey2, "hush"];
        game.Storage.Set(LevelManager.ChosenLevelKey, 31);
        game.Storage.Set(LevelManager.StartTestLevelKey, 31);
        game.RunInWorld(() => game.World.Scenes.LoadScene("game"));
        game.World.RunForSeconds(3);
        PressButtonThatThrows("btn_setting_gamPlay", $"{secrets[0]} {secrets[1]} at http://game.example.org/E_api.php?path=/x.php&hash=12ab");

        var logText = File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(folder.Path, "log"))));
        Assert.Matches(@"^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d start: Tarnvik \d+\.\d\d, ", logText);
        Assert.Matches(@"\n[-\d]+ [:\d]+ main, 30 won: Error: System\.InvalidOperationException: on the page\n +at .*GameLogTests", logText);
        // Both codes become ***, and the address is cut off after the script's name, so its query
        // is lost too.
        Assert.Contains("game, level 31: Error: System.InvalidOperationException: *** *** at http://game.example.org/E_api.php***\n", logText);
        Assert.Contains("http=500", logText);
        Assert.All(secrets, secret => Assert.DoesNotContain(secret, logText));

        void PressButtonThatThrows(string buttonName, string message)
        {
            // Inserted at the front, so it throws before the button's own handlers run.
            game.RunInWorld(() => game.World.Scenes.GetAllObjects().OfType<Button>()
                .First(button => button.Name == buttonName).OnClicked.Insert(0, () => throw new InvalidOperationException(message)));
            game.PressButton(buttonName, 0.1f);
        }
    }
}
