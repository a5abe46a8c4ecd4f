/*
 * Builds the pin minigame's built-in stages as data: chambers with a position, a filling and a
 * kind, and gates that join them. A gate names its chambers by their index in the same stage's
 * list, and the boards give pin i to gate i. The order of both lists therefore matters: inserting
 * or moving a chamber means renumbering the gates. The small factory methods fill in defaults, and
 * CreateStage derives the id, text keys and coins from the stage number.
 */
using static Tarnvik.Minigames.ChamberKind;
using static Tarnvik.Minigames.Filling;

namespace Tarnvik.Minigames;

/// <summary>The stages of the pin minigame, in the order in which they are played.</summary>
public static class PinStages
{
    /// <summary>
    /// Each call builds a new array. In stage 3, gates (0, 1) and (0, 2) leave the same tank, so
    /// the milk can go to the waste or to the bridge that holds the hot cindral.
    /// </summary>
    public static PinStage[] CreateDefaults() =>
    [
        CreateStage(1, [CreateChamber(0, 260, Milk), CreateChamber(0, -460, HotCindral, Bridge)],
            [CreateGate(0, 1), CreateEscapeGate()]),
        CreateStage(2, [CreateChamber(-230, 350, Milk), CreateChamber(230, 350, HotCindral), CreateChamber(0, -460, Empty, Bridge)],
            [CreateGate(0, 2), CreateGate(1, 2), CreateEscapeGate()]),
        CreateStage(3, [CreateChamber(-210, 350, Milk), CreateChamber(260, -40, Empty, Waste), CreateChamber(0, -460, HotCindral, Bridge)],
            [CreateGate(0, 1), CreateGate(0, 2), CreateEscapeGate()]),
        CreateStage(4, [CreateChamber(-230, 440, Milk), CreateChamber(230, 440, HotCindral), CreateChamber(0, 40), CreateChamber(0, -460, Empty, Bridge)],
            [CreateGate(0, 2), CreateGate(1, 2), CreateGate(2, 3), CreateEscapeGate()]),
        CreateStage(5, [CreateChamber(-240, 440, Milk), CreateChamber(240, 440, HotCindral), CreateChamber(-240, 40), CreateChamber(240, 40),
            CreateChamber(0, -460, Empty, Bridge)],
            [CreateGate(0, 2), CreateGate(1, 3), CreateGate(2, 4), CreateGate(3, 4), CreateEscapeGate()]),
        CreateStage(6, [CreateChamber(-230, 440, Milk), CreateChamber(230, 440, HotCindral), CreateChamber(-260, -20, Empty, Danger), CreateChamber(240, -20),
            CreateChamber(0, -460, Empty, Bridge)],
            [CreateGate(0, 4), CreateGate(1, 2), CreateGate(1, 3), CreateGate(3, 4), CreateEscapeGate()]),
        CreateStage(7, [CreateChamber(-230, 440, Milk), CreateChamber(230, 440, HotCindral), CreateChamber(0, 80), CreateChamber(190, -262, Empty, Waste),
            CreateChamber(0, -460, Empty, Bridge)],
            [CreateGate(0, 2), CreateGate(1, 2), CreateGate(2, 3), CreateGate(2, 4), CreateEscapeGate()]),
        CreateStage(8, [CreateChamber(-240, 440, Milk), CreateChamber(240, 440, Milk), CreateChamber(-240, 40), CreateChamber(240, 40),
                CreateChamber(-110, -460, HotCindral, Bridge), CreateChamber(110, -460, HotCindral, Bridge)],
            [CreateGate(0, 2), CreateGate(1, 3), CreateGate(2, 4), CreateGate(2, 5), CreateGate(3, 4), CreateGate(3, 5), CreateEscapeGate()]),
    ];

    private static PinChamber CreateChamber(float x, float y, Filling filling = Empty, ChamberKind kind = Tank) => new(kind, filling, x, y);

    private static PinGate CreateGate(int from, int to) => new(from, to);

    /// <summary>
    /// The boards test the escape flag first and make no pipe route for such a gate, so its two
    /// zeros do not connect chamber 0 to anything.
    /// </summary>
    private static PinGate CreateEscapeGate() => new(0, 0, escape: true);

    /// <summary>
    /// Stage 3, for example, gets the id cindral_pin_03, the keys stage3 and tip3, and 5 * 3 + 20 =
    /// 35 coins. A new stage needs entries for both keys in PinText.
    /// </summary>
    private static PinStage CreateStage(int number, PinChamber[] chambers, PinGate[] gates) => new()
    {
        id = $"cindral_pin_{number:00}",
        titleKey = $"stage{number}",
        tipKey = $"tip{number}",
        firstWinCoins = 5 * number + 20,
        chambers = chambers,
        gates = gates,
    };
}
