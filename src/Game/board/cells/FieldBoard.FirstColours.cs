using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The colours of the first filling: no match burns by itself, and something can be done. Nobody sees how they are found.</summary>
public partial class FieldBoard
{
    /// <summary>Recolouring by chance ends soon on every sensible board; after these rounds the colours are laid out by plan.</summary>
    private const int MaxRandomRounds = 30;

    /// <summary>Some boards have no move whatever their colours are.</summary>
    private const int MaxRecolourAttempts = 40;

    /// <summary>The first matches are gone.</summary>
    public bool IsReadyToPlay { get; private set; }

    /// <summary>Removes the matches that the first filling holds, then lets the level go on.</summary>
    public IEnumerator DeleteMatches()
    {
        var moves = new MoveSearch();
        yield return RemoveInitialMatches();
        for (var draw = 0; draw < MaxRecolourAttempts && moves.Find(this) == null && TryRecolourRandomly(); draw++) yield return RemoveInitialMatches();

        foreach (var piece in GetItems()) piece.Hide(false);
        yield return new WaitWhileFall().Begin();
        IsReadyToPlay = true;
        if (LevelManager.THIS.fieldBoards.TrueForAll(static board => board.IsReadyToPlay)) LevelManager.THIS.GameStatus = GameState.WaitForPopup;
    }

    private IEnumerator RemoveInitialMatches()
    {
        var search = LevelManager.THIS.CombineManager;
        for (var round = 0; search.GetCombines(this) is { Count: > 0 } groups; round++)
        {
            if (round == MaxRandomRounds)
            {
                MatchFreeColours.Recolour(this, LevelManager.THIS.levelData?.colorLimit ?? 0);
                break;
            }
            ChangeFoundCombines(groups);
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>Recolours one piece of each group, so that it matches no more. Colours that the level's file has laid go last.</summary>
    public void ChangeFoundCombines(List<Combine> groups)
    {
        foreach (var group in groups)
        {
            var byChance = group.items.FindAll(HasRandomColor);
            if (group.items.Count > 0) World.Current.GameRandom.Pick(byChance.Count > 0 ? byChance : group.items).GenColor(colorGenerator!);
        }
    }

    /// <summary>Other colours for the plain pieces; false when the level's file has laid all of them.</summary>
    private bool TryRecolourRandomly()
    {
        var byChance = GetItems(onlySimple: true).FindAll(HasRandomColor);
        foreach (var piece in byChance) piece.GenColor(colorGenerator!);
        return byChance.Count > 0;
    }

    private static bool HasRandomColor(Item piece) => piece.itemForEditor is not { Color: >= 0 };
}
