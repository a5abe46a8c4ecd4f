namespace Tarnvik.Football;

/// <summary>The effects that can be active during a kick. Most of them come from cards.</summary>
[Flags]
public enum KickEffects
{
    None = 0,

    // Tricks against the kicker, such as smoke or oil. FootballCard.CreateAllCards shows which card has which effect.
    doodza_makan = 1 << 0, roghan_makan = 1 << 1, enfejari_makan = 1 << 2, leyzer1 = 1 << 3, masti = 1 << 4,
    kalagh = 1 << 5, barghe_varzeshgah = 1 << 6, jadoogar2 = 1 << 7, zaribZedSepar = 1 << 8,
    Tricks = (1 << 9) - 1,

    // Help for the kicker, in this order: frozen goalkeeper, dizzy goalkeeper, fire ball, strong shield.
    ghoflGoaler = 1 << 9, goaler_gij = 1 << 10, total_Ball_atashi = 1 << 11, total_Separ_ghodrati_badan = 1 << 12,

    // Effects that only change how things look: feints (drible), a backflip (jump_poshtak), a burst of stars after a goal (Ball_enfejar),
    // and styles of kicking (shoot).
    total_drible_sade_bezan = 1 << 13, total_dirble_extra_bezan = 1 << 14, total_jump_poshtak_bezan = 1 << 15,
    total_Ball_enfejar_ghoal_shodan = 1 << 16,
    total_shoot_sade_bezan = 1 << 17, total_shoot_bargardoon_bezan = 1 << 18, total_shoot_acrobat_bezan = 1 << 19,

    // The first kick in the player's first practice match. A lesson explains this kick, and it always scores.
    TutorialKick = 1 << 20,
}
