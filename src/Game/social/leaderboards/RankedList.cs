using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A list of the best with the player's own row under it, which goes with the list.</summary>
internal abstract class RankedList : Component
{
    private readonly Action<Element?> pinRow;
    private Func<Element>? ownRowFactory;

    /// <param name="pin">Shows a row under the list, or none.</param>
    protected RankedList(string name, string nothing, Action<Element?> pin, string picture = "leaderboard")
    {
        this.pinRow = pin;
        List = new ServerList(name, nothing, picture);
        List.Add(this);
    }

    public ServerList List { get; }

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
    protected virtual void FetchRows()
    {
    }

    protected override void OnEnabled()
    {
        // A frame later, when the list that gave way has taken its own row along.
        CallAfter(0, PinOwnRow);
        FetchRows();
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
