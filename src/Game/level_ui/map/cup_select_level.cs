namespace Tarnvik.LevelUi;

/// <summary>The cup at the end of the road on the map. Tapping it opens the next round of the cup, which is played on one of the old levels.</summary>
public sealed class cup_select_level : ClickableMapLevel
{
    private const int MinStage = 50, Range = 671, A = 353, B = 271;

    public int Number_cup { get; private set; } = 1;

    private protected override int LevelToOpen => Number_cup;

    /// <summary>
    /// Returns the old level on which a round of the cup is played. Over 671 rounds, each level from 50 to 720 is used once, in a scrambled order.
    /// </summary>
    public static int GetNormalStage(int cupStage)
    {
        var stage = (int)(((long)cupStage * A + B) % Range);
        return MinStage + (stage < 0 ? stage + Range : stage);
    }

    /// <summary>Called when the map is shown. Updates the level, because the player may have won a round of the cup in the meantime.</summary>
    protected override void OnEnabled() => Number_cup = GetNormalStage(Player.CupRound);
}
