using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Base class of the leaderboards. While a leaderboard is visible, the player's own row is shown below its list.</summary>
internal abstract class Leaderboard : Component
{
    private readonly Action<Element?> pinRow;
    private Func<Element>? playerRowFactory;

    /// <param name="pinRow">Shows the given row below the list. If called with null, removes the current row.</param>
    protected Leaderboard(string name, string emptyText, Action<Element?> pinRow, string emptySpriteName = "leaderboard")
    {
        this.pinRow = pinRow;
        RowList = new LoadableListView(name, emptyText, emptySpriteName);
        RowList.Add(this);
    }

    public LoadableListView RowList { get; }

    /// <summary>Creates the player's own row. Null if the player isn't ranked.</summary>
    protected Func<Element>? PlayerRowFactory
    {
        set
        {
            playerRowFactory = value;
            PinPlayerRow();
        }
    }

    /// <summary>Called each time the list becomes visible.</summary>
    protected virtual void FetchLeaderboardRows()
    {
    }

    protected override void OnEnabled()
    {
        // Show the player's row only after the previous leaderboard has been hidden. Otherwise, the previous leaderboard could remove the new row.
        CallAfter(0, PinPlayerRow);
        FetchLeaderboardRows();
    }

    protected override void OnDisabled()
    {
        if (!RowList.Active) pinRow(null);
    }

    private void PinPlayerRow()
    {
        if (IsActive) pinRow(playerRowFactory?.Invoke());
    }
}
