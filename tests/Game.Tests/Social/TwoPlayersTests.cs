using Tarnvik.Server;

namespace Tarnvik.Game.Tests.Social;

/// <summary>Two games on one server, whose clocks go on together.</summary>
public sealed class TwoPlayersTests : IDisposable
{
    private readonly TownGame sara = FriendsTab.Founder();
    private readonly TownGame kian;

    public TwoPlayersTests()
    {
        sara.Town.Known(OwnCode).IsPrivate = true;
        kian = new TownGame(name: "کیان", server: sara.Server).OpenFriends();
        kian.Later((sara.Now - kian.Now) / 3600.0);
    }

    private string OwnCode => sara.Store.Text("code_GRP");

    public void Dispose()
    {
        kian.Dispose();
        sara.Dispose();
    }

    [Fact]
    public void An_hour_together_from_the_first_knock_to_the_end_of_a_battle()
    {
        // No, and how it is told; then yes.
        Knock();
        Press(sara, "btn_reject_join");
        Until(kian, "Panel_not_let_in");
        kian.Press("btn_ok");
        sara.Town.Known(OwnCode).Barred.Clear();
        Knock();
        Press(sara, "btn_allow_join");
        Until(kian, "Panel_let_in");
        kian.Press("btn_ok");

        kian.Say("کسی را می\u200Cشناسی که قلب داشته باشد؟");
        Press(kian, "btn_Ask_lives");
        Press(sara, "btn_Help");
        sara.Say("بفرما!");
        Pass(1);
        Assert.Equal(sara.Messages[^2..], kian.Messages[^2..]);
        Assert.Contains("سارا", kian.Me.Hearts);

        foreach (var button in (string[])["btn_report", "btn_shoot", "btnShoot_in_Panel_shoot_Member"]) sara.Press(button, 0.5f);
        Until(kian, "Panel_not_member");
        kian.Press("btn_ok");

        // In an open group residents make up the ten that a battle needs. The other player goes to its rival.
        sara.Town.Known(OwnCode).IsPrivate = false;
        Pass(50);
        sara.Press("tab_main");
        sara.Return();
        var battle = sara.Do(static () => RaceBook.Battle.InHand!);
        var rival = sara.Town.Known(battle.Rival.Code);
        (rival.IsPrivate, rival.LevelNeed) = (false, 0);
        kian.Search(battle.Rival.Name[..6]);
        kian.Join(battle.Rival.Code);
        kian.Press("tab_main");
        Turn(battle.Start + 60);
        sara.Win(4000);
        kian.Win(3000);
        Turn(battle.End - 60);
        Turn(battle.End + 60);
        Assert.Equal(("بردیم!", "این بار باختیم"), (End(sara), End(kian)));

        kian.Press("btn_ok");
        kian.OpenFriends().Leave();
        Assert.Equal(("....", TownGroup.None), (kian.Store.Text("code_GRP"), kian.Me.GroupCode));
        Assert.Empty(sara.Errors.Concat(kian.Errors));
    }

    private static void Press(TownGame game, string button)
    {
        Until(game, button);
        game.Press(button);
    }

    private static void Until(TownGame game, string name) => Assert.True(game.World.RunUntil(() => game.Shows(name), 20), name);

    private static string End(TownGame game)
    {
        game.Press("btn_battle", 2);
        return game.Text("panel_Battle_finish/ribbon/title");
    }

    private void Knock()
    {
        kian.Search("نبات");
        kian.Join(OwnCode);
        kian.Press("btn_ok");
    }

    /// <summary>Both play on for some minutes.</summary>
    private void Pass(int minutes)
    {
        for (var i = 0; i < minutes; i++)
        {
            sara.World.Run(60);
            kian.World.Run(60);
        }
    }

    private void Turn(long moment)
    {
        foreach (var game in (TownGame[])[sara, kian])
        {
            game.Later((moment - game.Now) / 3600.0);
            game.Return();
        }
    }
}
