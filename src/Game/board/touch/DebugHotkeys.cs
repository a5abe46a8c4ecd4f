namespace Tarnvik.Board;

/// <summary>Debug keys that restart, shuffle, win or lose a level. The file "Settings/DebugSettings" defines these keys.</summary>
internal static class DebugHotkeys
{
    public static void HandlePressedKeys(LevelManager manager)
    {
        var settings = manager.DebugSettings;
        var input = World.Current.Input;
        if (input.WasKeyPressed(settings.Restart))
        {
            Hearts.Add();
            manager.RestartLevel();
        }
        // The following keys only work during a level: on the map there is no board, and a won level can't be won again.
        if (manager is not { GameStatus: GameState.Playing or GameState.Tutorial, levelData: not null }) return;
        if (input.WasKeyPressed(settings.Regen)) manager.NoMatches();
        if (input.WasKeyPressed(settings.Lose))
        {
            manager.AttemptRecorder?.MarkTest();
            manager.SetMovesOrSecondsLeft(1);
        }
        if (input.WasKeyPressed(settings.SubSwitch) && manager.HasNextBoard) manager.GameStatus = GameState.ChangeSubLevel;
        else if (input.WasKeyPressed(settings.Win))
        {
            manager.AttemptRecorder?.MarkTest();
            manager.GameStatus = GameState.PreWinAnimations;
        }
    }
}
