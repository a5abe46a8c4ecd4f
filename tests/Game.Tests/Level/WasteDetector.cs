/*
 * Collects signs of waste while a level is played: a pair that did nothing, a special piece that
 * vanished, a bear whose strike took nothing away. The caller announces a drag with OnSwapping and
 * closes it with OnSwapped once the board has settled. In between, LateUpdate compares the present
 * state with what earlier frames noted, so a finding rests on the difference between frames. The
 * results gather as text in WastedActions, which other code may also add to.
 */
namespace Tarnvik.Game.Tests.Level;

/// <summary>Looks after each frame whether something that the player has earned came to nothing.</summary>
internal sealed class WasteDetector : Component, ILateUpdate
{
    /// <param name="SharedTarget">What several bears may strike together.</param>
    /// <param name="CountHitsLeft">So many blows it can still take.</param>
    private readonly record struct BearTarget(string Name, object SharedTarget, Func<int> CountHitsLeft, int HitsLeftBefore);

    /// <summary>From here a little bear reaches its target in the next frame. Elsewhere it has been called off: its board was over.</summary>
    private const float LandingDistance = 0.5f;

    /// <summary>
    /// Holds the bears that were within LandingDistance when last looked at. A flight that turns
    /// inactive without an entry here is not counted as a strike.
    /// </summary>
    private readonly Dictionary<MarmaladeFly, BearTarget> landingBears = [];
    /// <summary>
    /// Counts the landings of the current frame by shared target. It is cleared before the flights
    /// are gone through, so strikes in different frames don't compete.
    /// </summary>
    private readonly Dictionary<object, int> hitsByTarget = [];
    private readonly HashSet<PieceHandle> specialPieces = [];
    private FieldBoard? board;
    private PieceHandle dragged, partner;
    private bool hasPairPosed;

    public int BearHits { get; private set; }
    public int UselessBearHits { get; private set; }
    public List<string> WastedActions { get; } = [];

    // ---- pairs

    public void OnSwapping(Item dragged, Item partner)
    {
        (this.dragged, this.partner, hasPairPosed) = (dragged.Handle, partner.Handle, false);
        // The pair is used up by its own move, and CheckSpecialPieces passes over both pieces.
        // Handles left in the set would be reported as soon as they became invalid.
        specialPieces.Remove(this.dragged);
        specialPieces.Remove(this.partner);
    }

    /// <summary>The move is over. A pair that never posed was broken up on its way.</summary>
    public void OnSwapped()
    {
        if (!hasPairPosed) ReportWaste($"{dragged.Item!.currentType} and {partner.Item!.currentType} did nothing together");
    }

    public void LateUpdate()
    {
        // One frame in which the pair is held is enough, so the flag stays set until the next
        // OnSwapping.
        hasPairPosed |= JuiceCombo24.IsPairHeld(dragged.Item);
        CheckBears();
        CheckSpecialPieces();
    }

    private void ReportWaste(string waste) => WastedActions.Add($"move {LevelManager.THIS.moveID}: {waste}");

    // ---- special pieces that lie on the board

    private void CheckSpecialPieces()
    {
        // On a change of board the old pieces are forgotten, or their disappearance would be
        // reported as waste.
        if (board != LevelManager.THIS.field) specialPieces.Clear();
        board = LevelManager.THIS.field!;
        // A piece seen with destroying set has already left the set, so an invalid handle here
        // means that it went without that state being seen. The copy allows removal during the
        // loop.
        foreach (var piece in specialPieces.Where(static one => !one.IsValid).ToArray())
        {
            specialPieces.Remove(piece);
            ReportWaste($"{piece.Item!.currentType} was gone without going off");
        }
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || !piece.currentType.IsBooster() || piece == dragged.Item || piece == partner.Item) continue;
            if (piece.destroying) specialPieces.Remove(piece.Handle);
            else specialPieces.Add(piece.Handle);
        }
    }

    // ---- little bears

    private void CheckBears()
    {
        hitsByTarget.Clear();
        foreach (var flight in World.Current.Scenes.AllComponents<MarmaladeFly>())
        {
            if (!flight.Object.ActiveInHierarchy)
            {
                if (landingBears.Remove(flight, out var aim)) CheckBearLanding(aim);
            }
            else if (flight.TargetItem is { } target && Vector2.Distance(flight.Object.WorldPosition, target.Object.WorldPosition) < LandingDistance)
            {
                landingBears[flight] = CreateBearTarget(target);
            }
            else landingBears.Remove(flight);
        }
    }

    private void CheckBearLanding(BearTarget aim)
    {
        BearHits++;
        var others = hitsByTarget.GetValueOrDefault(aim.SharedTarget);
        hitsByTarget[aim.SharedTarget] = others + 1;
        // Bears that land together share the loss. If three bears each noted 2 hits left and 0
        // remain, the loss is 2: it exceeds 0 and 1 earlier strikes but not 2, so the third is in
        // vain.
        if (aim.HitsLeftBefore - aim.CountHitsLeft() > others) return;
        UselessBearHits++;
        ReportWaste($"a bear struck {aim.Name} in vain");
    }

    private static BearTarget CreateBearTarget(IMarmaladeTargetable target)
    {
        var cell = MarmaladeUtils.CellOf(target)!;
        var layers = cell.subSquares;
        if (cell.Mechanic is { } thing)
        {
            var (state, place) = (thing.State, thing.Placement);
            // Numbers the cells of the placement row by row. With its corner at row 2, column 3
            // and a width of 2, the cell at row 3, column 4 gets 1 * 2 + 1 = 3.
            var index = (cell.row - place.row) * place.Size.X + cell.col - place.column;
            // Where cells count by themselves, the cell is the shared target, so bears on
            // neighbouring cells of one object are judged apart. Otherwise they share the whole
            // object.
            return state.UsesCells
                ? At(place.definition!.name, cell, () => state.CellRemaining(index))
                : At(place.definition!.name, thing, () => state.Remaining);
        }
        if (target is not Item piece) return At(cell.IsNone() ? "the hole" : $"{cell.type}", cell.GetSubSquare(), () => layers.Count);
        // A piece under one layer counts 2, and 1 once the layer is gone. Jelly is left out
        // because a new layer of it would offset the loss.
        var stamp = piece.Handle;
        // Jelly may come along with the bear.
        return At($"{piece.currentType}", piece, () =>
            layers.Count(static layer => layer.type != SquareTypes.JellyBlock) + (stamp.IsValid && !piece.destroying ? 1 : 0));

        // Calls the counter at once for the value before the strike and keeps it for a second
        // reading at the landing. The counters must therefore read live state.
        BearTarget At(string name, object whole, Func<int> left) => new($"{name} at {cell.GridPosition}", whole, left, left());
    }
}
