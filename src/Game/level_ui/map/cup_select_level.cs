namespace Tarnvik.LevelUi;

/// <summary>The cup at the end of the road: each cup won leads to another of the old levels.</summary>
public sealed class cup_select_level : ClickableMapLevel
{
    private const int MinStage = 50, Range = 671, A = 353, B = 271;

    public int Number_cup { get; private set; } = 1;

    private protected override int LevelToOpen => Number_cup;

    /// <summary>Visits each level from 50 to 720 once in 671 cups, in a scrambled order.</summary>
    public static int GetNormalStage(int cupStage)
    {
        var stage = (int)(((long)cupStage * A + B) % Range);
        return MinStage + (stage < 0 ? stage + Range : stage);
    }

    /// <summary>A cup may have been won since the map was last seen.</summary>
    protected override void OnEnabled() => Number_cup = GetNormalStage(Player.CupRound);
}
