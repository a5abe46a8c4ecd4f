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

    // The coach has just shown how, and it goes in.
    TutorialKick = 1 << 20,
}
