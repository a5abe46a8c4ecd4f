using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Gives the board of a level that has just been loaded the lesson that belongs to it.</summary>
public static class LevelLessons
{
    private static readonly Action attachLessonHandler = Attach;

    /// <summary>Once for each run of the game, whatever the number of visits.</summary>
    public static void Register()
    {
        LevelManager.OnLevelLoaded -= attachLessonHandler;
        LevelManager.OnLevelLoaded += attachLessonHandler;
    }

    /// <summary>The level opens with a lesson, at least for who hasn't won it.</summary>
    public static bool HasLesson(int level) => level == JellyOpeningHint.Level || HandTutorial.HasLesson(level);

    private static void Attach()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { moveID: 0, CurrentSubLevel: 1, field: { } board } manager) return;
        if (board.Get<SwipeLesson>() != null) return;
        if (JellyOpeningHint.ShouldShowFor(manager)) board.Object.Add(new JellyOpeningHint());
        else if (HandTutorial.ShouldShowFor(manager)) board.Object.Add(new HandTutorial());
    }
}
