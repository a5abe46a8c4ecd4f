namespace Tarnvik.Football;

/// <summary>Lets a slider come to rest on one of six leagues, and makes that one's picture larger than the others.</summary>
public sealed class slider_menu_lig(Slider myScrol, IReadOnlyList<Element> lig_thumnail) : Component, IUpdate
{
    public const float ValuePerLeague = 0.2f;

    private const float ApproachPerFrame = 0.1f, UnselectedScale = 0.8f;

    public static int LeagueIndexAt(float value) => value switch { < 0.1f => 0, < 0.3f => 1, < 0.5f => 2, <= 0.7f => 3, < 0.9f => 4, _ => 5 };

    public void Update()
    {
        if (World.Current.Input.TouchCount == 0) myScrol.Value = float.Lerp(myScrol.Value, LeagueIndexAt(myScrol.Value) * ValuePerLeague, ApproachPerFrame);
        var band = LeagueIndexAt(myScrol.Value);
        for (var i = 0; i < lig_thumnail.Count; i++)
        {
            lig_thumnail[i].Scale = Vector2.Lerp(lig_thumnail[i].Scale, new Vector2(i == band ? 1 : UnselectedScale), ApproachPerFrame);
        }
    }
}
