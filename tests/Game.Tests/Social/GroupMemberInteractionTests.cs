/*
 * Plays one long story with a founder and an applicant whose games share a server. The constructor
 * makes the founder's group private, so joining needs an answer from the founder, and sets the
 * applicant's clock to the founder's. The test goes through a rejection, an acceptance, an
 * exchange of hearts, a removal and a battle between two groups. Its helpers wait for elements
 * instead of fixed times and move both clocks together, because each game runs only when it is
 * told to.
 */
using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>
/// Tests groups with two games on the same server: one player founds a group, and the other one asks to join it. The clocks of both games show nearly the
/// same time.
/// </summary>
public sealed class GroupMemberInteractionTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor's body, so the group already exists when the
    /// constructor looks up its code.
    /// </summary>
    private readonly TestGameWithLocalServer founderGame = FriendsTabTestHelpers.CreateGameAsGroupFounder();
    private readonly TestGameWithLocalServer applicantGame;

    public GroupMemberInteractionTests()
    {
        founderGame.ServerState.GetExistingGroup(FounderGroupCode).IsPrivate = true;
        applicantGame = new TestGameWithLocalServer(playerName: "کیان", server: founderGame.Server).OpenFriendsTab();
        // SkipHours expects hours, and 3600.0 keeps the seconds that a whole-number division would
        // lose.
        applicantGame.SkipHours((founderGame.Now - applicantGame.Now) / 3600.0);
    }

    private string FounderGroupCode => founderGame.Storage.GetText("code_GRP");

    public void Dispose()
    {
        // The applicant's game uses the server of the founder's game, so it is closed first.
        applicantGame.Dispose();
        founderGame.Dispose();
    }

    [Fact]
    public void Two_players_can_exchange_hearts_in_a_group_and_later_battle_as_rivals()
    {
        RequestToJoinGroup();
        WaitForButtonAndPress(founderGame, "btn_reject_join");
        WaitForElement(applicantGame, "Panel_not_let_in");
        applicantGame.PressButton("btn_ok");
        // A rejection puts the applicant on the group's Barred list. It is emptied so that the
        // second request can be accepted.
        founderGame.ServerState.GetExistingGroup(FounderGroupCode).Barred.Clear();
        RequestToJoinGroup();
        WaitForButtonAndPress(founderGame, "btn_allow_join");
        WaitForElement(applicantGame, "Panel_let_in");
        applicantGame.PressButton("btn_ok");

        applicantGame.SendChatMessage("کسی را می\u200Cشناسی که قلب داشته باشد؟");
        WaitForButtonAndPress(applicantGame, "btn_Ask_lives");
        WaitForButtonAndPress(founderGame, "btn_Help");
        founderGame.SendChatMessage("بفرما!");
        RunBothGamesForMinutes(1);
        Assert.Equal(founderGame.VisibleChatMessages[^2..], applicantGame.VisibleChatMessages[^2..]);
        Assert.Contains("سارا", applicantGame.PlayerOnServer.Hearts);

        foreach (var button in (string[])["btn_report", "btn_shoot", "btnShoot_in_Panel_shoot_Member"]) founderGame.PressButton(button, 0.5f);
        WaitForElement(applicantGame, "Panel_not_member");
        applicantGame.PressButton("btn_ok");

        // A group needs ten members for a battle. Open the founder's group to everyone, and wait until enough simulated players have joined.
        founderGame.ServerState.GetExistingGroup(FounderGroupCode).IsPrivate = false;
        RunBothGamesForMinutes(50);
        founderGame.PressButton("tab_main");
        founderGame.ReopenMainPage();
        // The battle is read only after the page has been reopened, because the code below needs a
        // current contest and would fail on null.
        var battle = founderGame.RunInWorld(static () => ContestRepository.Battle.CurrentContest!);
        var rivalGroup = founderGame.ServerState.GetExistingGroup(battle.RivalSide.GroupCode);
        (rivalGroup.IsPrivate, rivalGroup.LevelNeed) = (false, 0);
        // The first six letters of the name are enough for the search; the group is then picked by
        // its code.
        applicantGame.SearchGroups(battle.RivalSide.GroupName[..6]);
        applicantGame.JoinGroup(battle.RivalSide.GroupCode);
        applicantGame.PressButton("tab_main");
        SetClocksOfBothGames(battle.StartTime + 60);
        // The founder wins 4000 stars and the applicant 3000 for the rival group, which decides
        // the two result titles below.
        founderGame.WinStars(4000);
        applicantGame.WinStars(3000);
        // The page is reopened at both times, so each game runs once shortly before the battle
        // ends and once after it.
        SetClocksOfBothGames(battle.EndTime - 60);
        SetClocksOfBothGames(battle.EndTime + 60);
        Assert.Equal(("بردیم!", "این بار باختیم"), (OpenBattleResultAndReadTitle(founderGame), OpenBattleResultAndReadTitle(applicantGame)));

        applicantGame.PressButton("btn_ok");
        applicantGame.OpenFriendsTab().LeaveGroup();
        Assert.Equal(("....", PlayerGroup.None), (applicantGame.Storage.GetText("code_GRP"), applicantGame.PlayerOnServer.GroupCode));
        Assert.Empty(founderGame.LoggedErrors.Concat(applicantGame.LoggedErrors));
    }

    private static void WaitForButtonAndPress(TestGameWithLocalServer game, string buttonName)
    {
        WaitForElement(game, buttonName);
        game.PressButton(buttonName);
    }

    /// <summary>
    /// Runs the game until the element appears, for at most 20 simulated seconds. The element's
    /// name is the failure message, which tells which step got stuck.
    /// </summary>
    private static void WaitForElement(TestGameWithLocalServer game, string elementName) =>
        Assert.True(game.World.RunUntil(() => game.IsVisible(elementName), 20), elementName);

    private static string OpenBattleResultAndReadTitle(TestGameWithLocalServer game)
    {
        game.PressButton("btn_battle", 2);
        return game.GetLabelText("panel_Battle_finish/ribbon/title");
    }

    private void RequestToJoinGroup()
    {
        applicantGame.SearchGroups("نبات");
        applicantGame.JoinGroup(FounderGroupCode);
        applicantGame.PressButton("btn_ok");
    }

    /// <summary>
    /// The games take turns minute by minute, so neither runs more than 60 seconds ahead of the
    /// other.
    /// </summary>
    private void RunBothGamesForMinutes(int minutes)
    {
        for (var i = 0; i < minutes; i++)
        {
            founderGame.World.RunForSeconds(60);
            applicantGame.World.RunForSeconds(60);
        }
    }

    /// <summary>
    /// The difference may be negative, which sets the clock back. Reopening the page makes each
    /// game take notice of the new time.
    /// </summary>
    private void SetClocksOfBothGames(long unixSeconds)
    {
        foreach (var game in (TestGameWithLocalServer[])[founderGame, applicantGame])
        {
            game.SkipHours((unixSeconds - game.Now) / 3600.0);
            game.ReopenMainPage();
        }
    }
}
