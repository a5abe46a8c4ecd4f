using Tarnvik.Board;
using Tarnvik.Pieces;

namespace Tarnvik.Mechanics;

/// <summary>Counts the player's special pieces for the daily challenge and the ten-step challenge.</summary>
public static class CashChallengeCounting
{
    private const int ColorBombChallengeStep = 2;
    private const int StripedAndWrappedPairChallengeStep = 5;

    /// <summary>Counts a colour bomb for the ten-step challenge. Called when the bomb is created and when it is used, but each bomb counts only once.</summary>
    public static void Rainbow(Item? bomb)
    {
        if (!IsColorBombOnActiveBoard(bomb, out var manager)) return;
        if (!bomb!.LegacyCashRainbowCounted77) manager.chaleshBig_multicolor++;
        bomb.LegacyCashRainbowCounted77 = true;
        if (!manager.CashChallengeV2Open || bomb.CashRainbowCounted) return;
        bomb.CashRainbowCounted = true;
        manager.AddCashChallengeUnits(ColorBombChallengeStep, 1, manager.CashChallengeGeneration);
    }

    /// <summary>Counts a colour bomb that was created during play. Bombs that are placed before play starts count only when they are used.</summary>
    public static void CreatedRainbow77(Item? bomb)
    {
        if (LevelManager.THIS.NullIfDestroyed() is { GameStatus: GameState.Playing }) Rainbow(bomb);
    }

    /// <summary>Counts a used colour bomb for the daily challenge and the ten-step challenge.</summary>
    public static void ActivatedRainbow78(Item? bomb)
    {
        if (!IsColorBombOnActiveBoard(bomb, out var manager)) return;
        Rainbow(bomb);
        if (!bomb!.DailyRainbowCounted78) manager.chaleshRuzane_multicolor++;
        bomb.DailyRainbowCounted78 = true;
    }

    /// <summary>Counts a combination of a striped and a wrapped piece for the ten-step challenge.</summary>
    public static void StripeBomb(Item? striped, Item? bomb)
    {
        if (LevelManager.THIS.NullIfDestroyed() is not { CashChallengeV2Open: true } manager || striped == bomb) return;
        if (striped is not { CashComboCounted: false, currentType: ItemsTypes.VERTICAL_STRIPED or ItemsTypes.HORIZONTAL_STRIPED }) return;
        if (bomb is not { CashComboCounted: false, currentType: ItemsTypes.PACKAGE }) return;
        if (!IsPieceOnActiveBoard(striped, manager) || !IsPieceOnActiveBoard(bomb, manager)) return;
        striped.CashComboCounted = bomb.CashComboCounted = true;
        manager.AddCashChallengeUnits(StripedAndWrappedPairChallengeStep, 1, manager.CashChallengeGeneration);
    }

    private static bool IsColorBombOnActiveBoard(Item? piece, out LevelManager manager)
    {
        manager = LevelManager.THIS;
        return manager.Exists() && piece is { currentType: ItemsTypes.MULTICOLOR } && IsPieceOnActiveBoard(piece, manager);
    }

    private static bool IsPieceOnActiveBoard(Item piece, LevelManager manager) => piece.square?.field is { } board && board == manager.field;
}
