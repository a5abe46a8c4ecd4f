/*
 * On every update, pulls the slider value a tenth of the way to the nearest league while nothing
 * touches the screen, then eases the thumbnail scales towards the league that the value now
 * belongs to.
 */
namespace Tarnvik.Football;

/// <summary>Moves the league slider to the nearest league when the player releases it, and enlarges the selected league.</summary>
public sealed class slider_menu_lig(Slider myScrol, IReadOnlyList<Element> lig_thumnail) : Component, IUpdate
{
    public const float SliderValuePerLeague = 0.2f;

    private const float SnapFractionPerFrame = 0.1f, UnselectedScale = 0.8f;

    /// <summary>
    /// The limits lie halfway between league positions, which are 0.2 apart: 0.28 is below 0.3, so
    /// it gives index 1, whose position is 0.2.
    /// </summary>
    public static int FindLeagueIndex(float sliderValue) => sliderValue switch { < 0.1f => 0, < 0.3f => 1, < 0.5f => 2, <= 0.7f => 3, < 0.9f => 4, _ => 5 };

    public void Update()
    {
        if (World.Current.Input.TouchCount == 0)
            myScrol.Value = float.Lerp(myScrol.Value, FindLeagueIndex(myScrol.Value) * SliderValuePerLeague, SnapFractionPerFrame);
        var leagueIndex = FindLeagueIndex(myScrol.Value);
        for (var i = 0; i < lig_thumnail.Count; i++)
        {
            lig_thumnail[i].Scale = Vector2.Lerp(lig_thumnail[i].Scale, new Vector2(i == leagueIndex ? 1 : UnselectedScale), SnapFractionPerFrame);
        }
    }
}
