namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>Loads the level stored as "OpenLevel".</summary>
    public void LoadLevel() => throw new NotImplementedException();
    public void LoadLevel(int level) => throw new NotImplementedException();

    /// <summary>Shows the map (true) or the level (false).</summary>
    public void EnableMap(bool enable) => throw new NotImplementedException();

    /// <summary>Starts play on the current board.</summary>
    public void GameStart() => throw new NotImplementedException();
    public void RestartLevel() => throw new NotImplementedException();
}
