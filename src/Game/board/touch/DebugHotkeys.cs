namespace Tarnvik.Board;

/// <summary>For whoever builds and tests levels: keys that restart, shuffle, win or lose. "Settings/DebugSettings" names them.</summary>
internal static class DebugHotkeys
{
    public static void HandlePressedKeys(LevelManager manager)
    {
        var keys = manager.DebugSettings;
        var input = World.Current.Input;
        if (input.KeyPressed(keys.Restart))
        {
            Hearts.Add();
            manager.RestartLevel();
        }
        // The others act on the board that is played: there is none on the map, and a won level can't be won again.
        if (manager is not { GameStatus: GameState.Playing or GameState.Tutorial, levelData: not null }) return;
        if (input.KeyPressed(keys.Regen)) manager.NoMatches();
        if (input.KeyPressed(keys.Lose))
        {
            manager.AttemptRecorder?.MarkTest();
            manager.SetMovesOrSecondsLeft(1);
        }
        if (input.KeyPressed(keys.SubSwitch) && manager.HasNextBoard) manager.GameStatus = GameState.ChangeSubLevel;
        else if (input.KeyPressed(keys.Win))
        {
            manager.AttemptRecorder?.MarkTest();
            manager.GameStatus = GameState.PreWinAnimations;
        }
    }
}
