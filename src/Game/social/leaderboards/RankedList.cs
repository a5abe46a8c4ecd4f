using Tarnvik.MainPage;

namespace Tarnvik.Social;

/// <summary>A list of the best with the player's own row under it, which goes with the list.</summary>
internal abstract class RankedList : Component
{
    private readonly Action<Element?> pin;
    private Func<Element>? ownRow;

    /// <param name="pin">Shows a row under the list, or none.</param>
    protected RankedList(string name, string nothing, Action<Element?> pin, string picture = "leaderboard")
    {
        this.pin = pin;
        List = new ServerList(name, nothing, picture);
        List.Add(this);
    }

    public ServerList List { get; }

    /// <summary>Null while the player has no rank.</summary>
    protected Func<Element>? OwnRow
    {
        set
        {
            ownRow = value;
            ShowOwn();
        }
    }

    /// <summary>At each opening.</summary>
    protected virtual void Fetch()
    {
    }

    protected override void OnEnabled()
    {
        // A frame later, when the list that gave way has taken its own row along.
        Later(0, ShowOwn);
        Fetch();
    }

    protected override void OnDisabled()
    {
        if (!List.Active) pin(null);
    }

    private void ShowOwn()
    {
        if (IsActive) pin(ownRow?.Invoke());
    }
}
