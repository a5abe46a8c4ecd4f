namespace Tarnvik.Football;

/// <summary>Which of a team's characters is on show. After the last comes the page of the world cup.</summary>
public sealed class FootballerCarousel(FootballTeam team, Footballer initialFootballer)
{
    private int index = Array.IndexOf(team.Players, initialFootballer);

    public Footballer mainPlayerUI => team.Players[index];

    public bool person_worldCup { get; private set; }

    /// <summary>Counted from 0; the world cup has the page after the last character.</summary>
    public int PageIndex => person_worldCup ? team.Players.Length : index;

    public bool HasNext => index < team.Players.Length - 1;
    public bool HasPrevious => index > 0 && !person_worldCup;
    public bool IsWorldCupNext => !HasNext && !person_worldCup;
    public bool CanPlay => !person_worldCup && mainPlayerUI.IsOwned;

    public void onClick_next_bazikon() => index += HasNext ? 1 : 0;
    public void onClick_back_bazikon() => index -= HasPrevious ? 1 : 0;
    public void btn_next_person_worldCup_click() => person_worldCup = !HasNext;
    public void btn_back_person_worldCup_click() => person_worldCup = false;
}
