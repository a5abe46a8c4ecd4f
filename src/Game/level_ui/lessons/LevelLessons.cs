using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Adds a lesson to the board if the loaded level has one. A lesson shows the player a swap before the first move.</summary>
public static class LevelLessons
{
    private static readonly Action levelLoadedHandler = AddLessonIfNeeded;

    /// <summary>Makes sure that each loaded level gets its lesson. Can be called repeatedly, because the event handler is never added twice.</summary>
    public static void Register()
    {
        LevelManager.OnLevelLoaded -= levelLoadedHandler;
        LevelManager.OnLevelLoaded += levelLoadedHandler;
    }

    /// <summary>True if a lesson exists for this level, even if the player has already won the level.</summary>
    public static bool HasLesson(int level) => level == JellyOpeningHint.Level || HandTutorial.HasLesson(level);

    private static void AddLessonIfNeeded()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { moveID: 0, CurrentSubLevel: 1, field: { } board } manager) return;
        if (board.Get<SwipeLesson>() != null) return;
        if (JellyOpeningHint.ShouldShowFor(manager)) board.Object.Add(new JellyOpeningHint());
        else if (HandTutorial.ShouldShowFor(manager)) board.Object.Add(new HandTutorial());
    }
}
