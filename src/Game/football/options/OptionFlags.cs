namespace Tarnvik.Football;

/// <summary>What bears on the next kick.</summary>
[Flags]
public enum KickEffects
{
    None = 0,

    // Tricks against the kicker: smoke, oil, a cracker, a laser, dizziness, a bird, darkness, phantoms, the anti-shield.
    doodza_makan = 1 << 0, roghan_makan = 1 << 1, enfejari_makan = 1 << 2, leyzer1 = 1 << 3, masti = 1 << 4,
    kalagh = 1 << 5, barghe_varzeshgah = 1 << 6, jadoogar2 = 1 << 7, zaribZedSepar = 1 << 8,
    Tricks = (1 << 9) - 1,

    // Help for the kicker: a frozen keeper, a dizzy one, the fire ball, the strong shield on the body.
    ghoflGoaler = 1 << 9, goaler_gij = 1 << 10, total_Ball_atashi = 1 << 11, total_Separ_ghodrati_badan = 1 << 12,

    // Only seen: a feint in the run-up, a second one, a back-flip in the celebration, a burst in the net, three styles of shot.
    total_drible_sade_bezan = 1 << 13, total_dirble_extra_bezan = 1 << 14, total_jump_poshtak_bezan = 1 << 15,
    total_Ball_enfejar_ghoal_shodan = 1 << 16,
    total_shoot_sade_bezan = 1 << 17, total_shoot_bargardoon_bezan = 1 << 18, total_shoot_acrobat_bezan = 1 << 19,
}

/// <summary>The celebration of a goal, by the number of its card.</summary>
public enum Cheer
{
    total_shodi_victory1 = 3, total_shodi_victory2, total_shodi_victory3, total_shodi_victory4, total_shodi_victory5, total_shodi_victory6,
    total_shodi_setare = 15, total_shodi_gun = 28, total_shodi_gitar = 38, total_shodi_clubC = 46, total_shadi_jet = 47,
}

/// <summary>The options that are at work on the pitch.</summary>
public sealed class OptionFlags
{
    private const KickEffects Always =
        KickEffects.total_drible_sade_bezan | KickEffects.total_jump_poshtak_bezan | KickEffects.total_Ball_enfejar_ghoal_shodan;

    public KickEffects Effects { get; private set; } = Always;

    public Cheer Cheer { get; set; } = Cheer.total_shodi_victory1;

    /// <summary>Tricks that the plain shield can still turn away; likewise the strong one.</summary>
    public int total_tedad_separ_sade { get; private set; }

    public int total_tedad_separ_ghodrati { get; private set; }

    public bool IsShielded => total_tedad_separ_sade + total_tedad_separ_ghodrati > 0;

    /// <summary>A shield has turned a trick away.</summary>
    public Signal Parried { get; } = new();

    /// <summary>The anti-shield has broken the plain shield.</summary>
    public Signal Broken { get; } = new();

    public bool Has(KickEffects any) => (Effects & any) != 0;

    /// <summary>Before each kick.</summary>
    public void all_option_false()
    {
        Effects = Always | KickEffects.total_dirble_extra_bezan;
        Cheer = Cheer.total_shodi_victory1;
        total_tedad_separ_sade = total_tedad_separ_ghodrati = 0;
    }

    public void active_option(int id)
    {
        Effects |= MatchOption.Of(id).Effect;
        if (id == MatchOption.Separ_sade1) total_tedad_separ_sade = 1;
        if (id == MatchOption.Separ_ghodrati1) total_tedad_separ_ghodrati = 2;
        if (Has(KickEffects.Tricks) && IsShielded) Parry();
    }

    private void Parry()
    {
        if (total_tedad_separ_ghodrati > 0) total_tedad_separ_ghodrati--;
        else
        {
            total_tedad_separ_sade--;
            if (Has(KickEffects.zaribZedSepar))
            {
                Broken.Raise();
                return;
            }
        }
        Effects &= ~KickEffects.Tricks;
        Parried.Raise();
    }
}
