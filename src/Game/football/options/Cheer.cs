namespace Tarnvik.Football;

/// <summary>The celebrations after a goal. Each value is the ID of the card for the celebration.</summary>
public enum Cheer
{
    total_shodi_victory1 = 3, total_shodi_victory2, total_shodi_victory3, total_shodi_victory4, total_shodi_victory5, total_shodi_victory6,
    total_shodi_setare = 15, total_shodi_gun = 28, total_shodi_gitar = 38, total_shodi_clubC = 46, total_shadi_jet = 47,
}
