namespace Tarnvik.Minigames;

/// <summary>The seasonal festival, as the level sees it.</summary>
public static partial class BrenmarSweetFestival
{
    public static void RecordLevelWin(int level, bool newCampaignWin, bool cup, int cupRound)
    {
    }
}
