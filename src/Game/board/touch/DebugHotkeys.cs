namespace Tarnvik.Board;

/// <summary>For whoever builds and tests levels: keys that restart, shuffle, win or lose. "Settings/DebugSettings" names them.</summary>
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
        // The others act on the board that is played: there is none on the map, and a won level can't be won again.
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
