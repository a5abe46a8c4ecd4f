namespace Tarnvik.Board;

public sealed partial class LevelManager
{
    /// <summary>Decides, on a quiet board only, whether the level is won, lost or goes on to its next board.</summary>
    public void CheckWinLose() => throw new NotImplementedException();

    /// <summary>Lets goal pieces leave through the bottom; true when that started a new pass.</summary>
    public bool CollectBottomTargets69() => throw new NotImplementedException();

    /// <summary>Raises <see cref="stars"/> to what the score has earned.</summary>
    public void CheckStars() => throw new NotImplementedException();

    /// <summary>A number that floats up from where points were made.</summary>
    public void ShowPopupScore(int value, Vector2 position, int color) => throw new NotImplementedException();

    /// <summary>The light that sweeps along a row or column.</summary>
    public void StripedShow(SceneObject? thing, bool horizontal) => throw new NotImplementedException();
}
