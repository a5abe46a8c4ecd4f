namespace Tarnvik.Board;

/// <summary>Looks for a possible move of a settled board: for the hint, and to know when there is none.</summary>
public sealed partial class AI : Component
{
    private static readonly WorldLocal<AI?> current = new();

    public static AI? THIS => current.Value.Live();

    /// <summary>The hint may be shown.</summary>
    public bool allowShowTip;

    protected override void OnCreated() => current.Value = this;

    public IEnumerator CheckPossibleCombines()
    {
        yield break;
    }
}
