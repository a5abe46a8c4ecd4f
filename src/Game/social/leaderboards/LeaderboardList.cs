using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A list of the best with the player's own row under it, which goes with the list.</summary>
internal abstract class LeaderboardList : Component
{
    private readonly Action<Element?> pinRow;
    private Func<Element>? ownRowFactory;

    /// <param name="pinRow">Shows a row under the list, or none.</param>
    protected LeaderboardList(string name, string emptyText, Action<Element?> pinRow, string emptySpriteName = "leaderboard")
    {
        this.pinRow = pinRow;
        List = new ServerDataList(name, emptyText, emptySpriteName);
        List.Add(this);
    }

    public ServerDataList List { get; }

    /// <summary>Null while the player has no rank.</summary>
    protected Func<Element>? OwnRowFactory
    {
        set
        {
            ownRowFactory = value;
            PinOwnRow();
        }
    }

    /// <summary>At each opening.</summary>
    protected virtual void FetchLeaderboardRows()
    {
    }

    protected override void OnEnabled()
    {
        // A frame later, when the list that gave way has taken its own row along.
        CallAfter(0, PinOwnRow);
        FetchLeaderboardRows();
    }

    protected override void OnDisabled()
    {
        if (!List.Active) pinRow(null);
    }

    private void PinOwnRow()
    {
        if (IsActive) pinRow(ownRowFactory?.Invoke());
    }
}
