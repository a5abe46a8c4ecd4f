namespace Tarnvik.Football;

public sealed class ActiveCardEffects
{
    private const KickEffects DefaultEffects =
        KickEffects.total_drible_sade_bezan | KickEffects.total_jump_poshtak_bezan | KickEffects.total_Ball_enfejar_ghoal_shodan;

    public KickEffects Effects { get; private set; } = DefaultEffects;

    public Cheer Cheer { get; set; } = Cheer.total_shodi_victory1;

    /// <summary>The number of trick cards that the plain shield can still block.</summary>
    public int total_tedad_separ_sade { get; private set; }

    /// <summary>The number of trick cards that the strong shield can still block.</summary>
    public int total_tedad_separ_ghodrati { get; private set; }

    public bool IsShielded => total_tedad_separ_sade + total_tedad_separ_ghodrati > 0;

    public Signal TrickBlocked { get; } = new();

    /// <summary>Raised when the anti-shield card has broken the plain shield.</summary>
    public Signal ShieldBroken { get; } = new();

    public bool Has(KickEffects effects) => (Effects & effects) != 0;

    /// <summary>True if the player has played this card and its effect hasn't ended yet. Only for cards that help the kicker.</summary>
    public bool IsHelpCardActive(FootballCard card) => Has(card.KickEffect) || card.Id == FootballCard.ShieldCardId && total_tedad_separ_sade > 0;

    /// <summary>Ends the effects of all cards, and resets the celebration to the default one.</summary>
    public void all_option_false()
    {
        Effects = DefaultEffects | KickEffects.total_dirble_extra_bezan;
        Cheer = Cheer.total_shodi_victory1;
        total_tedad_separ_sade = total_tedad_separ_ghodrati = 0;
    }

    public void active_option(int id)
    {
        Effects |= FootballCard.GetById(id).KickEffect;
        if (id == FootballCard.ShieldCardId) total_tedad_separ_sade = 1;
        if (id == FootballCard.StrongShieldCardId) total_tedad_separ_ghodrati = 2;
        if (Has(KickEffects.Tricks) && IsShielded) BlockTrickWithShield();
    }

    private void BlockTrickWithShield()
    {
        if (total_tedad_separ_ghodrati > 0) total_tedad_separ_ghodrati--;
        else
        {
            total_tedad_separ_sade--;
            if (Has(KickEffects.zaribZedSepar))
            {
                ShieldBroken.Raise();
                return;
            }
        }
        Effects &= ~KickEffects.Tricks;
        TrickBlocked.Raise();
    }
}
