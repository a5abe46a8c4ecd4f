/*
 * Picks the counters on the current LevelManager by the name of the collected piece's sprite, and
 * uses a flag on the piece so that repeated calls count it once.
 */
using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Counts collected pieces for the daily challenge, the ten-step challenge, and the escape (a timed level with hearts to collect).</summary>
public static class ChallengeProgress
{
    public static void Record(Item? piece, Sprite? sprite)
    {
        if (piece is null or { ChallengeProgressRecorded: true } || sprite == null || LevelManager.THIS.NullIfDestroyed() is not { } manager) return;
        // Set before the name is checked, so a piece whose sprite matches no case is also used up.
        // Without a sprite or manager, it stays unmarked.
        piece.ChallengeProgressRecorded = true;
        switch (sprite.Name)
        {
            case "ingredient_01":
                manager.chaleshRuzane_Ingredient_1++;
                break;
            case "ingredient_02":
                manager.chaleshRuzane_Ingredient_2++;
                manager.chaleshBig_Ingredient_2++;
                break;
            case "item_01_stripes_vert" or "item_01_stripes_horiz":
                manager.chaleshBig_rahrah++;
                break;
            case "item_01" when manager.chalesh_fararZur_Active:
                manager.farar_zur_script?.afzayesh_ghalb();
                break;
        }
    }
}
