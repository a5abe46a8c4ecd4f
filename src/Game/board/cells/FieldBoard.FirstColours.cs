using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>The colours of the first filling: no match burns by itself, and something can be done. Nobody sees how they are found.</summary>
public partial class FieldBoard
{
    /// <summary>Recolouring by chance ends soon on every sensible board; after these rounds the colours are laid out by plan.</summary>
    private const int MaxRandomRecolourRounds = 30;

    /// <summary>Some boards have no move whatever their colours are.</summary>
    private const int MaxRecolourAttempts = 40;

    /// <summary>The first matches are gone.</summary>
    public bool IsReadyToPlay { get; private set; }

    /// <summary>Removes the matches that the first filling holds, then lets the level go on.</summary>
    public IEnumerator DeleteMatches()
    {
        var moveSearch = new PossibleMoveSearch();
        yield return RemoveInitialMatches();
        for (var attempt = 0; attempt < MaxRecolourAttempts && moveSearch.Find(this) == null && TryRecolourRandomly(); attempt++) yield return RemoveInitialMatches();

        foreach (var piece in GetItems()) piece.Hide(false);
        yield return new WaitWhileFall().Begin();
        IsReadyToPlay = true;
        if (LevelManager.THIS.fieldBoards.TrueForAll(static board => board.IsReadyToPlay)) LevelManager.THIS.GameStatus = GameState.WaitForPopup;
    }

    private IEnumerator RemoveInitialMatches()
    {
        var combineManager = LevelManager.THIS.CombineManager;
        for (var round = 0; combineManager.GetCombines(this) is { Count: > 0 } matches; round++)
        {
            if (round == MaxRandomRecolourRounds)
            {
                MatchFreeColouring.RecolourPieces(this, LevelManager.THIS.levelData?.colorLimit ?? 0);
                break;
            }
            ChangeFoundCombines(matches);
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>Recolours one piece of each group, so that it matches no more. Colours that the level's file has laid go last.</summary>
    public void ChangeFoundCombines(List<Combine> matches)
    {
        foreach (var match in matches)
        {
            var randomlyColoredPieces = match.items.FindAll(HasRandomColor);
            if (match.items.Count > 0) World.Current.GameplayRandom.PickItem(randomlyColoredPieces.Count > 0 ? randomlyColoredPieces : match.items).GenColor(colorGenerator!);
        }
    }

    /// <summary>Other colours for the plain pieces; false when the level's file has laid all of them.</summary>
    private bool TryRecolourRandomly()
    {
        var randomlyColoredPieces = GetItems(onlySimple: true).FindAll(HasRandomColor);
        foreach (var piece in randomlyColoredPieces) piece.GenColor(colorGenerator!);
        return randomlyColoredPieces.Count > 0;
    }

    private static bool HasRandomColor(Item piece) => piece.itemForEditor is not { Color: >= 0 };
}
