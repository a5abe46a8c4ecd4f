using Tarnvik.Board;

namespace Tarnvik.LevelUi;

/// <summary>Adds the right lesson to the board of each level that is loaded. A lesson shows the player a swap before the first move.</summary>
public static class LevelLessons
{
    private static readonly Action attachLessonHandler = Attach;

    /// <summary>Can be called at each visit of the level scene. The event handler is still added only once.</summary>
    public static void Register()
    {
        LevelManager.OnLevelLoaded -= attachLessonHandler;
        LevelManager.OnLevelLoaded += attachLessonHandler;
    }

    /// <summary>True if this level begins with a lesson for players who haven't won it yet.</summary>
    public static bool HasLesson(int level) => level == JellyOpeningHint.Level || HandTutorial.HasLesson(level);

    private static void Attach()
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { moveID: 0, CurrentSubLevel: 1, field: { } board } manager) return;
        if (board.Get<SwipeLesson>() != null) return;
        if (JellyOpeningHint.ShouldShowFor(manager)) board.Object.Add(new JellyOpeningHint());
        else if (HandTutorial.ShouldShowFor(manager)) board.Object.Add(new HandTutorial());
    }
}
