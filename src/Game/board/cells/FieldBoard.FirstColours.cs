using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>This part chooses the colours of the starting pieces, so that the board has a possible move but no match.</summary>
public partial class FieldBoard
{
    /// <summary>The maximum number of random attempts to remove all matches. After these attempts, the colours are calculated instead.</summary>
    private const int MaxRandomRecolourRounds = 30;

    /// <summary>
    /// The maximum number of times that the game chooses new colours to make a move possible. Some boards allow no move, whatever the colours.
    /// </summary>
    private const int MaxRecolourAttempts = 40;

    /// <summary>True when the matches among the starting pieces have been removed.</summary>
    public bool IsReadyToPlay { get; private set; }

    /// <summary>Changes the colours of the starting pieces until there is no match. Also tries to make at least one move possible.</summary>
    public IEnumerator DeleteMatches()
    {
        var moveSearch = new PossibleMoveSearch();
        yield return RemoveInitialMatches();
        for (var attempt = 0; attempt < MaxRecolourAttempts && moveSearch.Find(this) == null && TryRecolourRandomly(); attempt++)
            yield return RemoveInitialMatches();

        foreach (var piece in GetItems()) piece.Hide(false);
        yield return new WaitWhileFall().Begin();
        IsReadyToPlay = true;
        // Start the level when all its boards are ready. Despite its name, the state WaitForPopup moves the camera to the current board, then starts play.
        if (LevelManager.THIS.fieldBoards.TrueForAll(static board => board.IsReadyToPlay)) LevelManager.THIS.GameStatus = GameState.WaitForPopup;
    }

    private IEnumerator RemoveInitialMatches()
    {
        var combineManager = LevelManager.THIS.CombineManager;
        for (var round = 0; combineManager.GetCombines(this) is { Count: > 0 } matches; round++)
        {
            if (round == MaxRandomRecolourRounds)
            {
                ColouringWithoutMatches.RecolourPieces(this, LevelManager.THIS.levelData?.colorLimit ?? 0);
                break;
            }
            ChangeFoundCombines(matches);
            yield return Wait.EndOfFrame;
        }
    }

    /// <summary>Tries to break up each match by changing the colour of one of its pieces. Prefers pieces whose colour isn't set by the level file.</summary>
    public void ChangeFoundCombines(List<Combine> matches)
    {
        foreach (var match in matches)
        {
            var randomlyColoredPieces = match.items.FindAll(HasRandomColor);
            if (match.items.Count > 0)
                World.Current.GameplayRandom.PickItem(randomlyColoredPieces.Count > 0 ? randomlyColoredPieces : match.items).GenColor(colorGenerator!);
        }
    }

    private bool TryRecolourRandomly()
    {
        var randomlyColoredPieces = GetItems(onlySimple: true).FindAll(HasRandomColor);
        foreach (var piece in randomlyColoredPieces) piece.GenColor(colorGenerator!);
        return randomlyColoredPieces.Count > 0;
    }

    private static bool HasRandomColor(Item piece) => piece.itemForEditor is not { Color: >= 0 };
}
