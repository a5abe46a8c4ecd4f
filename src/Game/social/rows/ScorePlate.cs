namespace Tarnvik.Social;

/// <summary>How one side's count looks beside the other's.</summary>
internal sealed record ScorePlate(string Picture, Color Outline)
{
    /// <param name="lead">Above 0 for the side that is ahead, below for the one behind.</param>
    public static ScorePlate Of(int lead) => lead switch
    {
        > 0 => new("battle_total_ahead", Palette.OnGreen),
        < 0 => new("battle_total_behind", Palette.OnRed),
        _ => new("battle_total_even", Palette.OnGrey),
    };
}
