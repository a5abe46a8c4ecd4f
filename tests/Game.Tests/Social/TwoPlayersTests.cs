/*
 * Plays one long story with two games against one server: a knock at a private group, a refusal,
 * an admission, help with hearts, a removal, and a battle on opposite sides. Each game has its own
 * clock and world, so the helpers must advance both, in small turns or to a common moment. The
 * steps build on each other and can't be reordered.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>Two games on one server, whose clocks go on together.</summary>
public sealed class TwoPlayersTests : IDisposable
{
    private readonly TestGameWithTown sara = FriendsTabActions.CreateGroupFounder();
    private readonly TestGameWithTown kian;

    public TwoPlayersTests()
    {
        // A private group makes the other player knock, which the refusal and the admission need.
        sara.Town.RequireGroup(OwnCode).IsPrivate = true;
        kian = new TestGameWithTown(name: "کیان", server: sara.Server).OpenFriendsTab();
        // The second game starts with its own time, so it is moved to the first one's before
        // anything is compared.
        kian.SkipHours((sara.Now - kian.Now) / 3600.0);
    }

    private string OwnCode => sara.Store.Text("code_GRP");

    /// <summary>
    /// The game that borrows the server goes first, its owner last.
    /// </summary>
    public void Dispose()
    {
        kian.Dispose();
        sara.Dispose();
    }

    [Fact]
    public void An_hour_together_from_the_first_knock_to_the_end_of_a_battle()
    {
        // No, and how it is told; then yes.
        RequestGroupEntry();
        WaitAndPress(sara, "btn_reject_join");
        WaitFor(kian, "Panel_not_let_in");
        kian.PressButton("btn_ok");
        // The refusal bars the player from this group, so the bar is lifted before he knocks
        // again.
        sara.Town.RequireGroup(OwnCode).Barred.Clear();
        RequestGroupEntry();
        WaitAndPress(sara, "btn_allow_join");
        WaitFor(kian, "Panel_let_in");
        kian.PressButton("btn_ok");

        kian.SendMessage("کسی را می\u200Cشناسی که قلب داشته باشد؟");
        WaitAndPress(kian, "btn_Ask_lives");
        WaitAndPress(sara, "btn_Help");
        sara.SendMessage("بفرما!");
        // Gives both games time to fetch the messages before their last two are compared.
        RunMinutes(1);
        Assert.Equal(sara.VisibleMessages[^2..], kian.VisibleMessages[^2..]);
        Assert.Contains("سارا", kian.PlayerInTown.Hearts);

        foreach (var button in (string[])["btn_report", "btn_shoot", "btnShoot_in_Panel_shoot_Member"]) sara.PressButton(button, 0.5f);
        WaitFor(kian, "Panel_not_member");
        kian.PressButton("btn_ok");

        // In an open group residents make up the ten that a battle needs. The other player goes to its rival.
        sara.Town.RequireGroup(OwnCode).IsPrivate = false;
        RunMinutes(50);
        sara.PressButton("tab_main");
        sara.ReopenMainPage();
        var battle = sara.Do(static () => RaceData.Battle.CurrentRace!);
        var rival = sara.Town.RequireGroup(battle.Rival.Code);
        (rival.IsPrivate, rival.LevelNeed) = (false, 0);
        kian.SearchGroups(battle.Rival.Name[..6]);
        kian.JoinGroup(battle.Rival.Code);
        kian.PressButton("tab_main");
        // The stars must be won after the start, so both clocks are first put a minute into the
        // battle.
        SetClocksTo(battle.Start + 60);
        sara.WinStars(4000);
        kian.WinStars(3000);
        // A stop one minute before the end reopens both pages while the battle still runs; the
        // next one passes the end.
        SetClocksTo(battle.End - 60);
        SetClocksTo(battle.End + 60);
        Assert.Equal(("بردیم!", "این بار باختیم"), (EndBattle(sara), EndBattle(kian)));

        kian.PressButton("btn_ok");
        kian.OpenFriendsTab().LeaveGroup();
        // Four dots in the store stand for no group, and the server must agree.
        Assert.Equal(("....", TownGroup.None), (kian.Store.Text("code_GRP"), kian.PlayerInTown.GroupCode));
        Assert.Empty(sara.Errors.Concat(kian.Errors));
    }

    private static void WaitAndPress(TestGameWithTown game, string button)
    {
        WaitFor(game, button);
        game.PressButton(button);
    }

    /// <summary>
    /// Waits up to 20 seconds and gives the awaited name as the message on failure.
    /// </summary>
    private static void WaitFor(TestGameWithTown game, string name) => Assert.True(game.World.RunUntil(() => game.IsVisible(name), 20), name);

    private static string EndBattle(TestGameWithTown game)
    {
        game.PressButton("btn_battle", 2);
        return game.TextOf("panel_Battle_finish/ribbon/title");
    }

    private void RequestGroupEntry()
    {
        kian.SearchGroups("نبات");
        kian.JoinGroup(OwnCode);
        kian.PressButton("btn_ok");
    }

    /// <summary>Both play on for some minutes.</summary>
    private void RunMinutes(int minutes)
    {
        // Taking turns minute by minute keeps either clock from running more than a minute ahead.
        for (var i = 0; i < minutes; i++)
        {
            sara.World.Run(60);
            kian.World.Run(60);
        }
    }

    private void SetClocksTo(long moment)
    {
        foreach (var game in (TestGameWithTown[])[sara, kian])
        {
            // Dividing by 3600.0 keeps parts of an hour, so a moment 60 seconds away is not
            // rounded to nothing.
            game.SkipHours((moment - game.Now) / 3600.0);
            game.ReopenMainPage();
        }
    }
}
