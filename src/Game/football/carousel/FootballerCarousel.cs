namespace Tarnvik.Football;

/// <summary>The selected page of the carousel in the lobby. Each character has a page, and the last page shows the player's trophies.</summary>
public sealed class FootballerCarousel(FootballTeam team, Footballer initialFootballer)
{
    private int index = Array.IndexOf(team.Players, initialFootballer);

    public Footballer mainPlayerUI => team.Players[index];

    public bool person_worldCup { get; private set; }

    /// <summary>The first character is on page 0, and the trophies are on the last page.</summary>
    public int PageIndex => person_worldCup ? team.Players.Length : index;

    public bool HasNext => index < team.Players.Length - 1;
    public bool HasPrevious => index > 0 && !person_worldCup;
    public bool IsTrophyPageNext => !HasNext && !person_worldCup;
    public bool CanPlay => !person_worldCup && mainPlayerUI.IsOwned;

    public void onClick_next_bazikon() => index += HasNext ? 1 : 0;
    public void onClick_back_bazikon() => index -= HasPrevious ? 1 : 0;
    public void btn_next_person_worldCup_click() => person_worldCup = !HasNext;
    public void btn_back_person_worldCup_click() => person_worldCup = false;
}
