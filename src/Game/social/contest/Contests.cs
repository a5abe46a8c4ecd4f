using Tarnvik.LevelUi;

namespace Tarnvik.Social;

public static class Contests
{
    /// <summary>The stars of a new win go to whatever runs at that moment, in the save of the win: so none counts twice, or late.</summary>
    public static void Join(LevelStage stage) => stage.Manager.StoringNewWin.Add(static gain => Count(gain.NewStars));

    public static void Count(int stars)
    {
        Tournament.Count(stars);
        RaceBook.Battle.Count(stars);
        RaceBook.MakersCup.Count(stars);
        NationalCup.Count(stars);
        WeekStars.Count(stars);
    }
}
