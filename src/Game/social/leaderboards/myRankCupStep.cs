using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>For who has won all levels: their cups, and their rank among all who play for cups.</summary>
internal sealed class myRankCupStep : Element
{
    public myRankCupStep(Action open) : base("cup_rank")
    {
        var txt_cup = new Label("txt_cup", "", TextStyles.Counter) { Offset = (0, -2), Size = (76, 40), MinFontSize = 14 };
        var txt_myRank = new Label("txt_myRank", "", TextStyles.Counter with { Size = 22 })
        {
            Offset = (0, -3), Size = (38, 32), MinFontSize = 10,
        };
        var shield = new Image("shield", "rank_shield") { Offset = (-72, 2), Size = (58, 62), Children = [txt_myRank] };
        var plate = new Button("btn_cup_rank", "name_plate")
        {
            Size = (160, 60), ScalesWithHeight = true, Clicked = { open },
            Children = [txt_cup, shield, new Image("cup", "cup") { Offset = (72, 0), Size = (66, 66) }],
        };
        Add(plate);
        Add(new ValueWatcher<(int Cups, int Rank)>(static () => (Player.CupStep, group_mgr.PlayerCupRank), now =>
        {
            plate.Active = now.Cups > 0;
            shield.Active = now.Rank > 0;
            txt_cup.Text = $"{now.Cups}";
            txt_myRank.Text = $"{now.Rank}";
        }));
        Size = (160, 60);
    }
}
