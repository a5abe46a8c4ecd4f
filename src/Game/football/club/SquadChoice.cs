/*
 * Lets the player pick a team by its shirt, watch a match first, or confirm the choice. The
 * constructor builds the shirts and Select highlights one of them without saving anything. Only
 * Take stores the team, while Watch keeps the selection in a static value that the next window
 * picks up.
 */
namespace Tarnvik.Football;

/// <summary>Three shirts to choose from. A new player must take one before anything else.</summary>
internal sealed class SquadChoice : Dialog
{
    private const float scale1 = 1.12f, scale_default = 0.9f;

    /// <summary>The choice outlasts the match that one may watch first, after which the stadium is built anew.</summary>
    private static readonly WorldLocal<Squad?> watched = new();

    /// <summary>
    /// Filled in the order of Squad.All. Select compares positions in this list with team.Index, so
    /// the two must agree.
    /// </summary>
    private readonly List<(Button Shirt, Element Glow)> shirts = [];
    /// <summary>
    /// Field initializers run before the constructor's body, so this reads the remembered team
    /// before the body clears it.
    /// </summary>
    private Squad chosen = watched.Value ?? Career.Team;

    public SquadChoice(Stadium stadium) : base("Panel_select_team", "تیمت را انتخاب کن", 640)
    {
        watched.Value = null;
        foreach (var team in Squad.All)
        {
            // Indexes 0, 1 and 2 give 184, 0 and -184.
            var x = 184 - 184 * team.Index;
            var glow = Parts.Rays(270, 0.8f).FromTop(x, 270);
            var shirt = new Button($"btn_club{(char)('A' + team.Index)}", Skin.Card) { Size = (176, 290), Click = { () => Select(team) } };
            shirt.FromTop(x, 280).With(
                Parts.Icon(team.Crest, 96).FromTop(0, 60), Parts.Icon($"fb_kit_{team.Key}", 124).FromTop(0, 166),
                Props.Line(team.Name, Type.Name, 150).FromTop(0, 248));
            shirts.Add((shirt, glow));
        }
        // Glows are 270 wide but shirts only 184 apart, so all glows are added before the shirts
        // to keep them from covering a neighbour.
        this.With(shirts.Select(static one => one.Glow)).With(shirts.Select(static one => one.Shirt)).With(
            Props.Wide("btn_tizer", Skin.Blue, "اول تماشا کنم", () => Watch(stadium), 290).FromTop(0, 500),
            Onward("btn_select_team", "همین!", () => Take(stadium)));
        Closable(Career.HasTeam ? null : stadium.Leave);
        // Must come after the loop, because it sets the glow and scale of the shirts in the list.
        Select(chosen);
    }

    private void Select(Squad team)
    {
        chosen = team;
        foreach (var (index, (shirt, glow)) in shirts.Index())
        {
            glow.Active = index == team.Index;
            shirt.ScaleTo(glow.Active ? scale1 : scale_default, 0.2f).With(Eases.OutBack);
        }
    }

    private void Watch(Stadium stadium)
    {
        watched.Value = chosen;
        Teaser.tizer_start(stadium, chosen);
    }

    private void Take(Stadium stadium)
    {
        // Read before the team is stored, so that the welcome message depends on the state before
        // this choice.
        var isNew = !Career.HasTeam;
        Career.Team = chosen;
        Audio.Play("whistle");
        Curtain.Behind(() =>
        {
            stadium.ShowLobby();
            if (isNew) stadium.Open(CoachPanel.Saying($"به {chosen.Name} خوش آمدی!\nاول کمی تمرین کن،\nبعد برو سراغ مسابقه."));
        });
    }
}
