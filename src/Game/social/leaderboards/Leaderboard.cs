using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>Base class of the leaderboards. While a leaderboard is visible, the player's own row is shown below its list.</summary>
internal abstract class Leaderboard : Component
{
    private readonly Action<Element?> pinRow;
    private Element? playerRow;

    /// <summary>Null until the player's rank is known. Until then, the list keeps its height, so that it doesn't grow and shrink again.</summary>
    private Action? showPlayerRow;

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
            showPlayerRow = () => pinRow(playerRow = value?.Invoke());
            if (IsActive) showPlayerRow();
        }
    }

    /// <summary>Called each time the list becomes visible.</summary>
    protected virtual void FetchLeaderboardRows()
    {
    }

    /// <summary>Removes the player's own row, but keeps its place free for the next one.</summary>
    protected void ForgetPlayerRow()
    {
        showPlayerRow = null;
        playerRow?.Destroy();
    }

    protected override void OnEnabled()
    {
        showPlayerRow?.Invoke();
        FetchLeaderboardRows();
    }

    protected override void OnDisabled()
    {
        if (!RowList.Active) playerRow?.Destroy();
    }
}
