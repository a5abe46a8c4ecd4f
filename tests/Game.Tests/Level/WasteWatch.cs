namespace Tarnvik.Game.Tests.Level;

/// <summary>Looks after each frame whether something that the player has earned came to nothing.</summary>
internal sealed class WasteWatch : Component, ILateUpdate
{
    /// <param name="Whole">What several bears may strike together.</param>
    /// <param name="Left">So many blows it can still take.</param>
    private readonly record struct Aim(string Name, object Whole, Func<int> Left, int Before);

    /// <summary>From here a little bear reaches its target in the next frame. Elsewhere it has been called off: its board was over.</summary>
    private const float Landing = 0.5f;

    private readonly Dictionary<MarmaladeFly, Aim> landing = [];
    private readonly Dictionary<object, int> blows = [];
    private readonly HashSet<PieceStamp> special = [];
    private FieldBoard? board;
    private PieceStamp dragged, partner;
    private bool hasPosed;

    public int Strikes { get; private set; }
    public int StrikesInVain { get; private set; }
    public List<string> Waste { get; } = [];

    // ---- pairs

    public void Swapping(Item dragged, Item partner)
    {
        (this.dragged, this.partner, hasPosed) = (dragged.Stamp, partner.Stamp, false);
        special.Remove(this.dragged);
        special.Remove(this.partner);
    }

    /// <summary>The move is over. A pair that never posed was broken up on its way.</summary>
    public void Swapped()
    {
        if (!hasPosed) Add($"{dragged.Item!.currentType} and {partner.Item!.currentType} did nothing together");
    }

    public void LateUpdate()
    {
        hasPosed |= JuiceCombo24.IsPairHeld(dragged.Item);
        WatchBears();
        WatchSpecialPieces();
    }

    private void Add(string waste) => Waste.Add($"move {LevelManager.THIS.moveID}: {waste}");

    // ---- special pieces that lie on the board

    private void WatchSpecialPieces()
    {
        if (board != LevelManager.THIS.field) special.Clear();
        board = LevelManager.THIS.field!;
        foreach (var piece in special.Where(static one => !one.IsSame).ToArray())
        {
            special.Remove(piece);
            Add($"{piece.Item!.currentType} was gone without going off");
        }
        foreach (var cell in board.squaresArray)
        {
            if (cell.Item is not { } piece || !piece.currentType.IsBooster() || piece == dragged.Item || piece == partner.Item) continue;
            if (piece.destroying) special.Remove(piece.Stamp);
            else special.Add(piece.Stamp);
        }
    }

    // ---- little bears

    private void WatchBears()
    {
        blows.Clear();
        foreach (var flight in World.Current.Scenes.All<MarmaladeFly>())
        {
            if (!flight.Object.ActiveInHierarchy)
            {
                if (landing.Remove(flight, out var aim)) Land(aim);
            }
            else if (flight.TargetItem is { } target && Vector2.Distance(flight.Object.WorldPosition, target.Object.WorldPosition) < Landing)
            {
                landing[flight] = AimAt(target);
            }
            else landing.Remove(flight);
        }
    }

    private void Land(Aim aim)
    {
        Strikes++;
        var others = blows.GetValueOrDefault(aim.Whole);
        blows[aim.Whole] = others + 1;
        if (aim.Before - aim.Left() > others) return;
        StrikesInVain++;
        Add($"a bear struck {aim.Name} in vain");
    }

    private static Aim AimAt(IMarmaladeTargetable target)
    {
        var cell = MarmaladeUtils.CellOf(target)!;
        var layers = cell.subSquares;
        if (cell.Mechanic is { } thing)
        {
            var (state, place) = (thing.State, thing.Placement);
            var index = (cell.row - place.row) * place.Size.X + cell.col - place.column;
            return state.UsesCells
                ? At(place.definition!.name, cell, () => state.CellRemaining(index))
                : At(place.definition!.name, thing, () => state.Remaining);
        }
        if (target is not Item piece) return At(cell.IsNone() ? "the hole" : $"{cell.type}", cell.GetSubSquare(), () => layers.Count);
        var stamp = piece.Stamp;
        // Jelly may come along with the bear.
        return At($"{piece.currentType}", piece, () =>
            layers.Count(static layer => layer.type != SquareTypes.JellyBlock) + (stamp.IsSame && !piece.destroying ? 1 : 0));

        Aim At(string name, object whole, Func<int> left) => new($"{name} at {cell.Place}", whole, left, left());
    }
}
