using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Gives the board of a level that has just been loaded the lesson that belongs to it.</summary>
public static class Lessons
{
    private static readonly Action attach = Attach;

    /// <summary>Once for each run of the game, whatever the number of visits.</summary>
    public static void Register()
    {
        LevelManager.OnLevelLoaded -= attach;
        LevelManager.OnLevelLoaded += attach;
    }

    /// <summary>The level opens with a lesson, at least for who hasn't won it.</summary>
    public static bool IsIn(int level) => level == JellyOpeningHint.Level || HandTutorial.IsIn(level);

    private static void Attach()
    {
        if (LevelManager.THIS.Live() is not { moveID: 0, CurrentSubLevel: 1, field: { } board } manager) return;
        if (board.Get<SwipeLesson>() != null) return;
        if (JellyOpeningHint.Fits(manager)) board.Object.Add(new JellyOpeningHint());
        else if (HandTutorial.Fits(manager)) board.Object.Add(new HandTutorial());
    }
}
