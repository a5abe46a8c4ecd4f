/*
 * Builds the button once and lets a ValueWatcher fill in its numbers from the player's cup round
 * and rank, which are kept elsewhere.
 */
using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>A button that shows the player's round and rank in the cup, where advanced players replay old levels.</summary>
internal sealed class myRankCupStep : Element
{
    public myRankCupStep(Action openLeaderboards) : base("cup_rank")
    {
        var txt_cup = new Label("txt_cup", "", TextStyles.CounterNumber) { Offset = (0, -2), Size = (76, 40), MinFontSize = 14 };
        var txt_myRank = new Label("txt_myRank", "", TextStyles.CounterNumber with { FontSize = 22 })
        {
            Offset = (0, -3), Size = (38, 32), MinFontSize = 10,
        };
        var shield = new Image("shield", "rank_shield") { Offset = (-72, 2), Size = (58, 62), Children = [txt_myRank] };
        var button = new Button("btn_cup_rank", "name_plate")
        {
            Size = (160, 60), ScalesBordersWithHeight = true, OnClicked = { openLeaderboards },
            Children = [txt_cup, shield, new Image("cup", "cup") { Offset = (72, 0), Size = (66, 66) }],
        };
        Add(button);
        Add(new ValueWatcher<(int Cups, int Rank)>(static () => (Player.CupRound, group_mgr.PlayerCupRank), current =>
        {
            // Only the button is switched off at round 0, not this element, which holds the
            // watcher that must switch it on again. The shield is a child of the button, so a rank
            // without a round stays hidden too.
            button.Active = current.Cups > 0;
            shield.Active = current.Rank > 0;
            txt_cup.Text = $"{current.Cups}";
            txt_myRank.Text = $"{current.Rank}";
        }));
        Size = (160, 60);
    }
}
