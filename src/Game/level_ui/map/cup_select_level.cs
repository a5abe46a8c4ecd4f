namespace Tarnvik.LevelUi;

/// <summary>The map button that opens the level of the current cup round. In each round of the cup, the player plays an old level again.</summary>
public sealed class cup_select_level : MapLevelButton
{
    private const int MinStage = 50, Range = 671, A = 353, B = 271;

    public int Number_cup { get; private set; } = 1;

    private protected override int LevelToOpen => Number_cup;

    /// <summary>Returns the level that is played in a round of the cup. In 671 rounds, each level from 50 to 720 appears once.</summary>
    public static int GetNormalStage(int cupStage)
    {
        var stage = (int)(((long)cupStage * A + B) % Range);
        return MinStage + (stage < 0 ? stage + Range : stage);
    }

    /// <summary>Looks up which level is played in the current round of the cup. The round may have changed since the map was last shown.</summary>
    protected override void OnEnabled() => Number_cup = GetNormalStage(Player.CupRound);
}
