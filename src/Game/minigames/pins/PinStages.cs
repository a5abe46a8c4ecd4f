using static Tarnvik.Minigames.ChamberKind;
using static Tarnvik.Minigames.Filling;

namespace Tarnvik.Minigames;

/// <summary>The stages that come with the game, in the order in which they open.</summary>
public static class PinStages
{
    public static PinStage[] CreateDefaults() =>
    [
        S(1, [C(0, 260, Milk), C(0, -460, HotCindral, Bridge)],
            [G(0, 1), E()]),
        S(2, [C(-230, 350, Milk), C(230, 350, HotCindral), C(0, -460, Empty, Bridge)],
            [G(0, 2), G(1, 2), E()]),
        S(3, [C(-210, 350, Milk), C(260, -40, Empty, Waste), C(0, -460, HotCindral, Bridge)],
            [G(0, 1), G(0, 2), E()]),
        S(4, [C(-230, 440, Milk), C(230, 440, HotCindral), C(0, 40), C(0, -460, Empty, Bridge)],
            [G(0, 2), G(1, 2), G(2, 3), E()]),
        S(5, [C(-240, 440, Milk), C(240, 440, HotCindral), C(-240, 40), C(240, 40), C(0, -460, Empty, Bridge)],
            [G(0, 2), G(1, 3), G(2, 4), G(3, 4), E()]),
        S(6, [C(-230, 440, Milk), C(230, 440, HotCindral), C(-260, -20, Empty, Danger), C(240, -20), C(0, -460, Empty, Bridge)],
            [G(0, 4), G(1, 2), G(1, 3), G(3, 4), E()]),
        S(7, [C(-230, 440, Milk), C(230, 440, HotCindral), C(0, 80), C(190, -262, Empty, Waste), C(0, -460, Empty, Bridge)],
            [G(0, 2), G(1, 2), G(2, 3), G(2, 4), E()]),
        S(8, [C(-240, 440, Milk), C(240, 440, Milk), C(-240, 40), C(240, 40),
                C(-110, -460, HotCindral, Bridge), C(110, -460, HotCindral, Bridge)],
            [G(0, 2), G(1, 3), G(2, 4), G(2, 5), G(3, 4), G(3, 5), E()]),
    ];

    private static PinChamber C(float x, float y, Filling filling = Empty, ChamberKind kind = Tank) => new(kind, filling, x, y);

    private static PinGate G(int from, int to) => new(from, to);

    private static PinGate E() => new(0, 0, escape: true);

    private static PinStage S(int number, PinChamber[] chambers, PinGate[] gates) => new()
    {
        id = $"cindral_pin_{number:00}",
        titleKey = $"stage{number}",
        tipKey = $"tip{number}",
        firstWinCoins = 5 * number + 20,
        chambers = chambers,
        gates = gates,
    };
}
