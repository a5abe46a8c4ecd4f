using Tarnvik.Net;

namespace Tarnvik.Social;

/// <summary>For who has won all levels: their cups, and their rank among all who play for cups.</summary>
internal sealed class myRankCupStep(Action open) : Component, ILateUpdate
{
    private readonly Label txt_cup = new("txt_cup", "", Type.Counter) { Offset = (0, -2), Size = (76, 40), SmallestSize = 14 };
    private readonly Label txt_myRank = new("txt_myRank", "", Type.Counter with { Size = 22 }) { Offset = (0, -3), Size = (38, 32), SmallestSize = 10 };
    private readonly Image shield = new("shield", "rank_shield") { Offset = (-72, 2), Size = (58, 62) };
    private readonly Button plate = new("btn_cup_rank", "name_plate") { Active = false, Size = (160, 60), KeepsHeight = true, Click = { open } };
    private (int Cups, int Rank) shown;

    public Element Build()
    {
        shield.Add(txt_myRank);
        foreach (var part in (Element[])[txt_cup, shield, new Image("cup", "cup") { Offset = (72, 0), Size = (66, 66) }]) plate.Add(part);
        return new Element("cup_rank") { Size = (160, 60), Children = [plate], Components = [this] };
    }

    public void LateUpdate()
    {
        var now = (Cups: Player.CupStep, Rank: group_mgr.CupRank);
        if (now == shown) return;
        shown = now;
        plate.Active = now.Cups > 0;
        shield.Active = now.Rank > 0;
        txt_cup.Text = $"{now.Cups}";
        txt_myRank.Text = $"{now.Rank}";
    }
}
