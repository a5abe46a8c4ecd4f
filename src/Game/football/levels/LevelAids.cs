namespace Tarnvik.Football;

/// <summary>The two shields and the frozen keeper, which are always at hand in a level: to be used, or bought on the spot.</summary>
internal sealed class LevelAids(Stadium stadium, Arena arena, int level)
{
    private const float Size = 104;

    /// <summary>The level that opens each, and one in how many rounds its plus beats.</summary>
    private static readonly Dictionary<int, (int Level, int Beats)> terms = new()
    {
        [MatchOption.Separ_sade1] = (2, 4),
        [MatchOption.Separ_ghodrati1] = (4, 2),
        [MatchOption.darvazeban_hang] = (6, 2),
    };

    private bool zaraban;

    /// <param name="isFirstRound">In the first round of the level that opens one, that one stands alone.</param>
    public void instanstiate_panel_hamlei_marhaleii(bool isFirstRound)
    {
        zaraban = false;
        var hasNew = isFirstRound && terms.Values.Any(one => one.Level == level);
        foreach (var (index, id) in OptionOffers.Aids.Index())
        {
            var button = Build(MatchOption.Of(id), 652 - 122 * index);
            button.Interactable &= !hasNew || terms[id].Level == level || !Locker.Owns(id);
        }
    }

    private Button Build(MatchOption option, float x)
    {
        var button = level < terms[option.Id].Level ? Locked(option)
            : Locker.Owns(option.Id) ? new OptionButton(option, Size, lent: false, () => arena.Flags.active_option(option.Id))
            : ForSale(option, x);
        arena.Offers.Add(button.At(x, 1084));
        return button;
    }

    private static Button Locked(MatchOption option) =>
        new Button($"lock_option_{option.Id}", "booster_button") { Size = (Size, Size), Interactable = false }
            .With(Parts.Icon("lock", 56));

    private Button ForSale(MatchOption option, float x)
    {
        var plus = Parts.Box(Skin.GreenBadge, 44, 46, "plus").With(Parts.Icon("plus", 30)).At(90, 14);
        if (!zaraban && (zaraban = World.Current.Decoration.Range(0, terms[option.Id].Beats) == 0)) plus.Add(new motion_zaraban_ui());
        var button = new Button($"btn_plus_{option.Id}", "booster_button") { Size = (Size, Size) }.With(option.Icon(66), plus);
        button.Click.Add(() => onClick_plus_in_panel_hamlei_marhaleii(option, button, x));
        return button;
    }

    private void onClick_plus_in_panel_hamlei_marhaleii(MatchOption option, Button button, float x)
    {
        arena.stop_timeMarhale = true;
        stadium.Open(Purchase.Of(stadium, option, closed: () =>
        {
            arena.stop_timeMarhale = false;
            if (!button.Exists() || !Locker.Owns(option.Id)) return;
            button.Destroy();
            Build(option, x);
        }));
    }
}
