namespace Tarnvik.Football;

/// <summary>Stores which page of the lobby's carousel is shown. Each character of the team has a page, and the last page is about the world cup.</summary>
public sealed class FootballerCarousel(FootballTeam team, Footballer initialFootballer)
{
    private int index = Array.IndexOf(team.Players, initialFootballer);

    public Footballer mainPlayerUI => team.Players[index];

    public bool person_worldCup { get; private set; }

    /// <summary>The index of the current page, starting at 0. The world cup follows after the last character.</summary>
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
