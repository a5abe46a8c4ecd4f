/*
 * Shows the current win streak as lit lamps laid over three dark ones. A coroutine that starts
 * whenever the component is enabled reads the streak from storage every 0.15 seconds, so the code
 * that counts wins only has to write the keys named by CashChallengeSession. When a newly earned
 * flag is waiting, all three lamps light up for a moment.
 */
using Tarnvik.Mechanics;

namespace Tarnvik.Progression;

/// <summary>Three lights that show how many levels the player has won in a row. Every third win earns a flag for the ten-step challenge.</summary>
internal sealed class WinStreakLights(Image[] lights) : Component
{
    private const float RefreshSeconds = 0.15f, FlashSeconds = 0.8f;

    public static Image Build()
    {
        var lights = Row("win", "win_light_on");
        return new Image("lights", Skin.CounterBackground.SpriteName)
        {
            Size = (176, 56), ScalesBordersWithHeight = true, Children = [.. Row("place", "win_light_off"), .. lights],
            Components = [new WinStreakLights(lights)],
        };

        // The offsets for i = 1, 2, 3 are 54, 0 and -54, so the row fills from right to left.
        static Image[] Row(string name, string picture) =>
            [.. Enumerable.Range(1, 3).Select(i => UiFactory.CreateIcon($"{name}_{i}", picture, 54).WithOffsetFromTopCentre(54 * (2 - i), 28))];
    }

    protected override void OnEnabled() => RunCoroutine(CashWinUiLoop());

    private IEnumerator CashWinUiLoop()
    {
        var storage = World.Current.Storage;
        var clock = World.Current.Clock;
        // Read once per run of the loop, so a changed event is noticed only when the component is
        // enabled again.
        var id = storage.GetText(CashChallengeSession.CurrentEventIdKey);
        var (streakKey, earnedKey) = (CashChallengeSession.FlagKey(id), CashChallengeSession.UnseenFlagKey(id));
        var cashFlagFlashUntil = 0.0;
        while (id.Length > 0)
        {
            if (storage.GetInt(earnedKey) > 0)
            {
                // Cleared and saved at once, so the same flag doesn't flash again later. Several
                // waiting flags give a single flash.
                storage.Set(earnedKey, 0);
                storage.TrySave();
                cashFlagFlashUntil = clock.RealTime + FlashSeconds;
            }
            // Outside a flash at most two lamps are lit, even if the stored streak is higher.
            SetCashWinLights(clock.RealTime < cashFlagFlashUntil ? lights.Length : Math.Clamp(storage.GetInt(streakKey), 0, lights.Length - 1));
            yield return Wait.RealSeconds(RefreshSeconds);
        }
        SetCashWinLights(0);
    }

    private void SetCashWinLights(int count)
    {
        for (var i = 0; i < lights.Length; i++) lights[i].Active = i < count;
    }
}
